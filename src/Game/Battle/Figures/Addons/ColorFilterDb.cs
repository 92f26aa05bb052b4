namespace Ostrel.Game.Battle.Figures.Addons;

/// <summary>Colours for figures that go by a name. Read it from its template; nobody makes one.</summary>
public sealed class ColorFilterDb : Component
{
    public List<Filter> Filters { get; set; } = [];

    public static ColorFilterDb Shared => Root.Instance.Res.LoadTemplate("Prefabs/Battle/ColorFilterDb")!.Get<ColorFilterDb>()!;

    /// <param name="Name">By which it is asked for.</param>
    /// <param name="ColorMod">What becomes of red, green and blue: 1 leaves them as they are.</param>
    public sealed record Filter(string Name, Vector3 ColorMod);
}
