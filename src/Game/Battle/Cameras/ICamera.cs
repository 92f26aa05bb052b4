namespace Ostrel.Game.Battle.Cameras;

/// <summary>
/// The view of the battlefield. Zoom is half the height of what is seen, in units: larger shows more. Viewport points go
/// from 0 to 1 of the screen, y up.
/// </summary>
public interface ICamera
{
    Vector3 Position { get; }

    /// <summary>Width and height of what is seen.</summary>
    Vector2 Size { get; }

    /// <summary>The lower left corner of what is seen.</summary>
    Vector3 MinCoords { get; }

    Vector3 MaxCoords { get; }

    /// <summary>Where the camera stood when the battlefield was set up.</summary>
    Vector3 InitialPos { get; set; }

    Camera Main { get; }

    CameraLimits Limits { get; set; }

    /// <summary>Roll in degrees.</summary>
    float Rotation { get; }

    float OrthographicSize { get; }

    float Aspect { get; }

    float Zoom { get; }

    /// <summary>A way on the screen, in pixels, as a way in the world.</summary>
    Vector3 ScreenToWorldDir(Vector2 screenVec);

    Vector3 ViewPortToWorldPoint(Vector3 viewPort);

    Vector3 ViewportCoord(Vector3 pos);

    void Shift(Vector3 dir, bool useLimits);

    void SetRotation(float rotZ);

    void SetPosition(Vector3 pos, bool useLimits);

    /// <summary>The center stays where it is on the screen.</summary>
    void SetZoom(float zoom, Vector3 center, bool useLimits);

    void SetZoom(float zoom, bool useLimits);

    void ZoomBy(float delta, Vector3 center, bool useLimits);

    void ZoomBy(float delta, bool useLimits);
}
