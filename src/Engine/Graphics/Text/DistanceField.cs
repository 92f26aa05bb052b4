using SkiaSharp;

namespace Ostrel.Engine.Graphics.Text;

/// <summary>Turns the outline of a letter into distances to its edge: 0.5 is the edge, more is inside.</summary>
internal static class DistanceField
{
    /// <summary>Pixels of the field in the letter's em.</summary>
    public const int Em = 64;

    /// <summary>How far outside the edge the distances reach, in pixels.</summary>
    public const int Spread = 12;

    /// <summary>
    /// Pixels around the letter. A text's drop looks that far up that with less the outline of the letter above would be seen.
    /// </summary>
    public const int Margin = Spread + 1;

    /// <summary>The shape is drawn this much finer than the field, so that corners stay sharp.</summary>
    private const int Fineness = 2;

    private const float Far = 1e10f;

    /// <summary>The field of an outline drawn for <see cref="Em"/>, y down, whose first pixel lies at the given corner.</summary>
    public static byte[] Make(SKPath outline, int left, int top, int width, int height)
    {
        var (fineWidth, fineHeight) = (width * Fineness, height * Fineness);
        using var bitmap = new SKBitmap(new SKImageInfo(fineWidth, fineHeight, SKColorType.Alpha8, SKAlphaType.Premul));
        using var canvas = new SKCanvas(bitmap);
        using var paint = new SKPaint { IsAntialias = true };
        canvas.Clear(SKColors.Transparent);
        canvas.Scale(Fineness);
        canvas.Translate(-left, -top);
        canvas.DrawPath(outline, paint);
        canvas.Flush();

        var shape = bitmap.GetPixelSpan();
        var stride = bitmap.RowBytes;
        var outside = new float[fineWidth * fineHeight];
        var inside = new float[fineWidth * fineHeight];
        for (var y = 0; y < fineHeight; y++)
        {
            for (var x = 0; x < fineWidth; x++)
            {
                // A pixel that is partly covered tells how far the edge is from its middle.
                var cover = shape[y * stride + x] / 255f;
                var at = y * fineWidth + x;
                outside[at] = cover switch { >= 1 => 0, <= 0 => Far, _ => Square(MathF.Max(0, 0.5f - cover)) };
                inside[at] = cover switch { >= 1 => Far, <= 0 => 0, _ => Square(MathF.Max(0, cover - 0.5f)) };
            }
        }

        Spreading(outside, fineWidth, fineHeight);
        Spreading(inside, fineWidth, fineHeight);
        var field = new byte[width * height];
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                var sum = 0f;
                for (var i = 0; i < Fineness * Fineness; i++)
                {
                    var at = (y * Fineness + i / Fineness) * fineWidth + x * Fineness + i % Fineness;
                    sum += MathF.Sqrt(inside[at]) - MathF.Sqrt(outside[at]);
                }

                var distance = sum / (Fineness * Fineness * Fineness);
                field[y * width + x] = (byte)Math.Clamp((0.5f + distance / (2 * Spread)) * 255 + 0.5f, 0, 255);
            }
        }

        return field;

        static float Square(float value) => value * value;
    }

    /// <summary>Squared distances to the nearest zero, first along the columns, then along the rows.</summary>
    private static void Spreading(float[] grid, int width, int height)
    {
        var longest = Math.Max(width, height);
        var (line, parabolas, borders) = (new float[longest], new int[longest], new float[longest + 1]);
        for (var x = 0; x < width; x++) Along(grid, x, width, height);
        for (var y = 0; y < height; y++) Along(grid, y * width, 1, width);

        // The lower envelope of one parabola for each entry.
        void Along(float[] grid, int start, int step, int length)
        {
            for (var i = 0; i < length; i++) line[i] = grid[start + i * step];
            var last = 0;
            parabolas[0] = 0;
            (borders[0], borders[1]) = (-Far, Far);
            for (var i = 1; i < length; i++)
            {
                float meet;
                while (true)
                {
                    var other = parabolas[last];
                    meet = (line[i] - line[other] + i * i - other * other) / (2f * (i - other));
                    if (meet > borders[last] || last == 0) break;
                    last--;
                }

                if (meet > borders[last]) last++;
                parabolas[last] = i;
                borders[last] = last == 0 ? -Far : meet;
                borders[last + 1] = Far;
            }

            for (int i = 0, at = 0; i < length; i++)
            {
                while (borders[at + 1] < i) at++;
                var away = i - parabolas[at];
                grid[start + i * step] = away * away + line[parabolas[at]];
            }
        }
    }
}
