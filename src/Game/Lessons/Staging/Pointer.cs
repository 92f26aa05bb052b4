using Ostrel.Engine.Animation;
using Ostrel.Engine.Animation.Tweens;

namespace Ostrel.Game.Lessons.Staging;

/// <summary>The hand that shows what to do, wherever that goes.</summary>
public sealed class Pointer : BehaviourBase
{
    /// <summary>The hand below the finger tip, in units of the user interface.</summary>
    private static readonly Box Hand = Box.Between(new Vector2(-30, -120), new Vector2(104, 30));

    /// <summary>How far to either side it swipes.</summary>
    private static readonly Vector2 SwipeReach = new(190, 0);

    /// <summary>The seconds of a whole drag, and those in it in which the hand is on its way.</summary>
    private const float DragTime = 2;
    private const float DragFrom = 0.4f;
    private const float DragTo = 1.6f;

    private Func<Vector2?> find = static () => null;
    private Func<Vector2?> findGoal = static () => null;
    private float age;

    /// <summary>Where the finger tip belongs, in pixels of the screen.</summary>
    public Vector2? Place => find();

    /// <summary>Where to a drag goes.</summary>
    public Vector2? Goal => findGoal();

    /// <summary>"Tap", "Swipe", "Zoom" or "UnitDrag".</summary>
    public string Movement { get; private set; } = "";

    /// <summary>The pixels over which the hand moves; null while it is not seen.</summary>
    public Box? Room
    {
        get
        {
            if (Place is not { } tip) return null;
            var unit = Stage.ScreenSize.Y / (Stage.Pointers.CameraOf(Object)?.ViewSize.Y ?? Stage.ScreenSize.Y);
            var (from, to) = Movement == "Swipe" ? (tip - SwipeReach * unit, tip + SwipeReach * unit) : (tip, Goal ?? tip);
            var side = SideOfHand(tip) * unit;
            var (one, other) = (Hand.Min * side, Hand.Max * side);
            return Box.Between(Vector2.Min(from, to) + Vector2.Min(one, other), Vector2.Max(from, to) + Vector2.Max(one, other));
        }
    }

    /// <param name="place">See <see cref="Place"/>; nowhere hides the hand.</param>
    /// <param name="movement">See <see cref="Movement"/>.</param>
    /// <param name="goal">See <see cref="Goal"/>.</param>
    public void Init(Func<Vector2?> place, string movement = "Tap", Func<Vector2?>? goal = null)
    {
        (find, Movement, findGoal) = (place, movement, goal ?? findGoal);
        Get<Animator>()!.Play(movement);
        Follow();
    }

    protected override void OnUpdate() => age = (age + Clock.UnscaledDelta) % DragTime;

    protected override void OnLayout() => Follow();

    private void Follow()
    {
        var place = Place;
        var camera = Stage.Pointers.CameraOf(Object);
        if (place is not { } pixel || camera is null)
        {
            Transform.LocalScale = Vector3.Zero;
            return;
        }

        // The whole way, again and again.
        if (Goal is { } goal) pixel = Vector2.Lerp(pixel, goal, Eases.InOutCubic(Math.Clamp((age - DragFrom) / (DragTo - DragFrom), 0, 1)));

        Transform.Position = new Vector3(camera.ToWorld(pixel), 0);
        Transform.LocalScale = new Vector3(SideOfHand(place.Value), 1);
    }

    /// <summary>There is more hand below the finger and to its right. It stays on the screen, and off what is written at its lower edge.</summary>
    private Vector2 SideOfHand(Vector2 tip) => new(tip.X > Stage.ScreenSize.X * 0.88f ? -1 : 1, tip.Y < Stage.ScreenSize.Y * 0.25f ? -1 : 1);
}
