namespace Ostrel.Game.Battle.Figures.Addons;

/// <summary>One more thing that is shown of a figure.</summary>
public abstract class Addon : Component
{
    public Visual Visual { get; protected set; } = null!;
}
