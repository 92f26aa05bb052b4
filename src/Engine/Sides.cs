using System.Globalization;

namespace Ostrel.Engine;

/// <summary>Four distances from the edges of a rectangle. Written as one number for all, or "left top right bottom".</summary>
public readonly record struct Sides(float Left, float Top, float Right, float Bottom)
{
    public static Sides Parse(string text, IFormatProvider? culture)
    {
        var numbers = Array.ConvertAll(
            text.Split((char[])[' ', ','], StringSplitOptions.RemoveEmptyEntries),
            number => float.Parse(number, culture ?? CultureInfo.InvariantCulture));
        return numbers switch
        {
            [var all] => new Sides(all, all, all, all),
            [var left, var top, var right, var bottom] => new Sides(left, top, right, bottom),
            _ => throw new FormatException("one number or left top right bottom"),
        };
    }
}
