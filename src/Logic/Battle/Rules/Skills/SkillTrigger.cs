namespace Ostrel.Logic.Battle.Rules.Skills;

/// <summary>One step of a perk: it picks targets or acts on them. Steps are shared by all units that have the perk,
/// so they hold settings only; what changes in a battle lives in the context and in the unit's skill slot.</summary>
public abstract class BaseAction
{
    public abstract void Execute(SkillContext context);
}

/// <summary>A test on a skill event, by default on the event's target.</summary>
public abstract class BaseCondition
{
    public Func<SkillContext, int> SelectEntity { get; init; } = Tools.SelectTargetEntity;

    public abstract bool Check(SkillContext context);
}

/// <summary>A condition and the steps that run while it holds.</summary>
/// <param name="source">True: the perk belongs to the event's source. False: to its target.</param>
public sealed class SkillTrigger(bool source, BaseCondition condition, params BaseAction[] effects)
{
    public bool Source { get; } = source;
    public BaseCondition Condition { get; } = condition;
    public BaseAction[] Effects { get; } = effects;

    public void Execute(SkillContext context)
    {
        if (Condition.Check(context)) Effects.Execute(context);
    }

    public override string ToString() =>
        $"SkillTrigger: Condition:{Condition.GetType().Name}; {string.Join(", ", Effects.Select(e => e.GetType().Name))}";
}

internal static class ActionList
{
    public static void Execute(this BaseAction[] actions, SkillContext context)
    {
        foreach (var action in actions) action.Execute(context);
    }
}
