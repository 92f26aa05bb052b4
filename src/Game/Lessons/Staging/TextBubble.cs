namespace Ostrel.Game.Lessons.Staging;

/// <summary>Explains the thing that it stands at. After a while it says how to go on.</summary>
public sealed class TextBubble : BehaviourBase
{
    private const float TimeToRead = 1;
    private const float TimeToPoint = 4;

    public Label text = null!;
    public SceneObject TapToContinue = null!;
    public Pointer pointer = null!;

    /// <summary>The player has had time to read it, and clicked anywhere.</summary>
    public bool WasRead { get; private set; }

    public void Init(SceneObject at, string line)
    {
        text.Text = line;
        Transform.Position = at.Transform is RectTransform rect ? new(rect.ToWorld(rect.Rect.Center), 0) : at.Transform.Position;
        After(TimeToRead, () => TapToContinue.ActiveSelf = true);
        var late = Clock.Time + TimeToPoint;
        pointer.Init(() => Clock.Time > late ? PlaceBesideText() : null);
    }

    /// <summary>Below the finger hangs a hand.</summary>
    private Vector2? PlaceBesideText()
    {
        var way = TapToContinue.Rect;
        return Stage.Pointers.CameraOf(TapToContinue)?.ToScreen(way.ToWorld(way.Rect.Center with { X = way.Rect.Max.X }));
    }

    protected override void OnUpdate() => WasRead |= TapToContinue.ActiveSelf && Stage.Controls.PointerWentDown;
}
