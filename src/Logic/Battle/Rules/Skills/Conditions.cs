/*
 * Answers yes or no about a SkillContext, so that steps such as SkillIf can choose what to do.
 * Conditions about one entity get it from the inherited SelectEntity, where -1 stands for no
 * entity, and check that the needed component exists before they read it. Others look at the
 * event's target, the effect targets or the source directly. Not, And and Or wrap further
 * conditions, so a whole tree is evaluated by one call to Check on the outermost one, with the
 * same context handed down to each.
 */
namespace Ostrel.Logic.Battle.Rules.Skills;

public enum NumericOperators { Lesser, Greater, Equal, LesserOrEqual, GreaterOrEqual }

/// <summary>A side as seen from a unit.</summary>
public enum RelativeSides { Same, Opposite }

public sealed class ConditionAlways : BaseCondition
{
    public override bool Check(SkillContext context) => true;
}

/// <summary>
/// Turns round the whole answer, including a no that only came from a missing entity: wrapped
/// around ConditionIsCharacter, it holds when nothing is selected.
/// </summary>
public sealed class ConditionNot(BaseCondition condition) : BaseCondition
{
    public override bool Check(SkillContext context) => !condition.Check(context);
}

/// <summary>The second condition is only tested, and only counts or draws, when the first one holds.</summary>
public sealed class ConditionAnd(BaseCondition first, BaseCondition second) : BaseCondition
{
    public override bool Check(SkillContext context) => first.Check(context) && second.Check(context);
}

/// <summary>
/// The second condition is not tested when the first one holds, so a random condition in second
/// place then takes no draw.
/// </summary>
public sealed class ConditionOr(BaseCondition first, BaseCondition second) : BaseCondition
{
    public override bool Check(SkillContext context) => first.Check(context) || second.Check(context);
}

/// <summary>
/// Each check takes a new draw, so asking twice can give two answers. The limit counts as a hit:
/// with a chance of 0.25, a draw of 0.25 holds and one of 0.3 does not.
/// </summary>
public sealed class ConditionRandomChance(BattleRandom rng, float chance) : BaseCondition
{
    public override bool Check(SkillContext context) => (float)rng.NextDouble() <= chance;
}

public sealed class ConditionUseFilter(FilterCondition filter) : BaseCondition
{
    /// <summary>
    /// The pattern names the selected entity and rejects -1 in one go, so the filter is never asked
    /// about a missing entity.
    /// </summary>
    public override bool Check(SkillContext context) =>
        SelectEntity(context) is var entity and not -1 && filter.Passes(entity, context.Lookup);
}

public sealed class ConditionEntityExists : BaseCondition
{
    public override bool Check(SkillContext context) => SelectEntity(context) != -1;
}

/// <summary>
/// Looks at the event's target itself, while ConditionEntityExists goes through SelectEntity.
/// </summary>
public sealed class ConditionTargetExists : BaseCondition
{
    public override bool Check(SkillContext context) => context.Target != -1;
}

/// <summary>
/// Selectors may leave a single effect target, a list or both, so either one is enough.
/// </summary>
public sealed class ConditionSkillTargetExists : BaseCondition
{
    public override bool Check(SkillContext context) => context.EffectTarget != -1 || context.EffectTargets.Count > 0;
}

/// <summary>
/// Compares the single effect target only; a source that is merely in the list does not count.
/// </summary>
public sealed class ConditionSkillTargetIsSource : BaseCondition
{
    public override bool Check(SkillContext context) =>
        context.EffectTarget != -1 && context.EffectTarget == context.Source;
}

public sealed class ConditionIsCharacter : BaseCondition
{
    public override bool Check(SkillContext context) =>
        SelectEntity(context) is var entity and not -1 && context.Lookup.IsCharacter(entity);
}

/// <summary>Something that fights and lives: a unit, or a character with an attack of its own.</summary>
public sealed class ConditionIsUnit : BaseCondition
{
    public override bool Check(SkillContext context) =>
        SelectEntity(context) is var entity and not -1 &&
        context.Lookup.Stats.Has(entity) && context.Lookup.Health.Has(entity);
}

public sealed class ConditionHitByProjectile : BaseCondition
{
    public override bool Check(SkillContext context) => context.HitByProjectile;
}

/// <summary>
/// IsUnit comes first because Stats alone does not prove a unit. The ids must match exactly, upper
/// and lower case included.
/// </summary>
public sealed class ConditionUnitIdMatch(string id) : BaseCondition
{
    public override bool Check(SkillContext context) =>
        SelectEntity(context) is var entity and not -1 &&
        context.Lookup.IsUnit(entity) && context.Lookup.Stats[entity].Id == id;
}

public sealed class ConditionUnitTypeMatch(UnitTypes type) : BaseCondition
{
    public override bool Check(SkillContext context) =>
        SelectEntity(context) is var entity and not -1 &&
        context.Lookup.IsUnit(entity) && context.Lookup.Stats[entity].UnitType == type;
}

/// <summary>The unit has every trait of the mask.</summary>
public sealed class ConditionTraitMatch(int traitMask) : BaseCondition
{
    /// <summary>
    /// With mask 6 (binary 110), a unit with traits 7 (111) gives 6 and passes, while one with 4
    /// (100) gives 4 and fails. A mask of 0 passes for each unit.
    /// </summary>
    public override bool Check(SkillContext context) =>
        SelectEntity(context) is var entity and not -1 &&
        context.Lookup.IsUnit(entity) && (context.Lookup.Stats[entity].TraitMask & traitMask) == traitMask;
}

/// <summary>The unit has the perk; with <see cref="Any"/>: one of the effect targets has it.</summary>
public sealed class ConditionHasPerk(string perk) : BaseCondition
{
    public bool Any { get; init; }

    public override bool Check(SkillContext context)
    {
        if (!Any) return HasPerk(context.Lookup, SelectEntity(context));
        // Stops at the first target with the perk; without targets the answer is no.
        foreach (var target in context.Targets)
            if (HasPerk(context.Lookup, target)) return true;
        return false;
    }

    /// <summary>
    /// Tests for -1 and for Stats here, so that both ways through Check can hand over an entity
    /// unchecked.
    /// </summary>
    private bool HasPerk(ComponentLookup lookup, int entity) =>
        entity != -1 && lookup.Stats.Has(entity) && lookup.Stats[entity].Perks.Contains(perk);
}

public sealed class ConditionStatusMatch(UnitStatuses status) : BaseCondition
{
    public override bool Check(SkillContext context) =>
        SelectEntity(context) is var entity and not -1 && context.Lookup.StatusManager.HasStatus(entity, status);
}

/// <summary>The entity is unstoppable with at least the given power.</summary>
public sealed class ConditionUnstoppable(float rankRequired) : BaseCondition
{
    /// <summary>
    /// The component is tested before its power is read, so an entity that is not unstoppable fails
    /// even when the required rank is 0.
    /// </summary>
    public override bool Check(SkillContext context) =>
        SelectEntity(context) is var entity and not -1 &&
        context.Lookup.StatusUnstoppable.Has(entity) &&
        context.Lookup.StatusUnstoppable[entity].Power >= rankRequired;
}

/// <summary>At most the given share of health is left.</summary>
public sealed class ConditionHealthLevel(float healthLevel) : BaseCondition
{
    /// <summary>
    /// The cast keeps the fraction: 30 health of 120 gives 0.25, which passes a level of 0.25. An
    /// entity without Stats fails here, unlike in FilterUnitHealth, which asks MaxHealth.
    /// </summary>
    public override bool Check(SkillContext context) =>
        SelectEntity(context) is var entity and not -1 &&
        context.Lookup.Health.Has(entity) && context.Lookup.Stats.Has(entity) &&
        context.Lookup.Health[entity] / (float)context.Lookup.Stats[entity].Health <= healthLevel;
}

public sealed class ConditionFriendlyDeadSoulAvailable : BaseCondition
{
    public override bool Check(SkillContext context) =>
        context.Lookup.DeathRecorder.IsSoulAvailable(context.Lookup.Team[SelectEntity(context)]);
}

/// <summary>The source's attack target stands within its range, the limit included.</summary>
public sealed class ConditionCurrentTargetInRange : BaseCondition
{
    public override bool Check(SkillContext context)
    {
        var lookup = context.Lookup;
        // Reads the target the source is attacking, not the event's target in the context. The
        // component can be there and still hold -1, so both are tested before the position is
        // read.
        return lookup.Target.Has(context.Source) && lookup.Target[context.Source] is var target and not -1 &&
            MathF.Abs(context.SourcePosition - lookup.Position[target]) <= context.SourceStats.Range;
    }
}

/// <summary>The character of the source's side, or of the other one, is near the source, the limit included.</summary>
public sealed class ConditionPlayerInRange(RelativeSides side, float range) : BaseCondition
{
    public override bool Check(SkillContext context)
    {
        var ownSide = context.SourceSide;
        // The side is relative to the source, so the same perk data works for units of either
        // side.
        var player = context.Lookup.GetPlayer(side == RelativeSides.Same ? ownSide : Tools.FlipSide(ownSide));
        return MathF.Abs(context.SourcePosition - context.Lookup.Position[player]) <= range;
    }
}

/// <summary>The event's target is closer than the source's range plus something; with <see cref="Any"/>: the nearest
/// targetable opponent is.</summary>
public sealed class ConditionTargetInRange(float extraRange) : BaseCondition
{
    public bool Any { get; init; }

    public override bool Check(SkillContext context)
    {
        var position = context.SourcePosition;
        var targetPosition = Any
            ? context.Lookup.TargetMemory.NearestTargetPosFor(context.SourceSide, position, targetableOnly: true)
            : context.Lookup.Position[context.Target];
        // The limit itself is excluded here: with a range of 3 and 1 extra, a distance of 3.9
        // holds and 4 does not.
        return MathF.Abs(position - targetPosition) < context.SourceStats.Range + extraRange;
    }
}
