using Ostrel.Game.Battle.Effects;

namespace Ostrel.Game.Battle.Figures.Addons;

/// <summary>Shifts the colours of a figure and lets it flash.</summary>
public sealed class ColorFilterAddon : Addon
{
    private readonly Material material = Material.Find("Tint")!.Copy();
    private readonly List<(object Owner, Vector3 Colour)> colours = [];
    private HitFlashEffect? flash;

    /// <summary>The figure's own, for its hits.</summary>
    public HitFlashEffect Flash => flash ??= new HitFlashEffect(Visual, this);

    /// <summary>That of the figure, which gets one now if it has none.</summary>
    public static ColorFilterAddon? Of(Visual? visual)
    {
        if (visual is null) return null;
        if (visual.GetAddon<ColorFilterAddon>() is { } known) return known;
        var added = visual.Object.Add<ColorFilterAddon>();
        added.Visual = visual;
        visual.InsertAddon(added);
        return added;
    }

    /// <summary>Several colours at once add up.</summary>
    /// <param name="owner">Who colours it; each has one colour.</param>
    /// <param name="colour">What red, green and blue gain, as a share of what they are; zero takes the owner's colour away.</param>
    public void Recolor(object owner, Vector3 colour)
    {
        for (var i = colours.Count - 1; i >= 0; i--)
        {
            if (colours[i].Owner == owner) colours.RemoveAt(i);
        }

        if (colour != Vector3.Zero) colours.Add((owner, colour));
        var sum = Vector3.One;
        foreach (var (_, part) in colours) sum += part;
        (material["_RMod"], material["_GMod"], material["_BMod"]) = (sum.X, sum.Y, sum.Z);
        Apply();
    }

    /// <summary>By a name of the table; one that it does not have changes nothing.</summary>
    public void Recolor(object owner, string filter)
    {
        if (ColorFilterDb.Shared.Filters.Find(known => known.Name == filter) is { } found) Recolor(owner, found.ColorMod - Vector3.One);
    }

    /// <summary>Its own look again.</summary>
    public void SetOriginal()
    {
        colours.Clear();
        (material["_RMod"], material["_GMod"], material["_BMod"], material["_EffectAmount"]) = (1, 1, 1, 0);
        Apply();
    }

    /// <summary>0 is its own look, 0.5 white within its outline, 1 white all over.</summary>
    public void Whiten(float amount)
    {
        material["_EffectAmount"] = amount;
        Apply();
    }

    private void Apply()
    {
        if (material["_RMod"] == 1 && material["_GMod"] == 1 && material["_BMod"] == 1 && material["_EffectAmount"] == 0) Visual.CommonReset.RestoreMaterials();
        else Visual.CommonReset.SetMaterial(material);
    }
}
