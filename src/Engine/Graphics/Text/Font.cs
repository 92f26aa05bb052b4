using System.Numerics;
using System.Text;
using HarfBuzzSharp;
using SkiaSharp;

namespace Ostrel.Engine.Graphics.Text;

/// <summary>A typeface with the measures of its letters, all in em: 1 is the font size.</summary>
public sealed class Font : IDisposable
{
    private readonly FontLibrary library;
    private readonly SKTypeface typeface;
    private readonly HarfBuzzSharp.Font shaper;
    private readonly Dictionary<Rune, Glyph> glyphs = [];
    private readonly Dictionary<(Rune, Rune), float> kerning = [];

    internal Font(FontLibrary library, string name, SKTypeface typeface, Blob file)
    {
        this.library = library;
        this.typeface = typeface;
        Name = name;
        using var face = new Face(file, 0);
        shaper = new HarfBuzzSharp.Font(face);
        shaper.SetScale(1 << 16, 1 << 16);
        shaper.SetFunctionsOpenType();
    }

    public string Name { get; }

    public void Dispose()
    {
        shaper.Dispose();
        typeface.Dispose();
    }

    internal Glyph Find(Rune letter)
    {
        if (glyphs.TryGetValue(letter, out var known)) return known;
        return glyphs[letter] = Glyph.Of(typeface, letter) ?? library.FindElsewhere(letter);
    }

    internal void ForgetFields()
    {
        foreach (var glyph in glyphs.Values) glyph.ForgetField();
    }

    /// <summary>How much closer (or further) the second letter stands after the first.</summary>
    internal float Kerning(Rune first, Rune second)
    {
        if (kerning.TryGetValue((first, second), out var known)) return known;
        return kerning[(first, second)] = Width(first, second) - Width(first) - Width(second);
    }

    private float Width(params ReadOnlySpan<Rune> letters)
    {
        using var buffer = new HarfBuzzSharp.Buffer { ContentType = ContentType.Unicode };
        foreach (var letter in letters) buffer.Add((uint)letter.Value, 0);
        buffer.GuessSegmentProperties();
        shaper.Shape(buffer, new Feature(Tag.Parse("liga"), 0));
        var width = 0;
        foreach (var place in buffer.GetGlyphPositionSpan()) width += place.XAdvance;
        return width / 65536f;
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
        Left = (int)MathF.Floor(outline.Bounds.Left) - DistanceField.Spread;
        Top = (int)MathF.Floor(outline.Bounds.Top) - DistanceField.Spread;
        Width = bounds.Right + DistanceField.Spread - Left;
        Height = bounds.Bottom + DistanceField.Spread - Top;
        Area = new Box(new Vector2(Left, -Top - Height) / DistanceField.Em, new Vector2(Width, Height) / DistanceField.Em);
    }

    public float Advance { get; private set; }

    /// <summary>What its field covers, in em from the pen on the baseline, y up. Empty for spaces.</summary>
    public Box Area { get; private set; }

    /// <summary>On the texture of all letters; zero until it is there.</summary>
    public Vector2 Low { get; private set; }

    public Vector2 High { get; private set; }

    public bool WasAsked { get; set; }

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
    public static Glyph Unknown() => new(0.6f, null);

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
