/*
 * Starts tweens that write to an owner's transform, or to a callback, through the runner of its
 * stage. The starting value is read once, at the call, so a delay does not renew it. Two tweens on
 * the same property both write each frame, and the one started later wins.
 */
namespace Ostrel.Engine.Animation.Tweens;

public static class TweenExtensions
{
    /// <summary>
    /// The way may pass 1 with an overshooting ease: from 10 to 20, a way of 1.05 gives 20.5.
    /// </summary>
    public static Tween Tween(this SceneObject owner, float from, float to, float seconds, Action<float> apply) =>
        owner.Stage.Tweens.Start(owner, seconds, way => apply(from + (to - from) * way));

    public static Tween MoveTo(this SceneObject owner, Vector3 position, float seconds)
    {
        var from = owner.Transform.Position;
        // Sets the place outright instead of adding to it, so other movement of the owner is
        // overwritten.
        return owner.Stage.Tweens.Start(owner, seconds, way => owner.Transform.Position = from + (position - from) * way);
    }

    public static Tween MoveLocalTo(this SceneObject owner, Vector3 position, float seconds)
    {
        var from = owner.Transform.LocalPosition;
        return owner.Stage.Tweens.Start(owner, seconds, way => owner.Transform.LocalPosition = from + (position - from) * way);
    }

    public static Tween ScaleTo(this SceneObject owner, Vector3 scale, float seconds)
    {
        var from = owner.Transform.LocalScale;
        return owner.Stage.Tweens.Start(owner, seconds, way => owner.Transform.LocalScale = from + (scale - from) * way);
    }

    /// <summary>Springs from that size to its full one.</summary>
    public static Tween SpringFrom(this SceneObject owner, float size, float seconds) =>
        owner.Tween(size, 1, seconds, now => owner.Transform.LocalScale = new Vector3(now, now, 1)).Ease(Eases.OutBack);

    /// <summary>Turns to an angle in degrees, the way the numbers go.</summary>
    public static Tween TurnTo(this SceneObject owner, float degrees, float seconds) =>
        owner.Tween(owner.Transform.LocalRotation, degrees, seconds, angle => owner.Transform.LocalRotation = angle);
}
