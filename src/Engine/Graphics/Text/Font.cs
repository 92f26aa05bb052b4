using System.Text;
using SkiaSharp;

namespace Ostrel.Engine.Graphics.Text;

/// <summary>A typeface with the measures of its letters, all in em: 1 is the font size.</summary>
public sealed class Font : IDisposable
{
    private const float MostKerning = 0.1f;

    private readonly FontLibrary library;
    private readonly SKTypeface typeface;
    private readonly Dictionary<Rune, Glyph> glyphs = [];

    /// <summary>Letters of the system's fonts.</summary>
    private readonly Dictionary<Rune, Glyph> foreign = [];
    private readonly Dictionary<(Rune, Rune), float> kerning = [];

    /// <summary>Between two upright stems.</summary>
    private readonly float usualGap;

    internal Font(FontLibrary library, string name, SKTypeface typeface)
    {
        this.library = library;
        this.typeface = typeface;
        Name = name;
        usualGap = Profile.Gap(Find(new Rune('H')).Profile, Find(new Rune('H')).Profile);
    }

    public string Name { get; }

    /// <inheritdoc cref="FontLibrary.LineSpacingOf"/>
    public required float LineSpacing { get; init; }

    public void Dispose() => typeface.Dispose();

    internal Glyph Find(Rune letter)
    {
        if (glyphs.TryGetValue(letter, out var known)) return known;
        return glyphs[letter] = Glyph.Of(typeface, letter) ?? FindForeign(letter);
    }

    /// <summary>The letter as the system's font for the language has it, even if this one has it, too.</summary>
    internal Glyph FindForeign(Rune letter)
    {
        if (foreign.TryGetValue(letter, out var known)) return known;
        var own = glyphs.GetValueOrDefault(letter) ?? Glyph.Of(typeface, letter);
        return foreign[letter] = library.FindElsewhere(letter, own, isHeavy: Name == TextStyle.TitleFont);
    }

    internal void ForgetFields()
    {
        foreach (var glyph in glyphs.Values.Concat(foreign.Values)) glyph.ForgetField();
    }

    /// <summary>The system's fonts are asked anew.</summary>
    internal void ForgetForeign()
    {
        foreign.Clear();
        foreach (var letter in glyphs.Where(static glyph => glyph.Value.IsForeign).Select(static glyph => glyph.Key).ToList()) glyphs.Remove(letter);
    }

    /// <summary>How much closer the second letter stands because the shapes leave room, as in "AV". Figures keep their columns.</summary>
    internal float Kerning(Rune first, Rune second)
    {
        if (kerning.TryGetValue((first, second), out var known)) return known;
        var mayMove = !Find(first).IsForeign && !Find(second).IsForeign && IsShape(first) && IsShape(second) && (Rune.IsLetter(first) || Rune.IsLetter(second));
        var room = mayMove ? Profile.Gap(Find(first).Profile, Find(second).Profile) - usualGap : 0;
        return kerning[(first, second)] = -Math.Clamp(room, 0, MostKerning);

        static bool IsShape(Rune letter) => !Rune.IsWhiteSpace(letter) && !Rune.IsDigit(letter);
    }
}

/// <summary>One letter: how far it moves the pen, and where its distance field lies.</summary>
internal sealed class Glyph
{
    private SKPath? outline;

    private Glyph(float advance, SKPath? outline)
    {
        Advance = advance;
        this.outline = outline;
        if (outline is null || outline.IsEmpty) return;
        var bounds = SKRectI.Ceiling(outline.Bounds);
        Left = (int)MathF.Floor(outline.Bounds.Left) - DistanceField.Margin;
        Top = (int)MathF.Floor(outline.Bounds.Top) - DistanceField.Margin;
        Width = bounds.Right + DistanceField.Margin - Left;
        Height = bounds.Bottom + DistanceField.Margin - Top;
        Area = new Box(new Vector2(Left, -Top - Height) / DistanceField.Em, new Vector2(Width, Height) / DistanceField.Em);
    }

    public float Advance { get; private set; }

    /// <summary>What its field covers, in em from the pen on the baseline, y up. Empty for spaces.</summary>
    public Box Area { get; private set; }

    /// <summary>On the texture of all letters; zero until it is there.</summary>
    public Vector2 Low { get; private set; }

    public Vector2 High { get; private set; }

    /// <summary>From one of the system's fonts: it keeps its own distances.</summary>
    public bool IsForeign { get; init; }

    public bool WasAsked { get; set; }

    /// <summary>It has a shape, but no field of it yet.</summary>
    public bool IsMissing => Width > 0 && High == default;

    public Profile Profile => field ??= new Profile(outline, Advance);

    public int Left { get; private set; }

    public int Top { get; private set; }

    public int Width { get; private set; }

    public int Height { get; private set; }

    /// <summary>Null when the typeface lacks the letter.</summary>
    public static Glyph? Of(SKTypeface typeface, Rune letter)
    {
        using var font = new SKFont(typeface, DistanceField.Em) { Subpixel = true, Hinting = SKFontHinting.None };
        var glyph = font.GetGlyph(letter.Value);
        return glyph == 0 ? null : new Glyph(font.GetGlyphWidths([glyph])[0] / DistanceField.Em, font.GetGlyphPath(glyph));
    }

    /// <summary>Stands for a letter that is still looked for in other fonts.</summary>
    public static Glyph Unknown(Rune letter) => new(EastAsia.Has(letter) ? 1 : 0.6f, null) { IsForeign = true };

    public void Become(Glyph other)
    {
        (Advance, Area, outline) = (other.Advance, other.Area, other.outline);
        (Left, Top, Width, Height) = (other.Left, other.Top, other.Width, other.Height);
        WasAsked = false;
    }

    public byte[] MakeField() => DistanceField.Make(outline!, Left, Top, Width, Height);

    public void ForgetField()
    {
        Low = High = default;
        WasAsked = false;
    }

    public void PlaceAt(int x, int y, int textureSize)
    {
        Low = new Vector2(x, y + Height) / textureSize;
        High = new Vector2(x + Width, y) / textureSize;
    }
}
