namespace Ostrel.Game.Battle.Figures.Placement;

/// <summary>Lets copies of one thing differ: each stands, turns and grows a little otherwise.</summary>
public sealed class RandomTransform : Component
{
    /// <summary>The box round its place in which it may stand.</summary>
    public Vector2 Shift { get; set; }

    /// <summary>Degrees; null keeps its own.</summary>
    public Between? Angle { get; set; }

    public Between? Scale { get; set; }

    protected override void OnCreated()
    {
        Transform.LocalPosition += new Vector3(Shift.X * (Random.Shared.NextSingle() - 0.5f), Shift.Y * (Random.Shared.NextSingle() - 0.5f), 0);
        if (Angle is { } angle) Transform.LocalRotation = angle.Choose();
        if (Scale?.Choose() is { } size) Transform.LocalScale = new Vector3(size, size, Transform.LocalScale.Z);
    }
}
