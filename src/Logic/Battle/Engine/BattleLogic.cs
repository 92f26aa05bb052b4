using Ostrel.Logic.Battle.Engine.Ecs;
using Ostrel.Logic.Battle.Engine.Events;

namespace Ostrel.Logic.Battle.Engine;

/// <summary>The root of one running battle.</summary>
public sealed class BattleLogic(EntityManager manager, ComponentLookup lookup)
{
    public EntityManager Manager { get; } = manager;

    public ComponentLookup Lookup { get; } = lookup;

    public EventReporter Events { get; } = new(lookup);

    /// <summary>The character on the left, of the side Player.</summary>
    public int PlayerId { get; set; } = -1;

    /// <summary>The character on the right, of the side Enemy.</summary>
    public int EnemyId { get; set; } = -1;

    public BattleRandom Rng { get; set; } = new(0);

    /// <summary>The local player fights from the right, so everything is shown mirrored.</summary>
    public bool FlippedSides { get; set; }

    /// <summary>A lane position as the local player sees it.</summary>
    public float ToVisual(float position) => FlippedSides ? -position : position;
}
