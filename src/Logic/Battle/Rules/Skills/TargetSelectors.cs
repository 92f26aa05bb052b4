namespace Ostrel.Logic.Battle.Rules.Skills;

// Steps that pick one entity. Those named SkillTarget... choose whom the following steps act on; those named Target...
// (and SkillTargetFurthest) replace the event's target, which the unit then attacks.

public sealed class SkillTargetNormal : BaseAction
{
    public override void Execute(SkillContext context) => context.EffectTarget = context.Target;
}

public sealed class SkillTargetSelf : BaseAction
{
    public override void Execute(SkillContext context) => context.EffectTarget = context.Source;
}

public sealed class SkillTargetEnemyPlayer : BaseAction
{
    public override void Execute(SkillContext context) =>
        context.EffectTarget = context.Lookup.GetPlayer(Lane.Opponent(context.SourceSide));
}

public sealed class TargetEnemyPlayer : BaseAction
{
    public override void Execute(SkillContext context) =>
        context.Target = context.Lookup.GetPlayer(Lane.Opponent(context.SourceSide));
}

/// <summary>The entity that the source is attacking, if it is still there.</summary>
public sealed class SkillTargetEntityTarget : BaseAction
{
    public override void Execute(SkillContext context)
    {
        var lookup = context.Lookup;
        var target = lookup.Target.Has(context.Source) ? lookup.Target[context.Source] : -1;
        context.EffectTarget = target != -1 && lookup.Health.Has(target) ? target : -1;
    }
}

/// <summary>The front-most unit of the source's own side.</summary>
public sealed class SkillTargetFirstFriendly : BaseAction
{
    public override void Execute(SkillContext context) =>
        context.EffectTarget = context.Lookup.TargetMemory.FirstUnit(context.SourceSide);
}

/// <summary>Whom a unit's own spell is cast at.</summary>
public sealed class SkillTargetSpell(string spellId) : BaseAction
{
    public override void Execute(SkillContext context) => context.EffectTarget = spellId switch
    {
        "Healing1" => context.Lookup.TargetMemory.FirstUnit(context.SourceSide),
        "Battlerage1" => context.Source,
        _ => context.Lookup.TargetMemory.FirstUnit(Tools.FlipSide(context.SourceSide)),
    };
}

public sealed class SkillTargetNearest : BaseAction
{
    public override void Execute(SkillContext context) => context.EffectTarget =
        context.Lookup.TargetMemory.NearestTargetFor(context.SourceSide, context.SourcePosition, true);
}

/// <summary>The nearest opponent ahead that is not closer than <see cref="MinimumRange"/>.</summary>
public sealed class TargetNearest(FilterCondition? customFilter = null) : BaseAction
{
    public float MinimumRange { get; init; }

    public override void Execute(SkillContext context) => context.Target = context.Lookup.TargetMemory.NearestTargetFor(
        context.SourceSide, context.PointAhead(MinimumRange), true, customFilter);
}

public sealed class SkillTargetFurthest(FilterCondition? customFilter = null) : BaseAction
{
    public float ExtraRange { get; init; }

    public override void Execute(SkillContext context) =>
        context.Target = context.Lookup.TargetMemory.GetFarthestTargetInRangeFor(
            context.SourceSide, context.SourcePosition, context.SourceStats.Range + ExtraRange, customFilter);
}

/// <summary>The next opponent ahead, if the source's range reaches it.</summary>
public sealed class TargetNextInRange : BaseAction
{
    private const float Ahead = 0.01f;

    public override void Execute(SkillContext context)
    {
        var lookup = context.Lookup;
        var next = lookup.TargetMemory.NearestTargetFor(context.SourceSide, context.PointAhead(Ahead), true);
        var reached = next != -1 &&
            MathF.Abs(lookup.Position[next] - context.SourcePosition) <= context.SourceStats.Range;
        context.Target = reached ? next : -1;
    }
}

/// <summary>A random opponent in reach; without one the target stays.</summary>
public sealed class TargetRandomInRange(BattleRandom rng, FilterCondition? customFilter) : BaseAction
{
    public float BonusRange { get; init; }
    public bool FrontOnly { get; init; }

    private readonly List<int> candidates = [];

    public override void Execute(SkillContext context)
    {
        var side = context.SourceSide;
        var position = context.SourcePosition;
        var range = context.SourceStats.Range + BonusRange;
        var left = FrontOnly && side == CombatSide.Player ? position : position - range;
        var right = FrontOnly && side != CombatSide.Player ? position : position + range;
        context.Lookup.TargetMemory.GetAllTargets(side, left, right, customFilter, candidates);
        if (candidates.Count == 0) return;
        candidates.Sort();
        context.Target = candidates[rng.Next(candidates.Count)];
    }
}

/// <summary>A projectile blocker between the source and its target takes the target's place.</summary>
public sealed class SkillProjectileBlockerCheck : BaseAction
{
    public override void Execute(SkillContext context) => context.Target =
        context.Lookup.TargetMemory.DetectProjectileBlocker(context.SourceSide, context.Source, context.Target);
}
