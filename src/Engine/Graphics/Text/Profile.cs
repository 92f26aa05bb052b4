using SkiaSharp;

namespace Ostrel.Engine.Graphics.Text;

/// <summary>How far a letter reaches to both sides at each height. Our fonts know no kerning, so it comes from the shapes.</summary>
internal sealed class Profile
{
    /// <summary>Rows in an em, and the rows above and below the baseline.</summary>
    private const int Em = 32;

    private const int Above = 28;
    private const int Rows = Above + 8;

    /// <summary>Shapes this many rows apart must not touch either.</summary>
    private const int Reach = 2;

    private readonly float[] left = new float[Rows];
    private readonly float[] right = new float[Rows];

    /// <summary>From an outline drawn for <see cref="DistanceField.Em"/>, y down.</summary>
    public Profile(SKPath? outline, float advance)
    {
        Array.Fill(left, float.PositiveInfinity);
        Array.Fill(right, float.PositiveInfinity);
        if (outline is null || outline.IsEmpty) return;
        const int margin = 8;
        var width = (int)MathF.Ceiling(advance * Em) + 2 * margin;
        using var bitmap = new SKBitmap(new SKImageInfo(width, Rows, SKColorType.Alpha8, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { IsAntialias = true };
        canvas.Clear(SKColors.Transparent);
        canvas.Translate(margin, Above);
        canvas.Scale((float)Em / DistanceField.Em);
        canvas.DrawPath(outline, paint);
        canvas.Flush();
        var pixels = bitmap.GetPixelSpan();
        for (var y = 0; y < Rows; y++)
        {
            var row = pixels.Slice(y * bitmap.RowBytes, width);
            var first = row.IndexOfAnyExceptInRange((byte)0, (byte)64);
            if (first < 0) continue;
            left[y] = (first + 1 - row[first] / 255f - margin) / Em;
            var last = row.LastIndexOfAnyExceptInRange((byte)0, (byte)64);
            right[y] = advance - (last + row[last] / 255f - margin) / Em;
        }
    }

    /// <summary>The narrowest room between two letters that stand side by side, in em.</summary>
    public static float Gap(Profile first, Profile second)
    {
        var gap = float.PositiveInfinity;
        for (var y = 0; y < Rows; y++)
        {
            for (var other = Math.Max(0, y - Reach); other <= Math.Min(Rows - 1, y + Reach); other++)
            {
                gap = MathF.Min(gap, first.right[y] + second.left[other]);
            }
        }

        return gap;
    }
}
