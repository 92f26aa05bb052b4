using Ostrel.Engine.Animation.Rigs;

namespace Ostrel.Frame.Core;

/// <summary>Deep searches that also ask for the name of the parent, and looks of whole trees.</summary>
public static class SceneObjectExtensions
{
    /// <summary>Appends every descendant of that name, depth first; with a parent name only those directly below such an object.</summary>
    public static void FindAllDeep(this SceneObject thing, string name, ref List<SceneObject> found, string? parent = null)
    {
        foreach (var child in thing.Children)
        {
            if (child.IsDestroyed) continue;
            if (child.Name == name && (string.IsNullOrEmpty(parent) || thing.Name == parent)) found.Add(child);
            child.FindAllDeep(name, ref found, parent);
        }
    }

    /// <summary>The first that <see cref="FindAllDeep"/> would find.</summary>
    public static SceneObject? FindDeep(this SceneObject? thing, string name, string? parent)
    {
        if (string.IsNullOrEmpty(parent) || thing is null) return thing?.FindDeep(name);
        foreach (var child in thing.Children)
        {
            if (child.IsDestroyed) continue;
            if (child.Name == name && thing.Name == parent) return child;
            if (child.FindDeep(name, parent) is { } found) return found;
        }

        return null;
    }

    /// <summary>One result for each name that was found, in the order of the names.</summary>
    public static List<SceneObject> FindDeep(this SceneObject? thing, IEnumerable<string> names, string? parent = null) =>
        [.. names.Select(name => thing.FindDeep(name, parent)).OfType<SceneObject>()];

    /// <summary>"Root/Child/Leaf".</summary>
    public static string GetTransformPath(this Transform transform) => transform.Object.Path;

    /// <summary>"/Root/Child/Leaf".</summary>
    public static string GetSceneObjectPath(this SceneObject thing) => thing.Transform.GetPath();

    /// <summary>Fades figures, sprites, texts and pictures; colours stay, and so do particles and trails.</summary>
    public static void SetAlpha(this SceneObject? thing, float alpha, bool includeInactive = false)
    {
        foreach (var renderer in thing?.AllInChildren<Renderer>(includeInactive) ?? [])
        {
            if (renderer is SpriteRenderer or RigRenderer or Label or Image) renderer.Color = renderer.Color.WithAlpha(alpha);
        }
    }

    /// <summary>Switches every object that holds a sprite on or off.</summary>
    public static void SetSpriteRenderers(this SceneObject thing, bool enabled)
    {
        foreach (var renderer in thing.AllInChildren<SpriteRenderer>(includeInactive: true)) renderer.Object.ActiveSelf = enabled;
    }

    public static void SetMaterial(this SceneObject thing, Material? material, bool includeChildren = true)
    {
        var renderers = includeChildren
            ? thing.AllInChildren<SpriteRenderer>(includeInactive: true)
            : [.. thing.Components.OfType<SpriteRenderer>()];
        foreach (var renderer in renderers) renderer.Material = material;
    }
}
