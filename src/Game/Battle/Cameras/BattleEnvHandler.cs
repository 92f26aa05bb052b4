namespace Ostrel.Game.Battle.Cameras;

/// <summary>Lets the player drag the view along the lane, glide on after the finger has lifted, and zoom.</summary>
public sealed class BattleEnvHandler(ICamera camera, Func<bool> isOverUi)
{
    /// <summary>Frames that the numbers below are meant for.</summary>
    private const float FramesPerSecond = 60;

    private const float LargestSpeed = 2;
    private const float Slowdown = 0.8f;

    private readonly List<(float X, double Time)> samples = [];
    private int? finger;

    public bool CanZoom { get; set; }

    public bool CanSwipe
    {
        get;
        set
        {
            field = value;
            if (!value) CameraSpeed = 0;
        }
    }

    /// <summary>While a cut-scene plays, the player does not zoom.</summary>
    public CutSceneDirector? CutScenes { get; set; }

    public Vector3 CameraDir { get; set; }

    /// <summary>Units that the view glides in the next frame.</summary>
    public float CameraSpeed { get; private set; }

    private Clock Clock => camera.Main.Clock;

    public void OnTouchDown(Vector2 pos, int id)
    {
        // Who drags a card does not drag the view.
        if (finger is not null || isOverUi()) return;
        finger = id;
        samples.Clear();
        samples.Add((pos.X, Clock.Time));
    }

    public void OnTouchMove(Vector2 pos, Vector2 dir, int id)
    {
        if (id != finger || isOverUi() || !CanSwipe) return;
        samples.Add((pos.X, Clock.Time));
        camera.Shift(-camera.ScreenToWorldDir(dir with { Y = 0 }), useLimits: true);
    }

    public void OnTouchUp(Vector2 pos, int id)
    {
        if (id != finger) return;
        finger = null;
        if (!CanSwipe) return;
        (CameraDir, CameraSpeed) = (Vector3.Zero, 0);
        if (samples.Count < 2) return;
        var lastStep = samples[^1].X - samples[^2].X;
        var (from, since) = samples[Math.Max(0, samples.Count - 5)];
        var seconds = (float)(Clock.Time - since);
        if (seconds <= 0) return;
        var way = MathF.Abs(camera.ScreenToWorldDir(new Vector2(from - pos.X, 0)).X);
        CameraSpeed = MathF.Min(LargestSpeed, way / seconds / 20);
        if (MathF.Abs(lastStep) > 0.00001f) CameraDir = new Vector3(-MathF.Sign(lastStep), 0, 0);
    }

    /// <summary>The finger that drags will not be reported up.</summary>
    public void OnFingersLost() => finger = null;

    /// <summary>What lies under the pointer stays there, as far as the lane goes.</summary>
    public void OnZoom(float delta, Vector2 center)
    {
        if (isOverUi() || !CanZoom || CutScenes is { IsPlaying: true }) return;
        var place = camera.Main.ToWorld(center).X;
        camera.ZoomBy(delta * 0.01f, useLimits: true);
        camera.Shift(new Vector3(place - camera.Main.ToWorld(center).X, 0, 0), useLimits: true);
    }

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (CameraSpeed <= 0) return;
        var frames = Clock.Delta * FramesPerSecond;
        camera.Shift(CameraDir * CameraSpeed * frames, useLimits: true);
        CameraSpeed *= MathF.Pow(Slowdown, frames);
        if (CameraSpeed < 0.001f) CameraSpeed = 0;
    }
}
