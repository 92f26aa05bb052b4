namespace Ostrel.Engine.Graphics.Scenery;

/// <summary>
/// A strip that repeats sideways and follows the camera by its parallax: 0 stands still on the screen, 1 belongs to the
/// lane, more is nearer. Far strips grow less when the camera comes closer; the horizon is common to all.
/// </summary>
internal sealed class LandscapeLayer(LandscapeFile.Entry entry, float horizon) : Renderer
{
    /// <summary>The half-height of a camera that shows the lane as drawn.</summary>
    private const float DrawnHalfHeight = 3.6f;

    public Sprite? Sprite { get; init; }

    public override Box Area => default;

    /// <summary>It reaches to both edges of every camera over the same ground.</summary>
    public override Box Bounds => new(new Vector2(-1e6f, -1000), new Vector2(2e6f, 2000));

    protected internal override void Draw(Batcher batch)
    {
        if (Sprite is null || batch.Camera is not { } camera) return;
        var screen = batch.TargetSize;
        var unit = screen.Y / 720;
        var zoom = DrawnHalfHeight / camera.HalfHeight;
        var at = (camera.Transform.World.Translation - Transform.Parent!.World.Translation) * Sprite.PixelsPerUnit;
        var isSky = entry.Factor < 0.1f;
        var scale = isSky ? 1 : 1 + (zoom - 1) * MathF.Min(entry.Factor, 1);

        // All in pixels of the 1280×720 picture, y down, x from the middle.
        var top = entry.HangsBelow ? 720 + entry.Place.Y - Sprite.Size.Y * scale
            : isSky ? entry.Place.Y
            : 360 + (horizon - 360 + at.Y) * zoom + (entry.Place.Y - horizon) * scale;
        var half = screen.X / unit / 2;
        var (left, right) = (-half / scale + at.X * entry.Factor, half / scale + at.X * entry.Factor);
        var bottom = top + Sprite.Size.Y * scale;

        var toPixels = new Matrix3x2(unit, 0, 0, -unit, screen.X / 2, screen.Y);
        if (entry.Above.A > 0 && top > 0) batch.DrawArea(new Box(new Vector2(-half, 0), new Vector2(half * 2, top)), toPixels, entry.Above * Color);
        batch.DrawStrip(Sprite, left + Sprite.Size.X / 2, right + Sprite.Size.X / 2, Box.Between(new Vector2(-half, top), new Vector2(half, bottom)), toPixels, Color, Material);
        if (entry.Below.A > 0 && bottom < 720) batch.DrawArea(new Box(new Vector2(-half, bottom), new Vector2(half * 2, 720 - bottom)), toPixels, entry.Below * Color);
    }
}
