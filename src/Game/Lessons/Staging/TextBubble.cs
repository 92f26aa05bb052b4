using Ostrel.Engine.Animation.Tweens;

namespace Ostrel.Game.Lessons.Staging;

/// <summary>Explains the thing that it stands above; one that lies too far below is shown by a hand. After a while it says how to go on.</summary>
public sealed class TextBubble : BehaviourBase
{
    private const float TimeToPoint = 4;

    /// <summary>Seconds from the one to the next.</summary>
    private const float HopInterval = 0.08f;
    private const float HopTime = 0.4f;
    private const float HopSize = 1.4f;

    /// <summary>Units from the bubble to what lies below it, and how much of the tail is hidden behind the bubble.</summary>
    private const float Gap = 14;
    private const float TailHidden = 8;

    /// <summary>A longer tail would look like a needle: then it only shows where to. Long enough for a bubble above cards, of which those that can be played stand higher.</summary>
    private const float LongestTail = 150;
    private const float ShortTail = 46;
    private static readonly Vector2 Margin = new(14);

    /// <summary>So far beside the middle of the thing the tail may end, to get past others.</summary>
    private const float Reach = 32;

    private SceneObject? thing;
    private IReadOnlyList<SceneObject> others = [];
    private IReadOnlyList<Box> keptFree = [];
    private Vector2 measuredFor;
    private float largest = 1;

    public Label text = null!;
    public SceneObject TapToContinue = null!;
    public Pointer pointer = null!;
    public RectTransform bubble = null!;
    public RectTransform tail = null!;

    /// <summary>The player has had time to read it, and clicked anywhere or pressed a key for it.</summary>
    public bool WasRead { get; private set; }

    /// <summary>The thing lies too far below for the tail: a hand shows it.</summary>
    public bool IsFar { get; private set; }

    /// <summary>First the thing at which its tail ends.</summary>
    public IEnumerable<SceneObject> SpokenOf => others.Prepend(thing!);

    /// <param name="at">What it explains.</param>
    /// <param name="line">The explanation.</param>
    /// <param name="timeToRead">Seconds before a click counts.</param>
    /// <param name="besides">What is spoken of as well: the bubble stands above that, too.</param>
    /// <param name="hopping">One after the other they hop.</param>
    public void Init(SceneObject at, string line, float timeToRead, IReadOnlyList<SceneObject> besides, bool hopping)
    {
        (text.Text, thing, others, largest) = (line, at, besides, hopping ? HopSize : 1);
        After(timeToRead, () => TapToContinue.ActiveSelf = true);
        for (var i = 0; hopping && i < others.Count; i++)
        {
            var next = others[i];
            After(HopInterval * (i + 3), () => next.SpringFrom(HopSize, HopTime));
        }

        var late = Clock.Time + TimeToPoint;
        pointer.Init(() => Clock.Time > late ? PlaceBesideText() : IsFar ? Stage.Pointers.PlaceOf(at) : null);
        Stand();
    }

    /// <summary>Below the finger hangs a hand.</summary>
    private Vector2? PlaceBesideText()
    {
        var way = TapToContinue.Rect;
        return Stage.Pointers.CameraOf(TapToContinue)?.ToScreen(way.ToWorld(way.Rect.Center with { X = way.Rect.Max.X }));
    }

    protected override void OnUpdate() => WasRead |= TapToContinue.ActiveSelf && (Stage.Controls.PointerWentDown || Stage.Controls.ConfirmWasPressed);

    protected override void OnLayout() => Stand();

    /// <summary>Its tail reaches down to the thing, unless the bubble stands too high for that.</summary>
    private void Stand()
    {
        if (Object.Parent?.Transform is not RectTransform around || Stage.Pointers.CameraOf(Object) is not { } camera || !thing.Alive() || Sight.Of(thing) is not { } place) return;

        // Measured once: who stands above something that hops would hop as well.
        if (measuredFor != Stage.ScreenSize) (measuredFor, keptFree) = (Stage.ScreenSize, [.. others.Select(Sight.Of).OfType<Box>().Select(ToOwn).Select(AtItsLargest)]);
        var end = ToOwn(place).Center;
        var top = keptFree.Append(ToOwn(place)).Max(static box => box.Max.Y) + Gap;
        Rect.AnchoredPosition = end;
        var half = bubble.Size / 2;
        var middle = Vector2.Clamp(new Vector2(end.X, top + half.Y + TailHidden), around.Rect.Min + Margin + half, around.Rect.Max - Margin - half);
        bubble.AnchoredPosition = middle - end;
        var length = middle.Y - half.Y - end.Y + TailHidden;
        IsFar = length > LongestTail;
        if (IsFar) length = ShortTail;
        tail.Size = tail.Size with { X = length };
        tail.AnchoredPosition = new Vector2(FindWay(end, length) - middle.X, TailHidden - half.Y - length / 2);

        Box ToOwn(Box pixels) => Box.Between(around.ToLocal(camera.ToWorld(pixels.Min)), around.ToLocal(camera.ToWorld(pixels.Max)));

        Box AtItsLargest(Box box) => new(box.Center - box.Size * largest / 2, box.Size * largest);
    }

    /// <summary>Where the tail comes down without lying on anything else that is spoken of.</summary>
    private float FindWay(Vector2 end, float length)
    {
        for (var aside = 0; aside <= Reach; aside++)
        {
            if (IsFree(end.X - aside)) return end.X - aside;
            if (IsFree(end.X + aside)) return end.X + aside;
        }

        return end.X;

        // The higher, the wider it is.
        bool IsFree(float x) => !keptFree.Any(box => MathF.Abs(box.Center.X - x) < (box.Size.X + tail.Size.Y * Math.Clamp((box.Max.Y - end.Y) / length, 0, 1)) / 2);
    }
}
