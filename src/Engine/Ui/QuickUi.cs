using Ostrel.Engine.Graphics;
using Ostrel.Engine.Graphics.Text;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Engine.Ui;

/// <summary>
/// The user interface of tools: written anew in every frame and drawn over everything else. Places are pixels of the
/// screen from its upper left corner. It is seen wherever a camera shows the layer "UI".
/// </summary>
public abstract class QuickUi : Renderer, IPointerTarget
{
    private const float Margin = 8;
    private const float BarWidth = 24;

    private static readonly Color Ground = new(0.08f, 0.06f, 0.14f, 0.88f);
    private static readonly Color Raised = new(0.26f, 0.22f, 0.42f, 0.95f);
    private static readonly Color Pointed = new(0.4f, 0.34f, 0.62f, 0.95f);

    private readonly List<Piece> pieces = [];
    private Dictionary<TextShape, (TextLayout Layout, TextPicture Picture)> texts = [];
    private Dictionary<TextShape, (TextLayout Layout, TextPicture Picture)> textsBefore = [];
    private Box? list;
    private Vector2 pressed;
    private string focus = "";

    public override Box Area => new(new Vector2(-1e5f), new Vector2(2e5f));

    protected Vector2 ScreenSize => Stage.ScreenSize;

    protected internal override bool IsSortedByCanvas => false;

    private Vector2 Pointer => Stage.Controls.Pointer with { Y = ScreenSize.Y - Stage.Controls.Pointer.Y };

    /// <summary>What lies under it is not touched.</summary>
    public virtual bool Catches(Vector2 worldPoint) => pieces.Exists(piece => piece.Text is null && piece.Place.Contains(Pointer));

    /// <summary>A tool on an object of its own, which lives as long as the program.</summary>
    public static T Create<T>(Stage stage) where T : QuickUi, new()
    {
        var tool = new SceneObject(stage, typeof(T).Name) { Layer = ObjectLayers.UI, KeepAcrossScenes = true };
        tool.Add(new Canvas { OverrideSorting = true, SortingLayer = DrawLayer.UI_fg, SortingOrder = short.MaxValue, PointerPriority = int.MaxValue });
        return tool.Add<T>();
    }

    protected abstract void OnGui();

    protected override void OnCreated() => (SortingLayer, SortingOrder) = (DrawLayer.UI_fg, short.MaxValue);

    protected sealed override void OnUpdate()
    {
        pieces.Clear();
        (texts, textsBefore) = (textsBefore, texts);
        texts.Clear();
        list = null;
        if (Stage.Controls.PointerWentDown) pressed = Pointer;
        OnGui();
    }

    public void Fill(Box place, Color color) => Add(new Piece(place, color));

    /// <summary>How high a text is at that width.</summary>
    public float MeasureHeight(string text, float width, float size = 20) => Lay(text, size, width).Layout.Size.Y;

    /// <summary>A text from the left; wrapped when there is room for several lines.</summary>
    public void Label(Box place, string text, float size = 20, bool wrap = false, bool centred = false)
    {
        var (layout, picture) = Lay(text, size, wrap ? place.Size.X : 0);
        var free = place.Size - layout.Size;
        var corner = place.Min + new Vector2(centred ? free.X / 2 : 0, wrap ? 0 : free.Y / 2);
        Add(new Piece(place, Color.White, layout, picture, corner));
    }

    /// <summary>True in the frame in which it is clicked: pressed and let go.</summary>
    public bool Button(Box place, string caption, float size = 20)
    {
        var isPointed = IsPointed(place);
        Fill(place, isPointed ? Pointed : Raised);
        Label(place, caption, size, centred: true);
        return isPointed && place.Contains(pressed) && Stage.Controls.PointerWentUp;
    }

    /// <summary>One line to write in; returns what stands there now.</summary>
    /// <param name="place">On the screen.</param>
    /// <param name="name">Tells it from other fields, and stands in it while it is empty.</param>
    /// <param name="text">What stood there before.</param>
    /// <param name="limit">The most letters.</param>
    public string Field(Box place, string name, string text, int limit)
    {
        var controls = Stage.Controls;
        if (controls.PointerWentDown) focus = IsPointed(place) ? name : focus == name ? "" : focus;
        var hasFocus = focus == name;
        if (hasFocus)
        {
            text += controls.Typed;
            if (text.Length > limit) text = text[..limit];
            if (controls.WasPressed(KeyboardKey.Backspace) && text.Length > 0) text = text[..^1];
        }

        Fill(place, hasFocus ? Pointed : Raised);
        Label(Inside(place), hasFocus ? text + "|" : text.Length > 0 ? text : name);
        return text;
    }

    /// <summary>A ground with a title; returns the room below it.</summary>
    public Box Window(Box place, string title)
    {
        const float TitleHeight = 32;
        Fill(place, Ground);
        Fill(new Box(place.Min, place.Size with { Y = TitleHeight }), Raised);
        Label(Inside(new Box(place.Min, place.Size with { Y = TitleHeight })), title);
        return Inside(Box.Between(place.Min + new Vector2(0, TitleHeight), place.Max));
    }

    /// <summary>What follows until <see cref="EndList"/> is seen only in this place, and moves with the wheel or the bar at its right.</summary>
    /// <param name="place">On the screen.</param>
    /// <param name="height">Of all that is in it.</param>
    /// <param name="scroll">How much of it lies above.</param>
    /// <returns>Where its content begins.</returns>
    public Vector2 BeginList(Box place, float height, ref float scroll)
    {
        var most = MathF.Max(0, height - place.Size.Y);
        if (IsPointed(place)) scroll -= Stage.Controls.Wheel * 60;
        var bar = new Box(new Vector2(place.Max.X - BarWidth, place.Min.Y), new Vector2(BarWidth, place.Size.Y));
        if (IsPointed(bar) && Stage.Controls.IsPointerDown) scroll = (Pointer.Y - bar.Min.Y) / bar.Size.Y * height - place.Size.Y / 2;
        scroll = Math.Clamp(scroll, 0, most);
        Fill(bar, Ground);
        if (most > 0) Fill(new Box(bar.Min + new Vector2(4, scroll / height * bar.Size.Y), new Vector2(BarWidth - 8, place.Size.Y / height * bar.Size.Y)), Raised);
        list = place with { Size = place.Size - new Vector2(BarWidth, 0) };
        return place.Min - new Vector2(0, scroll);
    }

    public void EndList() => list = null;

    protected internal override void Draw(Batcher batch)
    {
        var height = batch.TargetSize.Y;
        foreach (var piece in pieces)
        {
            batch.Cut = piece.Clip is { } clip ? Flip(clip, height) : null;
            if (piece.Text is null) batch.DrawArea(Flip(piece.Place, height), Matrix3x2.Identity, piece.Color);
            else batch.DrawText(piece.Text, piece.Picture!, Matrix3x2.CreateTranslation(piece.Corner.X, height - piece.Corner.Y), TextStyle.Label, piece.Color, Stage.Painter.Fonts);
        }

        batch.Cut = null;
    }

    private static Box Flip(Box place, float height) => place with { Min = place.Min with { Y = height - place.Max.Y } };

    private static Box Inside(Box place) => new(place.Min + new Vector2(Margin, 0), place.Size - new Vector2(2 * Margin, 0));

    private bool IsPointed(Box place) => place.Contains(Pointer) && (list is not { } seen || seen.Contains(Pointer));

    private void Add(Piece piece)
    {
        if (list is null || list.Value.Overlaps(piece.Place)) pieces.Add(piece with { Clip = list });
    }

    /// <summary>A text that stood there in the last frame is not laid out again.</summary>
    private (TextLayout Layout, TextPicture Picture) Lay(string text, float size, float width)
    {
        var fonts = Stage.Painter.Fonts;
        var shape = new TextShape(text, fonts.Load(TextStyle.Label.Font), size, width, 1, HorizontalAlign.Left, IsWritten: false, IsRich: false, fonts.Version);
        if (texts.TryGetValue(shape, out var laid)) return laid;
        if (!textsBefore.TryGetValue(shape, out laid))
        {
            laid = (new TextLayout(fonts), new TextPicture());
            laid.Layout.Fit(shape);
        }

        return texts[shape] = laid;
    }

    private readonly record struct Piece(Box Place, Color Color, TextLayout? Text = null, TextPicture? Picture = null, Vector2 Corner = default, Box? Clip = null);
}
