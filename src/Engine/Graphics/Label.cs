using Ostrel.Engine.Graphics.Text;
using Ostrel.Engine.Ui;

namespace Ostrel.Engine.Graphics;

/// <summary>
/// A text in its rectangle; on an object of the world it stands round the object's place, 100 pixels to a unit. Rich text
/// knows &lt;size=150%&gt;, &lt;color=#RRGGBB&gt;, &lt;s&gt;, &lt;sprite name="…"&gt; and &lt;link=…&gt;; tags left open
/// hold to the end.
/// </summary>
public sealed class Label : Renderer, IPointerTarget, IContentSize
{
    private readonly TextPicture picture = new();
    private TextLayout? layout;
    private TextLayout? natural;

    /// <summary>What was laid out last, for which room, and how far it might shrink.</summary>
    private (TextShape Text, Vector2 Space, float SmallestSize) fitted;

    public string Text { get; set; } = "";

    /// <summary>In pixels of the 1280×720 picture.</summary>
    public float Size { get; set; } = 24;

    public TextStyle Style { get; set; } = TextStyle.Label;

    /// <summary>The name of a font of the engine; empty takes the style's own.</summary>
    public string Font { get; set; } = "";

    public HorizontalAlign Align { get; set; }

    public VerticalAlign VerticalAlign { get; set; }

    /// <summary>Breaks lines at the rectangle's width.</summary>
    public bool Wrap { get; set; }

    /// <summary>Somebody is writing it: its lines change only where he does.</summary>
    public bool IsWritten { get; set; }

    /// <summary>Shrinks a text that is too large for the rectangle, or would cut a word in two, down to this size; 0 never does.</summary>
    public float SmallestSize { get; set; }

    public float LineSpacing { get; set; } = 1;

    public bool RichText { get; set; } = true;

    public bool TakesPointers { get; set; }

    /// <summary>The size of the text as it is laid out now.</summary>
    public Vector2 TextSize => Layout().Size;

    /// <summary>A word had no room in a line, not even in the smallest size.</summary>
    public bool HasCutWord => Wrap && Layout().HasCutWord;

    /// <summary>What it would take in one line.</summary>
    public float PreferredWidth => Measure(Text, 0).X;

    /// <summary>What it takes at its present width.</summary>
    public float PreferredHeight => Measure(Text, Wrap ? Space.Size.X : 0).Y;

    /// <summary>What the text itself takes of its place, in its own units.</summary>
    public Box TextArea => Place(Layout().Size);

    public override Box Area
    {
        get
        {
            var text = TextArea;
            return Transform is not RectTransform ? text
                : Box.Between(Vector2.Min(text.Min, Space.Min), Vector2.Max(text.Max, Space.Max));
        }
    }

    protected internal override bool IsSortedByCanvas => true;

    private float PixelsPerUnit => Transform is RectTransform ? 1 : Sprite.PixelsPerUnit;

    private Box Space => Transform is RectTransform rect ? rect.Rect : default;

    /// <summary>The size another text would have here. Width 0 does not wrap.</summary>
    public Vector2 Measure(string text, float width = 0)
    {
        var other = new TextLayout(Stage.Painter.Fonts);
        other.Fit(ShapeOf(text, Size, width));
        return other.Size;
    }

    /// <summary>The room for the text in its own size, wrapped only when it must be.</summary>
    public Vector2 ContentSize(float width)
    {
        if (!Wrap && SmallestSize <= 0) return Layout().Size;
        natural ??= new TextLayout(Stage.Painter.Fonts);
        natural.Fit(ShapeOf(Text, Size, Wrap && float.IsFinite(width) ? width : 0));
        return natural.Size;
    }

    /// <summary>A text that may shrink leaves room to its neighbours.</summary>
    bool IContentSize.GivesWay => SmallestSize > 0 && !Wrap;

    /// <summary>The link at a point of the world, or null.</summary>
    public string? LinkAt(Vector2 worldPoint)
    {
        var text = Layout();
        var corner = Place(text.Size);
        var point = (Transform.ToLocal(worldPoint) - new Vector2(corner.Min.X, corner.Max.Y)) * PixelsPerUnit;
        foreach (var letter in text.Letters)
        {
            var low = letter.Place - new Vector2(0, letter.Look.Size * 0.3f);
            if (letter.Look.Link is { } link && new Box(low, new Vector2(letter.Width, letter.Look.Size * 1.2f)).Contains(point)) return link;
        }

        return null;
    }

    public bool Catches(Vector2 worldPoint) => TakesPointers && Space.Contains(Transform.ToLocal(worldPoint));

    protected internal override void Draw(Batcher batch)
    {
        if (Text.Length == 0) return;
        var text = Layout();
        var corner = Place(text.Size);
        var toPixels = Matrix3x2.CreateScale(1 / PixelsPerUnit)
            * Matrix3x2.CreateTranslation(corner.Min.X, corner.Max.Y)
            * Transform.World * batch.View;
        batch.DrawText(text, picture, toPixels, Style, Color, Stage.Painter.Fonts);
    }

    private TextLayout Layout()
    {
        layout ??= new TextLayout(Stage.Painter.Fonts);
        var width = Wrap ? Space.Size.X * PixelsPerUnit : 0;
        var (whole, space) = (ShapeOf(Text, Size, width), Space.Size);
        if (fitted == (whole, space, SmallestSize)) return layout;
        fitted = (whole, space, SmallestSize);
        layout.Fit(whole);
        if (Wrap && layout.Size.Y > space.Y + 0.5f) layout.Fit(whole with { IsTight = true });
        if (SmallestSize <= 0) return layout;
        for (var size = Size; size > SmallestSize && (layout.Size.X > space.X + 0.5f || (Wrap && (layout.HasCutWord || layout.Size.Y > space.Y + 0.5f)));)
        {
            size = MathF.Max(SmallestSize, Wrap ? size - 1 : MathF.Min(size - 0.5f, size * space.X / layout.Size.X));
            layout.Fit(whole with { Size = size, IsTight = true });
        }

        return layout;
    }

    private TextShape ShapeOf(string text, float size, float width)
    {
        var fonts = Stage.Painter.Fonts;
        var font = fonts.Load(Font.Length == 0 ? Style.Font : Font);
        return new TextShape(text, font, size, width, LineSpacing, Align, IsWritten, RichText, fonts.Version);
    }

    /// <summary>Where a text of that size lies in the object's space.</summary>
    private Box Place(Vector2 size)
    {
        size /= PixelsPerUnit;
        var space = Space;
        var free = space.Size - size;
        var x = Align switch { HorizontalAlign.Left => 0, HorizontalAlign.Right => free.X, _ => free.X / 2 };
        var y = VerticalAlign switch { VerticalAlign.Bottom => 0, VerticalAlign.Top => free.Y, _ => free.Y / 2 };
        return new Box(space.Min + new Vector2(x, y), size);
    }
}
