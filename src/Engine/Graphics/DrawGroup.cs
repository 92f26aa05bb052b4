namespace Ostrel.Engine.Graphics;

/// <summary>
/// Shows everything below it as one picture: faded without its parts showing through each other, in one material, out of
/// focus, or cut to the shape of a sprite. While none of this is asked for, it costs nothing.
/// </summary>
public sealed class DrawGroup : DrawScope
{
    public float Alpha { get; set; } = 1;

    public Color Color { get; set; } = Color.White;

    public Material? Material { get; set; }

    /// <summary>How far each point is spread when it is out of focus, in pixels of a screen that is 720 high. It has no other material then.</summary>
    public float Blur { get; set; }

    /// <summary>Only what this covers is seen: stretched over the object's rectangle, or standing on its place in the world.</summary>
    public Sprite? Mask { get; set; }

    internal Box MaskPlace => Transform is RectTransform rect ? rect.Rect
        : new Box(-Mask!.Pivot * Mask.Size / Sprite.PixelsPerUnit, Mask.Size / Sprite.PixelsPerUnit);

    internal override void Apply(ref Drawn state)
    {
        if (!Enabled || (Alpha >= 1 && Color == Color.White && Material is null && Blur <= 0 && Mask is null)) return;
        if (Alpha <= 0) state.IsHidden = true;
        if (state.Group is null) state.Group = this;
        else state.Alpha *= Alpha;
    }
}
