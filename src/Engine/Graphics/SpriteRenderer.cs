/*
 * Area measures the sprite around its pivot and Draw paints it; both apply the flips, so they must
 * change together.
 */
namespace Ostrel.Engine.Graphics;

/// <summary>Shows a sprite in the world, 100 pixels of it to a unit.</summary>
public sealed class SpriteRenderer : Renderer
{
    public Sprite? Sprite { get; set; }

    public bool FlipX { get; set; }

    public bool FlipY { get; set; }

    public override Box Area
    {
        get
        {
            if (Sprite is null) return default;
            var size = Sprite.Size / Sprite.PixelsPerUnit;
            // A flip mirrors about the pivot: 2 units wide with pivot 0.2 covers -0.4 to 1.6,
            // flipped -1.6 to 0.4.
            var pivot = new Vector2(FlipX ? 1 - Sprite.Pivot.X : Sprite.Pivot.X, FlipY ? 1 - Sprite.Pivot.Y : Sprite.Pivot.Y);
            return new Box(-pivot * size, size);
        }
    }

    protected internal override void Draw(Batcher batch)
    {
        if (Sprite is null) return;
        var scale = new Vector2(FlipX ? -1 : 1, FlipY ? -1 : 1) / Sprite.PixelsPerUnit;
        // Scale comes first, so flips act in the object's own space, before its rotation.
        batch.Draw(Sprite, Matrix3x2.CreateScale(scale) * Transform.World * batch.View, Color, Material);
    }
}
