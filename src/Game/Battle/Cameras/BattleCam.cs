using Ostrel.Game.Battle.Field.Scenery;

namespace Ostrel.Game.Battle.Cameras;

/// <summary>
/// Moves, zooms and rolls the view over the lane and takes the layers of the scenery along. Zooming keeps one line of the
/// battlefield at its height on the screen.
/// </summary>
public sealed class BattleCam : ICamera
{
    private readonly float initialZoom;
    private Vector3 position;
    private float fittedTo;

    public BattleCam(Camera main)
    {
        Main = main;
        fittedTo = main.Aspect;
        InitialPos = position = main.Transform.Position;
        initialZoom = main.HalfHeight;
        Layers = main.Stage.FindAll<ParallaxLayer>();
        foreach (var layer in Layers) layer.Collect();
    }

    /// <summary>"min" when a zoom ends at the widest view, "max" when it has reached the closest.</summary>
    public event Action<string>? ZoomLimitReached;

    public Camera Main { get; }

    public CameraLimits Limits { get; set; } = null!;

    public IReadOnlyList<ParallaxLayer> Layers { get; }

    /// <summary>The point whose height on the screen zooming keeps.</summary>
    public Transform? CameraZoomLineInWorldTransform { get; set; }

    /// <summary>Whether the layers follow moves of the camera.</summary>
    public bool ParallaxShiftEnabled { get; set; } = true;

    /// <summary>A glide that dies away by itself.</summary>
    public Speed CurrSpeed { get; set; }

    /// <summary>How far the picture is pushed off its place, as when the ground shakes; nothing else notices it.</summary>
    public Vector2 Displacement
    {
        get;
        set
        {
            field = value;
            Place();
        }
    }

    public Vector3 InitialPos { get; set; }

    public Vector3 Position => position;

    public Vector2 Size => Main.ViewSize;

    public Vector3 MinCoords => new(position.X - Size.X / 2, position.Y - Size.Y / 2, 0);

    public Vector3 MaxCoords => new(position.X + Size.X / 2, position.Y + Size.Y / 2, 0);

    public float Rotation => Main.Transform.LocalRotation;

    public float OrthographicSize => Main.HalfHeight;

    public float Aspect => Main.Aspect;

    public float Zoom => Main.HalfHeight;

    public bool IsCameraLeft => MathF.Abs(position.X - Limits.XMin) <= 0.1f;

    public bool IsCameraRight => MathF.Abs(position.X - Limits.XMax) <= 0.1f;

    public Vector3 ScreenToWorldDir(Vector2 screenVec) => new(Main.ToWorld(screenVec) - Main.ToWorld(Vector2.Zero), 0);

    public Vector3 ViewPortToWorldPoint(Vector3 viewPort) =>
        new(Main.ToWorld(new Vector2(viewPort.X, viewPort.Y) * Main.Stage.ScreenSize), viewPort.Z);

    public Vector3 ViewportCoord(Vector3 pos) => new(Main.ToScreen(new Vector2(pos.X, pos.Y)) / Main.Stage.ScreenSize, pos.Z);

    public void Shift(Vector3 dir, bool useLimits) => SetPosition(position + dir, useLimits);

    public void SetRotation(float rotZ) => Main.Transform.LocalRotation = rotZ;

    public void SetPosition(Vector3 pos, bool useLimits)
    {
        var before = position.X;
        position = useLimits ? Limits.ClampCameraPosition(pos) : pos;
        Place();
        ApplyCameraMoveOnParallaxLayers(position.X - before);
    }

    /// <summary>Back to the view for which the battlefield is drawn. Zooms from there keep the lane above the cards, whatever the shape of the window.</summary>
    public void Reset()
    {
        SetZoom(initialZoom, useLimits: false);
        SetPosition(InitialPos, useLimits: false);
    }

    public void SetZoom(float zoom, Vector3 center, bool useLimits) => ZoomBy(zoom - Zoom, center, useLimits);

    public void SetZoom(float zoom, bool useLimits) => ZoomBy(zoom - Zoom, useLimits);

    public void ZoomBy(float delta, Vector3 center, bool useLimits)
    {
        var (from, before) = (position, Zoom);
        ZoomBy(delta, useLimits);
        var way = (center - from) * ((Zoom - before) / before);
        Shift(new Vector3(-way.X, -way.Y, 0), useLimits: false);
    }

    public void ZoomBy(float delta, bool useLimits)
    {
        var before = Zoom;
        var applied = useLimits ? Limits.ClampCameraZoom(before + delta) : before + delta;
        delta = applied - before;
        if (applied == Limits.ZoomMax && MathF.Abs(delta) > 0.0001f) ZoomLimitReached?.Invoke("max");
        else if (MathF.Abs(applied - Limits.ZoomMin) < 0.01f) ZoomLimitReached?.Invoke("min");

        var line = CameraZoomLineInWorldTransform?.Position ?? position;
        var lineOnScreen = ViewportCoord(line);
        Main.HalfHeight = applied;
        SetPosition(position, useLimits);
        position.Y += line.Y - ViewPortToWorldPoint(lineOnScreen).Y;
        Place();
        foreach (var layer in Layers) layer.ZoomBy(delta);
        AlignFrontParallaxLayers();
    }

    public void ApplyCameraMoveOnParallaxLayers(float cameMoveDist)
    {
        if (!ParallaxShiftEnabled || cameMoveDist == 0) return;
        foreach (var layer in Layers) layer.Shift(cameMoveDist);
    }

    /// <summary>The nearest layer sinks by one unit towards the closest view, out of the way.</summary>
    public void AlignFrontParallaxLayers()
    {
        var front = Layers.FirstOrDefault(static layer => layer.Order == ParallaxLayer.OrderType.Fg0);
        if (front is null) return;
        var range = Limits.ZoomMin - Limits.ZoomMax;
        var wideness = range == 0 ? 0 : (Zoom - Limits.ZoomMax) / range;
        front.Transform.LocalPosition = front.Transform.LocalPosition with { Y = wideness - 1 };
    }

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (fittedTo != Aspect)
        {
            // In a window of another shape as much of the lane is seen as before.
            var wider = fittedTo / Aspect;
            fittedTo = Aspect;
            ZoomBy(Zoom * (wider - 1), useLimits: true);
        }

        foreach (var layer in Layers) layer.Follow(this);
        if (CurrSpeed.Magnitude <= 0) return;
        Shift(CurrSpeed.Magnitude * CurrSpeed.Dir, useLimits: true);
        CurrSpeed = CurrSpeed with { Magnitude = MathF.Max(0, CurrSpeed.Magnitude - Main.Clock.Delta) };
    }

    private void Place() => Main.Transform.Position = position + new Vector3(Displacement, 0);

    /// <summary>Units a frame, and where to.</summary>
    public readonly record struct Speed(float Magnitude, Vector3 Dir);
}
