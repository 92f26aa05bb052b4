namespace Ostrel.Game.Battle.Figures.Placement;

/// <summary>Keeps a unit to a part of the lane's height: 0 is its upper edge, 1 the lower.</summary>
public sealed class PathPositionOverrider : Component
{
    public float From { get; set; }

    public float To { get; set; } = 1;

    public float Get() => From + (To - From) * Random.Shared.NextSingle();
}
