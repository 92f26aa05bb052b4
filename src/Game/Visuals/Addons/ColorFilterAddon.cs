using System.Numerics;
using Ostrel.Engine.Graphics;
using Ostrel.Game.Visuals.Effects;

namespace Ostrel.Game.Visuals.Addons;

/// <summary>Shifts the colours of a figure and lets it flash.</summary>
public sealed class ColorFilterAddon : Addon
{
    private readonly Material material = Material.Find("Tint")!.Copy();
    private HitFlashEffect? flash;

    /// <summary>The figure's own, for its hits.</summary>
    public HitFlashEffect Flash => flash ??= new HitFlashEffect(Visual, this);

    /// <summary>That of the figure, which gets one now if it has none.</summary>
    public static ColorFilterAddon? Of(Visual? visual)
    {
        if (visual is null || visual.GetAddon<ColorFilterAddon>() is { } known) return visual?.GetAddon<ColorFilterAddon>();
        var added = visual.Object.Add<ColorFilterAddon>();
        added.Visual = visual;
        visual.InsertAddon(added);
        return added;
    }

    /// <param name="colour">What red, green and blue gain, as a share of what they are.</param>
    public void Recolor(Vector3 colour)
    {
        (material["_RMod"], material["_GMod"], material["_BMod"]) = (1 + colour.X, 1 + colour.Y, 1 + colour.Z);
        Apply();
    }

    /// <summary>Makes it as light as its outline allows: 0 is its own look, 1 white all over.</summary>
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
