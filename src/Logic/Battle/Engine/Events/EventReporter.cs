/*
 * Turns perk button changes reported by entity id into events that carry the entity's visual, with
 * handlers running inside the reporting call.
 */
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Logic.Battle.Engine.Events;

/// <summary>The battle's event hub.</summary>
public sealed class EventReporter(ComponentLookup lookup)
{
    public event Action<IVisualUnit, string>? OnPerkButtonAdded;

    public event Action<IVisualUnit>? OnPerkButtonRemoved;

    public void PerkButtonAdded(int entity, string perkId)
    {
        // An entity without a visual raises nothing, so listeners never have to handle a missing
        // one.
        if (lookup.Visual.Has(entity))
            OnPerkButtonAdded?.Invoke(lookup.Visual[entity], perkId);
    }

    public void PerkButtonRemoved(int entity)
    {
        if (lookup.Visual.Has(entity))
            OnPerkButtonRemoved?.Invoke(lookup.Visual[entity]);
    }
}
