/*
 * Holds a colour as four floats and converts it to and from text and bytes. Parse hands its text
 * to TryParse, which looks up a name or turns hex digits into bytes for FromBytes. On the way out,
 * ToString and Premultiplied share Byte, which alone limits the range; arithmetic may leave 0 to
 * 1.
 */
using System.Globalization;

namespace Ostrel.Engine.Graphics;

/// <summary>Red, green, blue and opacity, each from 0 to 1. Written as #RRGGBB, #RRGGBBAA or a name.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    /// <summary>
    /// White, Clear and Ink compute their value on each call, so this initializer can use them
    /// although they are declared further down.
    /// </summary>
    private static readonly Dictionary<string, Color> Names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = White,
        ["black"] = new(0, 0, 0),
        ["red"] = new(1, 0, 0),
        ["green"] = new(0, 1, 0),
        ["blue"] = new(0, 0, 1),
        ["yellow"] = new(1, 0.92f, 0.016f),
        ["orange"] = new(1, 0.5f, 0),
        ["grey"] = new(0.5f, 0.5f, 0.5f),
        ["clear"] = Clear,
        ["ink"] = Ink,
    };

    public static Color White => new(1, 1, 1);

    public static Color Clear => default;

    /// <summary>The plum of every outline; the game has no black.</summary>
    public static Color Ink => FromBytes(0x2E, 0x1A, 0x52);

    public static Color operator *(Color left, Color right) =>
        new(left.R * right.R, left.G * right.G, left.B * right.B, left.A * right.A);

    /// <summary>
    /// The share isn't clamped: above 1 or below 0 it runs past the two colours.
    /// </summary>
    public static Color Lerp(Color from, Color to, float share) => new(
        from.R + (to.R - from.R) * share,
        from.G + (to.G - from.G) * share,
        from.B + (to.B - from.B) * share,
        from.A + (to.A - from.A) * share);

    public static Color FromBytes(byte r, byte g, byte b, byte a = 255) => new(r / 255f, g / 255f, b / 255f, a / 255f);

    public static Color Parse(string text, IFormatProvider? culture = null) =>
        TryParse(text, out var color) ? color : throw new FormatException("a colour as #RRGGBB, #RRGGBBAA or a name");

    public static bool TryParse(ReadOnlySpan<char> text, out Color color)
    {
        color = default;
        if (text is not ['#', .. var digits]) return Names.GetAlternateLookup<ReadOnlySpan<char>>().TryGetValue(text, out color);
        // Signs and spaces fail here, as does a value too large for 32 bits.
        if (!uint.TryParse(digits, NumberStyles.AllowHexSpecifier, null, out var bits)) return false;
        // Six digits get full opacity appended: #FF8000 becomes FF8000FF. Other lengths but eight
        // are refused, even if they parsed.
        if (digits.Length == 6) bits = bits << 8 | 0xFF;
        else if (digits.Length != 8) return false;
        color = FromBytes((byte)(bits >> 24), (byte)(bits >> 16), (byte)(bits >> 8), (byte)bits);
        return true;
    }

    public Color WithAlpha(float alpha) => this with { A = alpha };

    public override string ToString() => $"#{Byte(R):X2}{Byte(G):X2}{Byte(B):X2}{Byte(A):X2}";

    /// <summary>As the graphics card takes it: bytes in the order RGBA, colour already multiplied with the opacity.</summary>
    internal uint Premultiplied() => Byte(R * A) | Byte(G * A) << 8 | Byte(B * A) << 16 | Byte(A) << 24;

    /// <summary>
    /// Adding a half before the cast rounds to the nearest: 0.5 gives 128.
    /// </summary>
    private static uint Byte(float share) => (uint)(Math.Clamp(share, 0, 1) * 255 + 0.5f);
}
