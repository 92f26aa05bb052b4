/*
 * Two components that set their object's rotation at each update, one adding to it, one aiming it.
 */
namespace Ostrel.Game.Battle.Figures.Placement;

/// <summary>Turns for ever.</summary>
public sealed class Rotate : Component
{
    /// <summary>Degrees a second, counter-clockwise.</summary>
    public float Speed { get; set; }

    protected override void OnUpdate() => Transform.LocalRotation += Speed * Clock.Delta;
}

/// <summary>Looks at something.</summary>
public sealed class RotateToward : Component
{
    public SceneObject? Toward { get; set; }

    protected override void OnUpdate()
    {
        if (!Toward.Alive()) return;
        var way = Toward.Transform.World.Translation - Transform.World.Translation;
        // A target straight to the right gives 0 degrees, one straight above 90, so an unturned
        // picture must point right.
        Transform.Rotation = float.RadiansToDegrees(MathF.Atan2(way.Y, way.X));
    }
}
