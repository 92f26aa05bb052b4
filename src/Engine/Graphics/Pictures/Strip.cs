using System.Globalization;
using System.Runtime.InteropServices;
using System.Xml.Linq;

namespace Ostrel.Engine.Graphics.Pictures;

/// <summary>A piece of a strip from one x to another, and the highest and lowest y that hold anything; all from 0 to 1, y down.</summary>
internal readonly record struct StripPart(float Left, float Right, float Top, float Bottom);

/// <summary>Makes a drawing continue at its sides, so that anything may cross the edge.</summary>
internal static class Strip
{
    /// <summary>Draws each element three times, one width apart; their order stays.</summary>
    public static string Continue(string svg, float width)
    {
        var root = XElement.Parse(svg);
        foreach (var element in root.Elements().ToArray())
        {
            if (element.Name.LocalName is "defs" or "style") continue;
            foreach (var shift in (ReadOnlySpan<float>)[-width, width])
            {
                var move = new XAttribute("transform", $"translate({shift.ToString(CultureInfo.InvariantCulture)})");
                element.AddAfterSelf(new XElement(root.Name.Namespace + "g", move, element));
            }
        }

        return root.ToString(SaveOptions.DisableFormatting);
    }

    /// <summary>Cuts a strip into pieces as high as what they show: empty sky between trees costs as much as trees.</summary>
    public static StripPart[] FindParts(PixelBlock pixels)
    {
        const int pieceWidth = 64;
        var all = MemoryMarshal.Cast<byte, uint>(pixels.Bytes);
        var parts = new List<StripPart>();
        for (var left = 0; left < pixels.Width; left += pieceWidth)
        {
            var width = Math.Min(pieceWidth, pixels.Width - left);
            var (top, bottom) = (-1, -1);
            for (var y = 0; y < pixels.Height; y++)
            {
                if (all.Slice(y * pixels.Width + left, width).IndexOfAnyExcept(0u) < 0) continue;
                if (top < 0) top = y;
                bottom = y;
            }

            if (top < 0) continue;

            // A little more than needed, so that neighbours of about the same height become one piece.
            var (high, low) = (MathF.Max(0, top / 16 * 16 - 1), MathF.Min(pixels.Height, bottom / 16 * 16 + 17));
            var part = new StripPart((float)left / pixels.Width, (float)(left + width) / pixels.Width, high / pixels.Height, low / pixels.Height);
            if (parts is [.., var last] && last.Right == part.Left && last.Top == part.Top && last.Bottom == part.Bottom) parts[^1] = last with { Right = part.Right };
            else parts.Add(part);
        }

        return [.. parts];
    }
}
