namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Lets a camera see depth for a while, at the latest until this goes: what is near is larger than what is far.</summary>
public sealed class Ortho2Persp : Component
{
    private Camera? camera;

    /// <summary>From the eye to what keeps its size, in halves of the view's height.</summary>
    public float Distance { get; set; } = 2;

    /// <summary>Degrees in which an eye so far away sees twice that height.</summary>
    public static float GetFieldOfView(float halfHeight, float distance) => 2 * float.RadiansToDegrees(MathF.Atan(halfHeight / MathF.Abs(distance)));

    public void SwitchToPerspective(Camera seeing)
    {
        camera = seeing;
        camera.FieldOfView = GetFieldOfView(1, Distance);
    }

    public void SwitchToOrtho() => camera?.FieldOfView = 0;

    protected override void OnDestroyed() => SwitchToOrtho();
}
