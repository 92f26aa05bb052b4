/*
 * Tests the state a perk keeps in its slot, found by the source and the SpaceId that SkillLogic
 * sets before each trigger. Triggers of one perk share a slot, so a count advanced by
 * ConditionCounter in one can be read by ConditionIfCounter in another. Only ConditionCounter
 * writes to the slot; the rest just read it.
 */
namespace Ostrel.Logic.Battle.Rules.Skills;

// Conditions on the running perk's own slot. The slot is the source's.

/// <summary>Counts its checks and holds at the limit: once, or with <see cref="Repeat"/> every time the limit is
/// reached anew, or with <see cref="StayEnabled"/> from then on.</summary>
public sealed class ConditionCounter(int limit) : BaseCondition
{
    public bool Repeat { get; init; }
    public bool StayEnabled { get; init; }

    /// <summary>
    /// Checking has a side effect: each call that doesn't reach the limit moves the count on.
    /// </summary>
    public override bool Check(SkillContext context)
    {
        var skills = context.Lookup.ActiveSkill;
        var counter = skills.GetCounter(context.Source, context.SpaceId);
        // With limit 3 and a count of 0, the third check holds. Repeat then stores 0, so the sixth
        // holds too; StayEnabled leaves 2, so each later check holds, and it wins over Repeat.
        // With neither, 3 is stored and later checks count on past the limit.
        var reached = counter + 1 == limit;
        if (!reached) counter++;
        else if (!StayEnabled) counter = Repeat ? 0 : limit;
        skills.SetCounter(context.Source, context.SpaceId, counter);
        return reached;
    }
}

public sealed class ConditionIfCounter(NumericOperators comparison, int value) : BaseCondition
{
    public override bool Check(SkillContext context)
    {
        // Sees the count as left by triggers that ran earlier in the same event.
        var counter = context.Lookup.ActiveSkill.GetCounter(context.Source, context.SpaceId);
        return comparison switch
        {
            NumericOperators.Lesser => counter < value,
            NumericOperators.Greater => counter > value,
            NumericOperators.Equal => counter == value,
            NumericOperators.LesserOrEqual => counter <= value,
            NumericOperators.GreaterOrEqual => counter >= value,
            _ => false,
        };
    }
}

public sealed class ConditionTimedUndecided : BaseCondition
{
    public override bool Check(SkillContext context) =>
        context.Lookup.ActiveSkill.IsUndecided(context.Source, context.SpaceId);
}

public sealed class ConditionTimedWaiting : BaseCondition
{
    public override bool Check(SkillContext context) =>
        context.Lookup.ActiveSkill.IsWaiting(context.Source, context.SpaceId);
}

public sealed class ConditionTimedTriggering : BaseCondition
{
    public override bool Check(SkillContext context) =>
        context.Lookup.ActiveSkill.IsTriggering(context.Source, context.SpaceId);
}

public sealed class ConditionTimedIsTime : BaseCondition
{
    public override bool Check(SkillContext context) =>
        context.Lookup.ActiveSkill.IsTime(context.Source, context.SpaceId, context.Time);
}
