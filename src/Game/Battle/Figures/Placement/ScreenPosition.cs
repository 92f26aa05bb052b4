namespace Ostrel.Game.Battle.Figures.Placement;

/// <summary>Keeps something of the world at one place of the screen, and as large there, however the camera moves and zooms.</summary>
public sealed class ScreenPosition : Component
{
    /// <summary>The camera's half height at which it has its own size.</summary>
    private const float NormalZoom = 3.6f;

    private Camera? camera;

    /// <summary>From the middle, as a share of the screen's height.</summary>
    public float X { get; set; }

    public float Y { get; set; }

    protected override void OnEnabled()
    {
        camera = Stage.FindWithTag("MainCamera")?.Get<Camera>() ?? Stage.Find<Camera>();
        OnLateUpdate();
    }

    protected override void OnLateUpdate()
    {
        if (!camera.Alive()) return;
        Transform.Position = new Vector3(camera.Transform.ToWorld(new Vector2(X, Y) * camera.HalfHeight * 2), Transform.Position.Z);
        Transform.LocalScale = new Vector3(new Vector2(camera.HalfHeight / NormalZoom), 1);
    }
}
