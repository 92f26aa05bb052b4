using Ostrel.Engine.Animation;

namespace Ostrel.Game.Lessons.Staging;

/// <summary>The hand that shows what to do, wherever that goes.</summary>
public sealed class Pointer : BehaviourBase
{
    private Func<Vector2?> find = static () => null;

    /// <summary>Where the finger tip belongs, in pixels of the screen.</summary>
    public Vector2? Place => find();

    /// <summary>"Tap", "Swipe" or "Zoom".</summary>
    public string Movement { get; private set; } = "";

    /// <param name="place">See <see cref="Place"/>; nowhere hides the hand.</param>
    /// <param name="movement">See <see cref="Movement"/>.</param>
    public void Init(Func<Vector2?> place, string movement = "Tap")
    {
        (find, Movement) = (place, movement);
        Get<Animator>()!.Play(movement);
        Follow();
    }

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

        // There is more hand below the finger and to its right, and all of it stays on the screen.
        Transform.Position = new Vector3(camera.ToWorld(pixel), 0);
        Transform.LocalScale = new Vector3(pixel.X > Stage.ScreenSize.X * 0.88f ? -1 : 1, pixel.Y < Stage.ScreenSize.Y * 0.1f ? -1 : 1, 1);
    }
}
