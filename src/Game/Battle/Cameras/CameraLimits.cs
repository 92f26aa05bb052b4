namespace Ostrel.Game.Battle.Cameras;

/// <summary>How far the view may go beyond the ends of the lane, and how much of it may be seen at once.</summary>
public sealed class CameraLimits(ICamera camera, Transform left, float leftSpace, Transform right, float rightSpace, float zoomMax)
{
    /// <summary>The widest view is <see cref="CustomMinZoomValue"/> units wide instead of the whole lane.</summary>
    public bool UseCustomMinZoom { get; set; }

    public float CustomMinZoomValue { get; set; }

    /// <summary>The closest view.</summary>
    public float ZoomMax { get; set; } = zoomMax;

    public float LeftSpace { get; set; } = leftSpace;

    public float RightSpace { get; set; } = rightSpace;

    public float XMin => left.Position.X + camera.Size.X / 2 - LeftSpace;

    public float XMax => right.Position.X - camera.Size.X / 2 + RightSpace;

    /// <summary>The widest view.</summary>
    public float ZoomMin => (UseCustomMinZoom ? CustomMinZoomValue : MathF.Abs(right.Position.X - left.Position.X) + LeftSpace + RightSpace) / camera.Aspect / 2;

    public Vector3 ClampCameraPosition(Vector3 pos) => pos with { X = MathF.Min(MathF.Max(pos.X, XMin), XMax) };

    public float ClampCameraZoom(float zoom) => MathF.Min(ZoomMin, MathF.Max(ZoomMax, zoom));
}
