using Ostrel.Engine.Animation;
using Ostrel.Engine.Ui;

namespace Ostrel.Game.Lessons.Staging;

/// <summary>Where the narrator appears.</summary>
public enum NaratorType
{
    UP_LEFT = 0,
    UP_RIGHT = 1,
    DOWN_RIGHT = 2,
}

/// <summary>Her faces, in the order of her pictures.</summary>
public enum NaratorEmotion
{
    HAPPY = 0,
    NEUTRAL = 1,
    OOO = 2,
    GOOD = 3,
    FEAR = 4,
}

/// <summary>The window in which Tilda speaks until she is answered. A new record changes what the open window says.</summary>
[WindowName(KXUiConfig.Window.TutorialNarrator)]
public sealed class NarratorController : GameWindow<NarratorController, NarratorController.Params?, NarratorView>
{
    private Params? line;

    /// <summary>What she said has been answered.</summary>
    public bool IsHeard => line is null;

    protected override void Show()
    {
        if (Param is null) return;
        line = Param;
        View.mainPanel.Init(line.Type, line.Emotion, line.Text, tapToContinue: true, line.Look);
        var button = Get<CButton>()!;
        button.RemoveAllListeners();
        button.Clicked += OnOk;
    }

    /// <summary>Nobody waits for the answer to that any more.</summary>
    public void Forget(Params said)
    {
        if (line == said) line = null;
    }

    /// <summary>The answer may bring the next line.</summary>
    private void OnOk()
    {
        var heard = line;
        line = null;
        heard?.OkAction();
    }

    /// <param name="Text">In the player's language.</param>
    /// <param name="OkAction">Called once, when the player has read it.</param>
    /// <param name="Look">See <see cref="NarratorPanel.Init"/>.</param>
    public sealed record Params(NaratorType Type, NaratorEmotion Emotion, string Text, Action OkAction, Func<(IReadOnlyList<Box> Shown, IReadOnlyList<Box> Faces)> Look);
}

public sealed class NarratorView : Window
{
    public NarratorPanel mainPanel = null!;
}

/// <summary>
/// Tilda and her bubble. She never stands on what she speaks of: wherever that is, and however large the window, she finds a
/// place beside it. Where there is none wide enough, she hovers below her bubble.
/// </summary>
public sealed class NarratorPanel : BehaviourBase
{
    /// <summary>Units to the edges of the screen. Above stand names, health and purse.</summary>
    private static readonly Vector2 Margin = new(14, 20);
    private static readonly Vector2 UpperMargin = new(14, 84);

    private static readonly Stance Beside = new(new(712, 236), Bubble: new(120, 0), BubbleSize: new(472, 176), Tilda: new(-246, -4), Tail: new(-256, 6), TailTurn: 0);
    private static readonly Stance Below = new(new(376, 434), Bubble: new(0, 94), BubbleSize: new(376, 190), Tilda: new(-60, -118), Tail: new(-40, -110), TailTurn: 90);

    /// <summary>Hovering below is only for where she would cover something else.</summary>
    private const float PriceOfBelow = 400;

    private NaratorEmotion? shown;
    private NaratorType side;
    private Func<(IReadOnlyList<Box> Shown, IReadOnlyList<Box> Faces)> look = static () => ([], []);
    private bool isPlaced;

    public Label text = null!;
    public SceneObject lblTapToContinue = null!;

    /// <summary>Holds a picture for each face.</summary>
    public SceneObject emotions = null!;

    public RectTransform bubble = null!;
    public RectTransform tail = null!;
    public RectTransform tilda = null!;

    /// <summary>The pixels of all that she speaks of.</summary>
    public IReadOnlyList<Box> Shown => look().Shown;

    /// <param name="type">Where she likes best to stand.</param>
    /// <param name="emotion">Her face.</param>
    /// <param name="line">What she says.</param>
    /// <param name="tapToContinue">A click anywhere answers her.</param>
    /// <param name="look">The pixels of all that she speaks of, and of the faces that are better seen, too.</param>
    public void Init(NaratorType type, NaratorEmotion emotion, string line, bool tapToContinue, Func<(IReadOnlyList<Box> Shown, IReadOnlyList<Box> Faces)> look)
    {
        (side, this.look, isPlaced) = (type, look, false);
        text.Text = line;
        lblTapToContinue.ActiveSelf = tapToContinue;
        for (var i = 0; i < emotions.Children.Count; i++) emotions.Children[i].ActiveSelf = i == (int)emotion;
        Root.Instance.Sound.PlaySfx("Tilda");
        if (shown is not null) Get<Animator>()!.Play("Hop");
        shown = emotion;
    }

    /// <summary>Whoever is afraid trembles.</summary>
    protected override void OnUpdate()
    {
        if (shown == NaratorEmotion.FEAR && Get<Animator>() is { State: "Hover" } animator) animator.Play("Shake");
    }

    protected override void OnLayout()
    {
        if (Object.Parent?.Transform is not RectTransform around || Stage.Pointers.CameraOf(Object) is not { } camera) return;
        var (things, faces) = look();
        var room = new FreeRoom(Box.Between(around.Rect.Min + Margin, around.Rect.Max - UpperMargin), [.. things.Select(ToOwn)], [.. faces.Select(ToOwn)]);

        // She does not run about while what she speaks of moves a little.
        if (isPlaced && room.Covers(new Box(Rect.AnchoredPosition - Rect.Size / 2, Rect.Size)) <= 0) return;
        isPlaced = true;
        var (beside, fault) = Find(Beside);
        var (below, otherFault) = Find(Below);
        if (fault <= otherFault + PriceOfBelow) Stand(Beside, beside);
        else Stand(Below, below);

        Box ToOwn(Box pixels) => Box.Between(around.ToLocal(camera.ToWorld(pixels.Min)), around.ToLocal(camera.ToWorld(pixels.Max)));

        (Box Place, float Fault) Find(Stance stance) => room.Find(stance.Size, side switch
        {
            NaratorType.UP_LEFT => new Vector2(room.Around.Min.X, room.Around.Max.Y) + new Vector2(stance.Size.X / 2, -stance.Size.Y / 2),
            NaratorType.UP_RIGHT => room.Around.Max - stance.Size / 2,
            _ => new Vector2(room.Around.Max.X, room.Around.Min.Y) + new Vector2(-stance.Size.X / 2, stance.Size.Y / 2 + 80),
        });
    }

    private void Stand(Stance stance, Box place)
    {
        Put(Rect, place.Center, stance.Size);
        Put(bubble, stance.Bubble, stance.BubbleSize);
        Put(tail, stance.Tail, tail.Size);
        tail.LocalRotation = stance.TailTurn;
        Put(tilda, stance.Tilda, tilda.Size);

        static void Put(RectTransform part, Vector2 middle, Vector2 size)
        {
            part.AnchorMin = part.AnchorMax = part.Pivot = new Vector2(0.5f);
            (part.SizeDelta, part.AnchoredPosition) = (size, middle);
        }
    }

    /// <param name="Size">All that she and her bubble take.</param>
    /// <param name="Bubble">Its middle, measured from that of the whole, as the other places.</param>
    /// <param name="BubbleSize">Without its tail.</param>
    /// <param name="Tilda">Her middle.</param>
    /// <param name="Tail">Its middle, measured from that of the bubble.</param>
    /// <param name="TailTurn">Degrees; 0 points to the left.</param>
    private sealed record Stance(Vector2 Size, Vector2 Bubble, Vector2 BubbleSize, Vector2 Tilda, Vector2 Tail, float TailTurn);
}
