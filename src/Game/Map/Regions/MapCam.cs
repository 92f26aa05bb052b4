namespace Ostrel.Game.Map.Regions;

/// <summary>Shows the map.</summary>
public sealed class MapCam : Component
{
    private static readonly Vector2 DrawnFor = new(12.8f, 7.2f);

    public Camera Camera = null!;

    /// <summary>Things that were drawn to fill the usual screen, and fill any other as well.</summary>
    public List<SceneObject> Backdrop = [];

    /// <summary>Shows exactly this width.</summary>
    public void AllignWith(Vector2 center, Vector2 size)
    {
        Transform.Position = new Vector3(center, Transform.Position.Z);
        Camera.HalfHeight = size.X / (2 * Camera.Aspect);
        var (wider, higher) = (size.X / DrawnFor.X, 2 * Camera.HalfHeight / DrawnFor.Y);
        foreach (var thing in Backdrop) thing.Transform.LocalScale = new Vector3(new Vector2(MathF.Max(wider, higher)), 1);
    }
}
