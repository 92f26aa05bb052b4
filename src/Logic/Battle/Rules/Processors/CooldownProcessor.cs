namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>Runs down a wait at the pace of the unit's attacks.</summary>
public abstract class WaitProcessor(ComponentLookup lookup, IntComponentList waits)
    : EntityProcessor(lookup, Filter.CreateFilter(waits))
{
    protected override void Run(IRunContext context, int entity)
    {
        waits[entity] -= (int)(Lookup.Time[entity].Attack * context.FrameTime);
        if (waits[entity] < 1) waits.RemoveComponent(entity);
    }
}

/// <summary>The time in which an entity takes no decision.</summary>
public sealed class CooldownProcessor(ComponentLookup lookup) : WaitProcessor(lookup, lookup.Cooldown);

/// <summary>The time in which a unit may walk but not attack.</summary>
public sealed class IdlingProcessor(ComponentLookup lookup) : WaitProcessor(lookup, lookup.Idling);
