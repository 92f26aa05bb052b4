using Ostrel.Engine.Templates;

namespace Ostrel.Frame.Ui;

/// <summary>Sprites, materials and templates that screens share, by name.</summary>
public sealed class ResourceLists : UiComponent
{
    public List<SpriteList> Sprites { get; set; } = [];

    public List<MaterialInstance> SharedMaterialList { get; set; } = [];

    public List<NamedTemplate> SceneObjects { get; set; } = [];

    public IReadOnlyList<Sprite>? GetList(string name) => Sprites.Find(list => list.Key == name)?.Value;

    /// <summary>The sprite of that name in any letter case, else the first of the list; null without such a list.</summary>
    public Sprite? GetSprite(string listName, string spriteName)
    {
        var list = GetList(listName);
        if (list is not { Count: > 0 }) return null;
        return list.FirstOrDefault(sprite => sprite.Name.Equals(spriteName, StringComparison.OrdinalIgnoreCase)) ?? list[0];
    }

    public Material? GetSharedMaterial(string name) => SharedMaterialList.Find(entry => entry.Name == name)?.Material;

    public Template? GetSceneObjectRes(string name) => SceneObjects.Find(entry => entry.Name == name)?.Template;

    public sealed record SpriteList(string Key, List<Sprite> Value);

    public sealed record MaterialInstance(string Name, Material Material);

    public sealed record NamedTemplate(string Name, Template Template);
}
