using Ostrel.Logic.Battle.Engine.Ecs;

namespace Ostrel.Logic.Battle.Engine;

/// <summary>The root of one running battle.</summary>
public sealed class BattleLogic(EntityManager manager, ComponentLookup lookup)
{
    public EntityManager Manager { get; } = manager;

    public ComponentLookup Lookup { get; } = lookup;

    /// <summary>The character on the left, of the side Player.</summary>
    public int PlayerId { get; set; } = -1;

    /// <summary>The character on the right, of the side Enemy.</summary>
    public int EnemyId { get; set; } = -1;

    public BattleRandom Rng { get; set; } = new(0);

    /// <summary>The local player fights from the right, so everything is shown mirrored.</summary>
    public bool FlippedSides { get; set; }

    public float LogicToVisualScale { get; set; } = 1;
}
