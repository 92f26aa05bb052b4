using System.Globalization;

namespace Ostrel.Engine;

/// <summary>A point of a curve with the slopes at which it is reached and left.</summary>
public readonly record struct CurveKey(float Time, float Value, float SlopeIn, float SlopeOut);

/// <summary>
/// A smooth line through keys, level before the first and after the last. Written as "time value" pairs with commas
/// between; two more numbers are the slopes before and after the key, otherwise the line finds its own.
/// </summary>
public sealed class Curve
{
    private readonly CurveKey[] keys;

    public Curve(params IEnumerable<CurveKey> keys) => this.keys = [.. keys.OrderBy(static key => key.Time)];

    public IReadOnlyList<CurveKey> Keys => keys;

    /// <summary>The time of the last key.</summary>
    public float Length => keys.Length == 0 ? 0 : keys[^1].Time;

    public static Curve Parse(string text, IFormatProvider? culture)
    {
        var written = Array.ConvertAll(text.Split(',', StringSplitOptions.RemoveEmptyEntries), key => Array.ConvertAll(
            key.Split(' ', StringSplitOptions.RemoveEmptyEntries),
            number => float.Parse(number, culture ?? CultureInfo.InvariantCulture)));
        if (!Array.TrueForAll(written, static key => key.Length is 2 or 4)) throw new FormatException("\"time value\" pairs with commas between");
        return new Curve(written.Select((key, i) => key.Length == 4
            ? new CurveKey(key[0], key[1], key[2], key[3])
            : new CurveKey(key[0], key[1], Slope(written, i), Slope(written, i))));
    }

    public float At(float time)
    {
        if (keys.Length == 0) return 0;
        if (time <= keys[0].Time) return keys[0].Value;
        var next = 1;
        while (next < keys.Length && keys[next].Time <= time) next++;
        if (next == keys.Length) return keys[^1].Value;
        var (from, to) = (keys[next - 1], keys[next]);
        var span = to.Time - from.Time;
        var t = (time - from.Time) / span;
        var (t2, t3) = (t * t, t * t * t);
        return (2 * t3 - 3 * t2 + 1) * from.Value + (t3 - 2 * t2 + t) * span * from.SlopeOut
            + (3 * t2 - 2 * t3) * to.Value + (t3 - t2) * span * to.SlopeIn;
    }

    /// <summary>Level at the ends, at peaks and in hollows, so that the line never overshoots its keys.</summary>
    private static float Slope(float[][] keys, int at)
    {
        if (at == 0 || at == keys.Length - 1) return 0;
        var before = (keys[at][1] - keys[at - 1][1]) / (keys[at][0] - keys[at - 1][0]);
        var after = (keys[at + 1][1] - keys[at][1]) / (keys[at + 1][0] - keys[at][0]);
        return before * after <= 0 ? 0 : 2 * before * after / (before + after);
    }
}
