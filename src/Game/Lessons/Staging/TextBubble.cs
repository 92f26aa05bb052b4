using Ostrel.Engine.Animation.Tweens;

namespace Ostrel.Game.Lessons.Staging;

/// <summary>Explains the thing that it stands above. After a while it says how to go on.</summary>
public sealed class TextBubble : BehaviourBase
{
    private const float TimeToPoint = 4;

    /// <summary>Seconds from the one to the next.</summary>
    private const float HopInterval = 0.08f;
    private const float HopTime = 0.4f;
    private const float HopSize = 1.6f;

    /// <summary>Units from the bubble to what lies below it, and how much of the tail is hidden behind the bubble.</summary>
    private const float Gap = 14;
    private const float TailHidden = 8;
    private static readonly Vector2 Margin = new(14);

    private IReadOnlyList<SceneObject> spokenOf = [];

    public Label text = null!;
    public SceneObject TapToContinue = null!;
    public Pointer pointer = null!;
    public RectTransform bubble = null!;
    public RectTransform tail = null!;

    /// <summary>The player has had time to read it, and clicked anywhere.</summary>
    public bool WasRead { get; private set; }

    /// <param name="at">What it explains.</param>
    /// <param name="line">The explanation.</param>
    /// <param name="timeToRead">Seconds before a click counts.</param>
    /// <param name="others">What hops meanwhile. The bubble stands above that, too.</param>
    public void Init(SceneObject at, string line, float timeToRead, IReadOnlyList<SceneObject> others)
    {
        (text.Text, spokenOf) = (line, [at, .. others]);
        After(timeToRead, () => TapToContinue.ActiveSelf = true);
        for (var i = 0; i < others.Count; i++)
        {
            var hopping = others[i];
            After(HopInterval * (i + 3), () => hopping.SpringFrom(HopSize, HopTime));
        }

        var late = Clock.Time + TimeToPoint;
        pointer.Init(() => Clock.Time > late ? PlaceBesideText() : null);
        Stand();
    }

    /// <summary>Below the finger hangs a hand.</summary>
    private Vector2? PlaceBesideText()
    {
        var way = TapToContinue.Rect;
        return Stage.Pointers.CameraOf(TapToContinue)?.ToScreen(way.ToWorld(way.Rect.Center with { X = way.Rect.Max.X }));
    }

    protected override void OnUpdate() => WasRead |= TapToContinue.ActiveSelf && Stage.Controls.PointerWentDown;

    protected override void OnLayout() => Stand();

    /// <summary>Its tail reaches down to the thing, however high the bubble stands.</summary>
    private void Stand()
    {
        if (Object.Parent?.Transform is not RectTransform around || Stage.Pointers.CameraOf(Object) is not { } camera || spokenOf is not [var thing, ..] || Sight.Of(thing) is not { } place) return;
        var end = around.ToLocal(camera.ToWorld(place.Center));
        var top = spokenOf.Select(Sight.Of).OfType<Box>().Max(box => around.ToLocal(camera.ToWorld(box.Max)).Y) + Gap;
        Rect.AnchoredPosition = end;
        var half = bubble.Size / 2;
        var middle = Vector2.Clamp(new Vector2(end.X, top + half.Y + TailHidden), around.Rect.Min + Margin + half, around.Rect.Max - Margin - half);
        bubble.AnchoredPosition = middle - end;
        var length = middle.Y - half.Y - end.Y + TailHidden;
        tail.Size = tail.Size with { X = length };
        tail.AnchoredPosition = new Vector2(end.X - middle.X, TailHidden - half.Y - length / 2);
    }
}
