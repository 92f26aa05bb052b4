using Ostrel.Engine.Animation.Tweens;
using Ostrel.Game.Battle.Figures;

namespace Ostrel.Game.Battle.Cameras;

/// <summary>
/// Timed moves of the battle camera. Each gives back its tween, so that a cut-scene can end it, or null when it was done
/// at once. Zooms with a center keep that point where it is on the screen.
/// </summary>
public sealed class CameraController(ICamera camera)
{
    private SceneObject Owner => camera.Main.Object;

    /// <summary>Along a path.</summary>
    public Tween Move(Spline spline, float time, bool useLimits, Action? onComplete = null) =>
        Start(time, Eases.OutQuad, onComplete, way => camera.SetPosition(spline.Point(way), useLimits));

    public Tween? Move(Vector3 dst, float time, bool useLimits, Action? onComplete = null)
    {
        if (time == 0)
        {
            camera.SetPosition(dst, useLimits);
            onComplete?.Invoke();
            return null;
        }

        var from = camera.Position;
        return Start(time, Eases.OutQuad, onComplete, way => camera.SetPosition(Vector3.Lerp(from, dst, way), useLimits));
    }

    public Tween Rotate(float byAngle, float time, Action? onComplete = null)
    {
        var from = camera.Rotation;
        return Start(time, Eases.Linear, onComplete, way => camera.SetRotation(from + byAngle * way));
    }

    /// <summary>The curve is read from 0 to 1 within that time.</summary>
    public Tween ZoomWithNormalizedCurve(AnimCurve curve, bool isRelative, bool useLimits, float time, Vector3? center = null, Action? onComplete = null) =>
        ZoomAlong(curve.Curve, 1, isRelative, useLimits, time, center, onComplete);

    /// <summary>The curve takes as many seconds as it is long.</summary>
    public Tween Zoom(AnimCurve curve, bool isRelative, bool useLimits, Vector3? center = null, Action? onComplete = null) =>
        ZoomAlong(curve.Curve, curve.Curve.Length, isRelative, useLimits, curve.Curve.Length, center, onComplete);

    public Tween? Zoom(float dst, float time, bool useLimits, Vector3? center = null, Action? onComplete = null)
    {
        if (time == 0)
        {
            SetZoom(dst, useLimits, center);
            onComplete?.Invoke();
            return null;
        }

        var from = camera.OrthographicSize;
        return Start(time, Eases.OutQuad, onComplete, way => SetZoom(from + (dst - from) * way, useLimits, center));
    }

    private Tween ZoomAlong(Curve curve, float length, bool isRelative, bool useLimits, float time, Vector3? center, Action? onComplete)
    {
        var from = isRelative ? camera.Zoom : 0;
        return Start(time, Eases.OutQuad, onComplete, way => SetZoom(from + curve.At(way * length), useLimits, center));
    }

    private void SetZoom(float zoom, bool useLimits, Vector3? center)
    {
        if (center is { } point) camera.SetZoom(zoom, point, useLimits);
        else camera.SetZoom(zoom, useLimits);
    }

    private Tween Start(float time, Ease ease, Action? onComplete, Action<float> apply)
    {
        var tween = Owner.Stage.Tweens.Start(Owner, time, apply).Ease(ease);
        return onComplete is null ? tween : tween.Then(onComplete);
    }
}
