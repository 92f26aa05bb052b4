/*
 * Steers other steps instead of acting on units: it branches, repeats, draws, and changes the
 * targets that later steps see. All steps of a run share one SkillContext, so what one step writes
 * there is what the next one reads, and their order matters.
 */
namespace Ostrel.Logic.Battle.Rules.Skills;

public sealed class SkillIf(BaseCondition condition, BaseAction[] then, BaseAction[]? otherwise = null) : BaseAction
{
    /// <summary>
    /// The condition is checked once, before any step runs, so steps that change the context cannot
    /// switch the branch.
    /// </summary>
    public override void Execute(SkillContext context)
    {
        if (condition.Check(context)) then.Execute(context);
        else otherwise?.Execute(context);
    }
}

/// <summary>Runs the steps once for each effect target, which is the event's target meanwhile.</summary>
public sealed class SkillForEachAsTarget(params BaseAction[] sub) : BaseAction
{
    public override void Execute(SkillContext context)
    {
        // Kept and put back after the loop, so that steps after this one see the event's own
        // target again.
        var target = context.Target;
        foreach (var effectTarget in context.Targets)
        {
            context.Target = effectTarget;
            sub.Execute(context);
        }
        context.Target = target;
    }
}

/// <summary>Runs one of several lists of steps, drawn by weight.</summary>
public sealed class SkillRandomBranch(BattleRandom rng, params (int Weight, BaseAction[] Actions)[] branches) : BaseAction
{
    /// <summary>
    /// Summed once, so the weights must stay as they were at construction.
    /// </summary>
    private readonly int sumOfWeights = branches.Sum(branch => branch.Weight);

    public override void Execute(SkillContext context)
    {
        // The draw lies from 0 to the sum less 1. With weights 3 and 1, draws 0 to 2 take the
        // first branch; 3 is not below 3, becomes 0 and takes the second. A weight of 0 is never
        // drawn.
        var draw = rng.Next(sumOfWeights);
        foreach (var (weight, actions) in branches)
        {
            if (draw < weight)
            {
                actions.Execute(context);
                return;
            }
            draw -= weight;
        }
    }
}

public sealed class SkillInterrupt : BaseAction
{
    public override void Execute(SkillContext context) => context.Interrupting = true;
}

public sealed class SkillClearTargets : BaseAction
{
    public override void Execute(SkillContext context)
    {
        // Both have to go, since ConditionSkillTargetExists holds if either is left.
        context.EffectTarget = -1;
        context.EffectTargets.Clear();
    }
}

public sealed class SkillRemoveSourceFromTargets : BaseAction
{
    public override void Execute(SkillContext context)
    {
        context.EffectTargets.Remove(context.Source);
        if (context.EffectTarget == context.Source) context.EffectTarget = -1;
    }
}

/// <summary>The source now attacks the effect target.</summary>
public sealed class SkillSetEntityTarget : BaseAction
{
    public override void Execute(SkillContext context)
    {
        // Without an effect target the source keeps the target it has.
        if (context.EffectTarget != -1) context.Lookup.Target.AddComponent(context.Source, context.EffectTarget);
    }
}
