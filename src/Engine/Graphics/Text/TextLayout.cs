using System.Buffers;
using System.Runtime.InteropServices;
using System.Text;

namespace Ostrel.Engine.Graphics.Text;

public enum HorizontalAlign
{
    Center,
    Left,
    Right,
}

public enum VerticalAlign
{
    Middle,
    Top,
    Bottom,
}

/// <summary>What decides the places of letters; while it stays the same, the layout does. Width 0 never wraps.</summary>
internal readonly record struct TextShape(string Text, Font Font, float Size, float Width, float LineSpacing, HorizontalAlign Align, bool IsWritten, bool IsRich, int FontVersion, bool IsTight = false);

/// <summary>A letter or sprite and the pen's place on its baseline, in units of the text, y up.</summary>
internal struct Letter
{
    public Rune Rune;
    public Glyph? Glyph;
    public Sprite? Sprite;
    public LetterLook Look;
    public Vector2 Place;

    /// <summary>From the letter before, within a line.</summary>
    public float Kerning;

    public readonly float Width => Glyph is not null ? Glyph.Advance * Look.Size : Sprite!.Size.X / Sprite.Size.Y * SpriteHeight;

    /// <summary>A sprite stands a little higher than capitals, centred on them.</summary>
    public readonly Box SpritePlace => new(Place + new Vector2(0, (Look.Size * TextLayout.CapHeight - SpriteHeight) / 2), new Vector2(Width, SpriteHeight));

    private readonly float SpriteHeight => Look.Size * 1.1f;
}

/// <summary>What the tags of rich text change.</summary>
internal record struct LetterLook(float Size, Color? Color = null, bool IsStruck = false, string? Link = null);

/// <summary>Lines of letters, from the upper left corner down.</summary>
internal sealed class TextLayout(FontLibrary fonts)
{
    /// <summary>The height of capitals in em; lines are centred by it.</summary>
    public const float CapHeight = 0.714f;

    /// <summary>From baseline to baseline, in em.</summary>
    private const float LineHeight = 1.2f;

    private static int lastVersion;

    private readonly List<Letter> letters = [];
    private readonly Stack<(string Tag, LetterLook Before)> open = new();
    private readonly LineBreaker breaker = new();
    private TextShape shape;
    private bool isEastAsian;

    /// <summary>Of letters without a tag.</summary>
    private float size;

    /// <summary>A word had no room in a whole line.</summary>
    public bool HasCutWord { get; private set; }

    /// <summary>The widest line by the height of all lines.</summary>
    public Vector2 Size { get; private set; }

    public ReadOnlySpan<Letter> Letters => CollectionsMarshal.AsSpan(letters);

    /// <summary>Another number for every text that was ever laid out.</summary>
    public int Version { get; private set; }

    /// <summary>All that letters can colour, with their outlines.</summary>
    public Box Ink
    {
        get
        {
            var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
            foreach (ref readonly var letter in Letters)
            {
                var area = letter.Glyph is { } glyph ? new Box(letter.Place + glyph.Area.Min * letter.Look.Size, glyph.Area.Size * letter.Look.Size) : letter.SpritePlace;
                if (area.Size == Vector2.Zero) continue;
                (low, high) = (Vector2.Min(low, area.Min), Vector2.Max(high, area.Max));
            }

            return low.X > high.X ? default : Box.Between(low, high);
        }
    }

    public void Fit(in TextShape wanted)
    {
        if (wanted == shape) return;
        shape = wanted;
        Version = Interlocked.Increment(ref lastVersion);
        letters.Clear();
        open.Clear();
        (Size, HasCutWord) = (Vector2.Zero, false);
        isEastAsian = EastAsia.IsIn(shape.Text);
        size = shape.Size * (isEastAsian ? EastAsia.Size : 1);
        Read(new LetterLook(size));
        Place();
    }

    private void Read(LetterLook look)
    {
        var text = RightToLeft.Join(shape.Text);
        Rune before = default;
        for (var i = 0; i < text.Length;)
        {
            if (shape.IsRich && text[i] == '<' && text.IndexOf('>', i) is > 0 and var close && ReadTag(text[(i + 1)..close], ref look))
            {
                i = close + 1;
                continue;
            }

            if (Emoji.Read(text.AsSpan(i), out var taken) is { } emoji && fonts.FindSprite(emoji) is { } picture)
            {
                letters.Add(new Letter { Sprite = picture, Look = look });
                i += taken;
                before = default;
                continue;
            }

            if (Rune.DecodeFromUtf16(text.AsSpan(i), out var rune, out var length) != OperationStatus.Done) rune = Rune.ReplacementChar;
            i += length;
            if (rune.Value == '\r' || Emoji.IsSelector(rune)) continue;
            var kerning = isEastAsian || before == default || rune.Value == '\n' ? 0 : shape.Font.Kerning(before, rune) * look.Size;
            letters.Add(new Letter { Rune = rune, Glyph = Find(rune.Value == '\n' ? new Rune(' ') : rune), Look = look, Kerning = kerning });
            before = rune.Value == '\n' ? default : rune;
        }
    }

    /// <summary>One font draws the whole text, so that figures and names in it look like the rest.</summary>
    private Glyph Find(Rune rune) => isEastAsian ? shape.Font.FindForeign(rune) : shape.Font.Find(rune);

    /// <summary>False when it is no tag that texts use; it is then shown as it stands.</summary>
    private bool ReadTag(string tag, ref LetterLook look)
    {
        if (tag.StartsWith('/'))
        {
            if (!open.Any(entry => entry.Tag == tag[1..])) return tag is "/b" or "/i";
            while (open.TryPop(out var closed))
            {
                look = closed.Before;
                if (closed.Tag == tag[1..]) return true;
            }
        }

        var equals = tag.IndexOf('=');
        var name = tag.StartsWith('#') ? "color" : tag.StartsWith("sprite", StringComparison.Ordinal) ? "sprite" : equals < 0 ? tag : tag[..equals];
        var value = tag.StartsWith('#') ? tag : tag[(equals + 1)..].Trim(' ', '"');
        var before = look;
        switch (name)
        {
            case "size" when value.EndsWith('%') && float.TryParse(value.AsSpan(0, value.Length - 1), out var percent):
                look.Size = size * percent / 100;
                break;
            case "size" when float.TryParse(value, out var size):
                look.Size = size;
                break;
            case "color" when Color.TryParse(value, out var color):
                look.Color = color;
                break;
            case "s":
                look.IsStruck = true;
                break;
            case "link":
                look.Link = value;
                break;
            case "sprite":
                if (fonts.FindSprite(value) is { } sprite) letters.Add(new Letter { Sprite = sprite, Look = look });
                return true;
            case "br":
                letters.Add(new Letter { Rune = new Rune('\n'), Glyph = Find(new Rune(' ')), Look = look });
                return true;
            case "b" or "i":
                return true;
            default:
                return false;
        }

        open.Push((name, before));
        return true;
    }

    private void Place()
    {
        var letters = CollectionsMarshal.AsSpan(this.letters);
        var length = shape.IsWritten ? LineLength.Greedy : shape.Align == HorizontalAlign.Center ? LineLength.Even : LineLength.Full;
        for (var start = 0; start < letters.Length;)
        {
            var end = start;
            while (end < letters.Length && letters[end].Rune.Value != '\n') end++;
            var paragraph = letters[start..end];
            var height = end < letters.Length ? letters[end].Look.Size : size;
            foreach (var line in breaker.Break(paragraph, shape.Width, isEastAsian, length, shape.IsTight || shape.IsWritten)) EndLine(paragraph[line], height);
            HasCutWord |= breaker.HasCutWord;
            start = end + 1;
        }

        if (shape.Align == HorizontalAlign.Left) return;

        // Lines stand in their own width so far; now against the widest, or the given one.
        var share = shape.Align == HorizontalAlign.Right ? 1 : 0.5f;
        for (var i = 0; i < letters.Length;)
        {
            var end = i;
            while (end < letters.Length && letters[end].Place.Y == letters[i].Place.Y) end++;
            var shift = (Size.X - WidthOf(letters[i..end])) * share;
            for (; i < end; i++) letters[i].Place.X += shift;
        }
    }

    private void EndLine(Span<Letter> line, float size)
    {
        RightToLeft.Arrange(line);
        foreach (ref var letter in line) size = MathF.Max(size, letter.Look.Size);
        var height = size * LineHeight * shape.LineSpacing * shape.Font.LineSpacing / (isEastAsian ? EastAsia.Size : 1);
        var baseline = -Size.Y - (height + size * (isEastAsian ? EastAsia.Height : CapHeight)) / 2;
        foreach (ref var letter in line) letter.Place.Y = baseline;
        Size = new Vector2(MathF.Max(Size.X, WidthOf(line)), Size.Y + height);
    }

    /// <summary>Without the gaps at its end.</summary>
    private static float WidthOf(ReadOnlySpan<Letter> line)
    {
        while (line is [.. var before, { Rune.Value: ' ' or '\n' }]) line = before;
        var width = 0f;
        foreach (ref readonly var letter in line) width = MathF.Max(width, letter.Place.X + letter.Width);
        return width;
    }
}
