using Ostrel.Engine.Ui;

namespace Ostrel.Engine.Graphics;

/// <summary>From which side a picture that is partly filled begins.</summary>
public enum FillSide
{
    Left,
    Right,
    Bottom,
    Top,
}

/// <summary>
/// Shows a sprite in its rectangle: stretched, its edges kept where the drawing says so. Without a sprite it is a plain
/// area of its colour. It catches pointers also when it cannot be seen.
/// </summary>
public sealed class Image : Renderer, IPointerTarget
{
    private Sprite? recoloured;
    private (Sprite? Sprite, string Ramp) recolouredFrom;

    public Sprite? Sprite { get; set; }

    /// <summary>The colours it shows instead of green: "blue", "yellow", "red", "plum", "grey", …</summary>
    public string Ramp { get; set; } = "";

    /// <summary>Fits the whole sprite into the rectangle, centred, instead of stretching it.</summary>
    public bool KeepAspect { get; set; }

    /// <summary>How much of it is there, 0 to 1.</summary>
    public float FillAmount { get; set; } = 1;

    public FillSide FillFrom { get; set; }

    /// <summary>The size of edges that are kept; 0.5 gives small things finer frames.</summary>
    public float EdgeScale { get; set; } = 1;

    public bool TakesPointers { get; set; } = true;

    public override Box Area => Rect.Rect;

    /// <summary>Its picture can be seen, if only in another size.</summary>
    internal bool IsDrawn => Shown?.Picture.IsThere ?? true;

    protected internal override bool IsSortedByCanvas => true;

    private Sprite? Shown
    {
        get
        {
            if (Ramp.Length == 0 || Sprite is null) return Sprite;
            if (recolouredFrom != (Sprite, Ramp)) (recoloured, recolouredFrom) = (Stage.Painter.Sprites.Load(Sprite.Path, Ramp) ?? Sprite, (Sprite, Ramp));
            return recoloured;
        }
    }

    /// <summary>Has its picture drawn before it is first seen.</summary>
    public void Prepare() => Shown?.Prepare();

    /// <summary>Gives the rectangle the size of the drawing.</summary>
    public void SetNativeSize()
    {
        if (Sprite is not null) Rect.Size = Sprite.Size;
    }

    public bool Catches(Vector2 worldPoint) => TakesPointers && Rect.Contains(worldPoint);

    protected internal override void Draw(Batcher batch)
    {
        var toPixels = Transform.World * batch.View;
        var area = Rect.Rect;
        var shown = Filled(area);
        if (shown.Size.X <= 0 || shown.Size.Y <= 0) return;
        if (Shown is not { } sprite)
        {
            batch.DrawArea(shown, toPixels, Color, Material);
        }
        else if (sprite.Slices != default)
        {
            DrawSliced(batch, sprite, area, shown, toPixels);
        }
        else
        {
            if (KeepAspect)
            {
                var scale = MathF.Min(area.Size.X / sprite.Size.X, area.Size.Y / sprite.Size.Y);
                area = new Box(area.Center - sprite.Size * scale / 2, sprite.Size * scale);
                shown = Filled(area);
            }

            DrawPiece(batch, sprite, new Box(Vector2.Zero, sprite.Size), area, shown, toPixels);
        }
    }

    private Box Filled(Box area)
    {
        if (FillAmount >= 1) return area;
        var (min, size, amount) = (area.Min, area.Size, MathF.Max(FillAmount, 0));
        return FillFrom switch
        {
            FillSide.Left => new Box(min, size * new Vector2(amount, 1)),
            FillSide.Right => new Box(min + new Vector2(size.X * (1 - amount), 0), size * new Vector2(amount, 1)),
            FillSide.Bottom => new Box(min, size * new Vector2(1, amount)),
            _ => new Box(min + new Vector2(0, size.Y * (1 - amount)), size * new Vector2(1, amount)),
        };
    }

    private void DrawSliced(Batcher batch, Sprite sprite, Box area, Box shown, in Matrix3x2 toPixels)
    {
        var (slices, size) = (sprite.Slices, sprite.Size);

        // Pieces that stretch sideways only take their scale from their height.
        var scale = slices is { Top: 0, Bottom: 0 } ? area.Size.Y / size.Y : EdgeScale;
        var sides = new Vector2(slices.Left + slices.Right, slices.Top + slices.Bottom) * scale;
        scale *= MathF.Min(1, MathF.Min(area.Size.X / MathF.Max(sides.X, 1), area.Size.Y / MathF.Max(sides.Y, 1)));

        ReadOnlySpan<float> fromX = [0, slices.Left, size.X - slices.Right, size.X];
        ReadOnlySpan<float> fromY = [0, slices.Bottom, size.Y - slices.Top, size.Y];
        ReadOnlySpan<float> toX = [area.Min.X, area.Min.X + slices.Left * scale, area.Max.X - slices.Right * scale, area.Max.X];
        ReadOnlySpan<float> toY = [area.Min.Y, area.Min.Y + slices.Bottom * scale, area.Max.Y - slices.Top * scale, area.Max.Y];
        for (var y = 0; y < 3; y++)
        {
            for (var x = 0; x < 3; x++)
            {
                var part = Box.Between(new Vector2(fromX[x], fromY[y]), new Vector2(fromX[x + 1], fromY[y + 1]));
                var place = Box.Between(new Vector2(toX[x], toY[y]), new Vector2(toX[x + 1], toY[y + 1]));

                // A stretched middle must not take up colour from the edges beside it.
                var spare = new Vector2(Spare(x, part.Size.X, place.Size.X), Spare(y, part.Size.Y, place.Size.Y));
                part = new Box(part.Min + spare, part.Size - spare * 2);
                DrawPiece(batch, sprite, part, place, shown, toPixels, scale);
            }
        }

        float Spare(int piece, float from, float to) => piece == 1 && from > 2 && to > from * scale * 1.5f ? 0.5f : 0;
    }

    /// <summary>Draws what of a piece lies in the part that is shown.</summary>
    private void DrawPiece(Batcher batch, Sprite sprite, Box part, Box place, Box shown, in Matrix3x2 toPixels, float scale = 0)
    {
        var low = Vector2.Max(place.Min, shown.Min);
        var high = Vector2.Min(place.Max, shown.Max);
        if (low.X >= high.X || low.Y >= high.Y || part.Size.X <= 0 || part.Size.Y <= 0) return;
        var back = part.Size / place.Size;
        var cut = Box.Between(part.Min + (low - place.Min) * back, part.Min + (high - place.Min) * back);
        batch.DrawPart(sprite, cut, Box.Between(low, high), toPixels, Color, Material, scale);
    }
}
