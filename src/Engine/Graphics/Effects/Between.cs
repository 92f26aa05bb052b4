/*
 * Keeps the two ends of a range, read from text or given as one number, from which Choose draws
 * evenly.
 */
using System.Globalization;

namespace Ostrel.Engine.Graphics;

/// <summary>A number between two others, chosen anew each time. Written as "2" or "1 3".</summary>
public readonly record struct Between(float Low, float High)
{
    public Between(float both)
        : this(both, both)
    {
    }

    public static implicit operator Between(float both) => new(both);

    public static Between Parse(string text, IFormatProvider? culture = null)
    {
        // A comma separates numbers just as a space does, so "1,5" means from 1 to 5.
        var numbers = Array.ConvertAll(
            text.Split((char[])[' ', ','], StringSplitOptions.RemoveEmptyEntries),
            number => float.Parse(number, culture ?? CultureInfo.InvariantCulture));
        return numbers switch
        {
            [var both] => new Between(both),
            [var low, var high] => new Between(low, high),
            _ => throw new FormatException("one number or the lowest and highest"),
        };
    }

    /// <summary>
    /// NextSingle stays below 1; from 1 to 3, a draw of 0.25 gives 1.5.
    /// </summary>
    public float Choose() => Low + (High - Low) * Random.Shared.NextSingle();
}
