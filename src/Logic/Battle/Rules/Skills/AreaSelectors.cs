namespace Ostrel.Logic.Battle.Rules.Skills;

/// <summary>Picks everyone of one side within <see cref="Range"/> of the source.</summary>
public class SkillTargetAoE : BaseAction
{
    public float Range { get; init; }

    /// <summary>Gather the source's own side, the source included, instead of its opponents.</summary>
    public bool Friendly { get; init; }
    public FilterCondition? Filter { get; init; }
    public bool IgnoreSource { get; init; }
    public bool AddSourceRange { get; init; }
    public bool CenterAroundTarget { get; init; }

    /// <summary>The most to keep, 0 for all. Those farthest back toward their own end of the lane are kept.</summary>
    public int Count { get; init; }

    public override void Execute(SkillContext context)
    {
        var range = AddSourceRange ? Range + context.SourceStats.Range : Range;
        var center = CenterAroundTarget && context.Target != -1
            ? context.Lookup.Position[context.Target]
            : context.SourcePosition;
        Gather(context, center, range);

        var targets = context.EffectTargets;
        if (IgnoreSource) targets.Remove(context.Source);
        if (Count < 1 || Count >= targets.Count) return;
        var side = SearchingSide(context);
        if (side == CombatSide.Player) targets.RemoveRange(0, targets.Count - Count);
        if (side == CombatSide.Enemy) targets.RemoveRange(Count, targets.Count - Count);
    }

    protected void Gather(SkillContext context, float center, float range)
    {
        context.EffectTarget = -1;
        context.Lookup.TargetMemory.GetAllTargetsFor(
            SearchingSide(context), center, range, Filter, context.EffectTargets);
    }

    /// <summary>A search of the lane finds the opponents of a side: friends are those of the other one.</summary>
    private CombatSide SearchingSide(SkillContext context) =>
        Friendly ? Lane.Opponent(context.SourceSide) : context.SourceSide;
}

/// <summary>Picks some of them at random.</summary>
public sealed class SkillTargetRandomAoE(BattleRandom rng, int randomCount) : SkillTargetAoE
{
    public override void Execute(SkillContext context)
    {
        base.Execute(context);
        var targets = context.EffectTargets;
        for (var i = 0; i < randomCount && randomCount < targets.Count; i++)
        {
            var j = rng.Next(i, targets.Count);
            (targets[i], targets[j]) = (targets[j], targets[i]);
        }
        if (randomCount == 1)
        {
            context.EffectTarget = targets.Count > 0 ? targets[0] : -1;
            return;
        }
        var kept = Math.Clamp(randomCount, 0, targets.Count);
        targets.RemoveRange(kept, targets.Count - kept);
    }
}

/// <summary>Picks one of them at random or, with <see cref="Splash"/>, everyone within the same range of that one.</summary>
public sealed class SkillTargetLocalizedRandomAoE(BattleRandom rng) : SkillTargetAoE
{
    public bool Splash { get; init; }

    public override void Execute(SkillContext context)
    {
        base.Execute(context);
        if (context.EffectTargets.Count == 0) return;
        context.EffectTargets.Sort();
        var picked = context.EffectTargets[rng.Next(context.EffectTargets.Count)];
        context.EffectTarget = picked;
        if (!Splash) return;
        Gather(context, context.Lookup.Position[picked], Range);
        if (context.EffectTargets.Count == 1) context.EffectTarget = context.EffectTargets[0];
    }
}
