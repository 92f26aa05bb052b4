using System.Numerics;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;

namespace Ostrel.Game.Map.Regions;

/// <summary>Shows the map.</summary>
public sealed class MapCam : Component
{
    public Camera Camera = null!;

    /// <summary>Shows exactly this width.</summary>
    public void AllignWith(Vector2 center, Vector2 size)
    {
        Transform.Position = new Vector3(center, Transform.Position.Z);
        Camera.HalfHeight = size.X / (2 * Camera.Aspect);
    }
}
