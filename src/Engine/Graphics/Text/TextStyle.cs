namespace Ostrel.Engine.Graphics.Text;

/// <summary>
/// How letters look. Lengths are in em; <paramref name="Split"/> is the height of a hard change from the upper to the
/// lower colour, 0 at the top of capitals, 1 at the baseline; 0 lets them flow into each other.
/// </summary>
public sealed record TextStyle(string Name, string Font, Color Top, Color Foot, float Outline = 0, float Drop = 0, float Bevel = 0, float Split = 0)
{
    /// <summary>Numbers, small labels and everything that is read.</summary>
    internal const string ReadingFont = "OpenSans_Condensed-ExtraBold";

    internal const string TitleFont = "OpenSans-ExtraBold";

    public static TextStyle Label { get; } = new("Label", ReadingFont, Color.White, Color.White, 0.085f, 0.055f);

    public static TextStyle Number { get; } = new("Number", ReadingFont, Color.White, Color.Parse("#FFF3CC"), 0.095f, 0.060f, 0.022f, 0.55f);

    /// <summary>Titles and the labels of buttons.</summary>
    public static TextStyle Title { get; } = new("Title", TitleFont, Color.White, Color.Parse("#FFE9A6"), 0.100f, 0.080f, 0.022f, 0.55f);

    public static TextStyle Gold { get; } = new("Gold", TitleFont, Color.Parse("#FFF08A"), Color.Parse("#FFB52E"), 0.100f, 0.090f, 0.024f, 0.55f);

    /// <summary>What is inactive.</summary>
    public static TextStyle Soft { get; } = new("Soft", ReadingFont, Color.Parse("#D9CCFF"), Color.Parse("#D9CCFF"), 0.080f, 0.045f);

    /// <summary>On paper.</summary>
    public static TextStyle Ink { get; } = new("Ink", ReadingFont, Color.Ink, Color.Ink);

    public static TextStyle InkSoft { get; } = new("InkSoft", ReadingFont, Color.Parse("#7A5A86"), Color.Parse("#7A5A86"));

    internal static IReadOnlyList<TextStyle> All { get; } = Count(Label, Number, Title, Gold, Soft, Ink, InkSoft);

    internal int Index { get; private set; }

    public static TextStyle Parse(string text, IFormatProvider? culture = null) =>
        All.FirstOrDefault(style => style.Name.Equals(text, StringComparison.OrdinalIgnoreCase))
            ?? throw new FormatException($"one of {string.Join(", ", All.Select(static style => style.Name))}");

    public override string ToString() => Name;

    /// <summary>All styles as the shader reads them.</summary>
    internal static float[] ForShader()
    {
        var values = new List<float>();
        foreach (var style in All)
        {
            foreach (var color in (ReadOnlySpan<Color>)[style.Top, style.Foot, Color.Ink]) values.AddRange([color.R, color.G, color.B, color.A]);
            values.AddRange([style.Outline, style.Drop, style.Bevel, style.Split]);
        }

        return [.. values];
    }

    /// <summary>The very first frame needs the numbers already.</summary>
    private static TextStyle[] Count(params TextStyle[] styles)
    {
        for (var i = 0; i < styles.Length; i++) styles[i].Index = i;
        return styles;
    }
}
