namespace Ostrel.Game.Map.Regions;

/// <summary>One look of a region, named like its object: what is there, what is not, and in which light.</summary>
public sealed class Variant : Component
{
    public List<SceneObject> ObjectsToTurnOn = [];

    public List<SceneObject> ObjectsToTurnOff = [];

    public List<ColorFilter> ColorFilters = [];

    public string Name => Object.Name;

    public sealed class ColorFilter
    {
        /// <summary>Everything that is drawn under these is coloured.</summary>
        public List<SceneObject> Renderers = [];

        public Color Value = Color.White;
    }
}

public static class VariantApplicator
{
    /// <summary>Gives the region the look of that name, or the first one, and returns the name that it has now.</summary>
    public static string Apply(IReadOnlyList<Variant> variants, string? name)
    {
        var chosen = variants.FirstOrDefault(variant => variant.Name == name) ?? variants[0];
        foreach (var variant in variants) variant.Object.ActiveSelf = variant == chosen;
        foreach (var thing in chosen.ObjectsToTurnOff) thing.ActiveSelf = false;
        foreach (var thing in chosen.ObjectsToTurnOn) thing.ActiveSelf = true;
        foreach (var filter in chosen.ColorFilters)
        {
            foreach (var renderer in filter.Renderers.SelectMany(static thing => thing.AllInChildren<SpriteRenderer>(includeInactive: true))) renderer.Color = filter.Value;
        }

        return chosen.Name;
    }
}
