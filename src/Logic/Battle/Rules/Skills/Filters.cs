/*
 * Decides for one entity at a time whether it may count, for searches of the lane and for
 * ConditionUseFilter. A filter tests that the entity is of the right sort before it reads the
 * component, so entities lacking it simply fail. And and Not combine other filters into one.
 */
namespace Ostrel.Logic.Battle.Rules.Skills;

public sealed class FilterAnd(FilterCondition first, FilterCondition second) : FilterCondition
{
    public override bool Passes(int entity, ComponentLookup lookup) =>
        first.Passes(entity, lookup) && second.Passes(entity, lookup);
}

/// <summary>
/// Also passes entities that the inner filter rejects for lack of a component: wrapped around
/// FilterIsRangedUnit, it lets characters through, not just melee units.
/// </summary>
public sealed class FilterNot(FilterCondition condition) : FilterCondition
{
    public override bool Passes(int entity, ComponentLookup lookup) => !condition.Passes(entity, lookup);
}

public sealed class FilterUnitOnly : FilterCondition
{
    public override bool Passes(int entity, ComponentLookup lookup) => lookup.IsUnit(entity);
}

public sealed class FilterIsRangedUnit : FilterCondition
{
    public override bool Passes(int entity, ComponentLookup lookup) =>
        lookup.IsUnit(entity) && lookup.Stats[entity].Ranged;
}

public sealed class FilterProjectileBlocker : FilterCondition
{
    public override bool Passes(int entity, ComponentLookup lookup) =>
        lookup.IsUnit(entity) && lookup.Stats[entity].ProjectileBlocker;
}

public sealed class FilterUnitIdMatches(string id) : FilterCondition
{
    public override bool Passes(int entity, ComponentLookup lookup) =>
        lookup.IsUnit(entity) && lookup.Stats[entity].Id == id;
}

public sealed class FilterConditionAggresive : FilterCondition
{
    public override bool Passes(int entity, ComponentLookup lookup) =>
        lookup.Stats.Has(entity) && lookup.Stats[entity].Attack > 0;
}

/// <summary>
/// Needs Health besides a speed above 0, so something that moves but cannot be hurt fails.
/// </summary>
public sealed class FilterConditionMobile : FilterCondition
{
    public override bool Passes(int entity, ComponentLookup lookup) =>
        lookup.Stats.Has(entity) && lookup.Health.Has(entity) && lookup.Stats[entity].Speed > 0;
}

public sealed class FilterConditionWounded : FilterCondition
{
    /// <summary>
    /// Full health comes from Stats or, for a character, from its Character component. Hence a
    /// character without Stats can still count as wounded.
    /// </summary>
    public override bool Passes(int entity, ComponentLookup lookup) =>
        lookup.Health.Has(entity) &&
        (lookup.Stats.Has(entity) && lookup.Health[entity] < lookup.Stats[entity].Health ||
            lookup.IsCharacter(entity) && lookup.Health[entity] < lookup.Character[entity].Health);
}

/// <summary>At most the given share of health is left; the dead have none.</summary>
public sealed class FilterUnitHealth(float healthLevel) : FilterCondition
{
    /// <summary>
    /// Without a Health component the share is 0, which passes any level from 0 up. For example, 50
    /// health of 200 is 0.25 and passes a level of 0.3.
    /// </summary>
    public override bool Passes(int entity, ComponentLookup lookup) =>
        healthLevel >= (lookup.Health.Has(entity) ? lookup.Health[entity] / (float)lookup.MaxHealth(entity) : 0);
}

/// <summary>An enemy unit stands within a part, or a multiple, of the entity's range. The name tells the opposite;
/// perk data counts on what it does.</summary>
public sealed class FilterNoEnemyInRange(float rangeCoef) : FilterCondition
{
    private readonly FilterUnitOnly unitsOnly = new();
    /// <summary>
    /// Belongs to this filter, as Passes may run in the middle of another search that is filling
    /// its own list. Its content only matters until the next call.
    /// </summary>
    private readonly List<int> enemies = [];

    public override bool Passes(int entity, ComponentLookup lookup)
    {
        if (!lookup.Stats.Has(entity)) return false;
        var range = lookup.Stats[entity].Range * rangeCoef;
        lookup.TargetMemory.GetAllTargetsFor(lookup.Team[entity], lookup.Position[entity], range, unitsOnly, enemies);
        return enemies.Count > 0;
    }
}
