using SkiaSharp;
using Svg.Skia;

namespace Ostrel.Engine.Graphics.Pictures;

/// <summary>What becomes of the empty edges of a drawing.</summary>
internal enum Margins
{
    Cut,

    /// <summary>Pieces that stretch are measured from their edges.</summary>
    Kept,

    /// <summary>The drawing goes on at its sides, without a seam.</summary>
    Continued,
}

/// <summary>A drawing that becomes a texture at each size it is shown in.</summary>
internal sealed class SvgPicture(PictureStore store, string name, Vector2 size, Func<string> read, Margins margins = Margins.Cut) : Picture
{
    private Made[] made = [];

    public override Vector2 Size => size;

    public string Name => name;

    public override bool IsThere => !store.HasWindow || Array.Exists(made, static one => one.Region is not null);

    public bool Repeats => margins == Margins.Continued;

    public override Region? At(float scale)
    {
        var wanted = store.Fit(scale, size);
        Region? nearest = null;
        var distance = float.MaxValue;
        var asked = false;
        foreach (var candidate in made)
        {
            var isRight = candidate.Scale == wanted && candidate.Round == store.Round;
            if (isRight && candidate.Region is not null) return candidate.Region;
            asked |= isRight;
            if (candidate.Region is null || MathF.Abs(candidate.Scale - wanted) >= distance) continue;
            (nearest, distance) = (candidate.Region, MathF.Abs(candidate.Scale - wanted));
        }

        if (!asked)
        {
            made = [.. made, new Made(wanted, store.Round, null)];
            store.Ask(this, wanted);
        }

        return nearest;
    }

    public override void Prepare()
    {
        if (store.HasWindow) At(store.ScreenScale);
    }

    public void Take(float scale, int round, Region region)
    {
        for (var i = 0; i < made.Length; i++)
        {
            if (made[i].Scale == scale && made[i].Round == round) made[i] = new Made(scale, round, region);
        }
    }

    /// <summary>Lets go of what was made before that round, and says whether anything is left.</summary>
    public bool KeepsAny(int round) => (made = [.. made.Where(one => one.Round >= round)]).Length > 0;

    public string ReadText() => Repeats ? Strip.Continue(read(), size.X) : read();

    /// <summary>Runs on a worker thread.</summary>
    public Raster Draw(string text, float scale)
    {
        using var svg = new SKSvg();
        svg.FromSvg(text);
        if (svg.Picture is not { } drawing) throw new FormatException("no drawing");
        var corner = drawing.CullRect.Location;

        // A clear pixel all round lets turned and scaled edges fade out.
        var margin = Repeats ? 0 : 1;
        var info = new SKImageInfo(
            Math.Max(1, (int)MathF.Ceiling(size.X * scale - 0.01f)) + 2 * margin,
            Math.Max(1, (int)MathF.Ceiling(size.Y * scale - 0.01f)) + 2 * margin,
            SKColorType.Rgba8888,
            SKAlphaType.Premul);
        using var bitmap = new SKBitmap(info);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(SKColors.Transparent);
        canvas.Translate(margin, margin);
        if (Repeats) canvas.Scale(info.Width / size.X, info.Height / size.Y);
        else canvas.Scale(scale);
        canvas.ClipRect(SKRect.Create(size.X, size.Y), antialias: true);
        canvas.Translate(-corner.X, -corner.Y);
        canvas.DrawPicture(drawing);
        canvas.Flush();
        var all = SKRectI.Create(info.Width, info.Height);
        var kept = margins == Margins.Cut ? Filled(bitmap) : all;
        if (kept == all) return new Raster(PixelBlock.Of(bitmap), -margin, -margin);
        using var cut = new SKBitmap();
        bitmap.ExtractSubset(cut, kept);
        using var copy = cut.Copy();
        return new Raster(PixelBlock.Of(copy), kept.Left - margin, kept.Top - margin);
    }

    /// <summary>The part with anything in it, and a clear pixel round it.</summary>
    private static SKRectI Filled(SKBitmap bitmap)
    {
        var pixels = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, uint>(bitmap.GetPixelSpan());
        int width = bitmap.Width, height = bitmap.Height;
        int left = width, top = height, right = -1, bottom = -1;
        for (var y = 0; y < height; y++)
        {
            var row = pixels.Slice(y * width, width);
            var first = row.IndexOfAnyExcept(0u);
            if (first < 0) continue;
            left = Math.Min(left, first);
            right = Math.Max(right, row.LastIndexOfAnyExcept(0u));
            top = Math.Min(top, y);
            bottom = y;
        }

        return right < 0
            ? SKRectI.Create(1, 1)
            : new SKRectI(Math.Max(0, left - 1), Math.Max(0, top - 1), Math.Min(width, right + 2), Math.Min(height, bottom + 2));
    }

    private readonly record struct Made(float Scale, int Round, Region? Region);
}

/// <summary>A drawing turned into pixels; the first pixel lies at that place of the drawing at its scale, y down.</summary>
internal sealed record Raster(PixelBlock Pixels, int Left, int Top);
