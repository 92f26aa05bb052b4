namespace Ostrel.Logic.Battle.Rules.Skills;

/// <summary>Shoots at further opponents in reach, beside the normal shot.</summary>
/// <param name="shots">With the normal one.</param>
public sealed class SkillMultiShot(IEntityFactory entityFactory, int shots, float bonusRange) : BaseAction
{
    private readonly List<int> targets = [];

    public override void Execute(SkillContext context)
    {
        context.Lookup.TargetMemory.GetAllTargetsFor(
            context.SourceSide, context.SourcePosition, context.SourceStats.Range + bonusRange, null, targets);
        for (var i = 1; i < shots && i < targets.Count && context.Manager.CanCreateProjectile; i++)
            entityFactory.CreateProjectile(context.Source, targets[i]);
    }
}

/// <summary>Sends the source, a projectile, on to the event's target.</summary>
public sealed class SkillBounceShot : BaseAction
{
    public override void Execute(SkillContext context)
    {
        context.Lookup.Projectile.UpdateTargetPos(context.Source, context.Lookup.Position[context.Target]);
        context.Lookup.Target[context.Source] = context.Target;
    }
}

/// <summary>Starts an effect of the source at each target.</summary>
/// <param name="effectGetter">Makes the effect anew at each run; none means that nothing is cast.</param>
public sealed class SkillRunEffect(IEntityFactory entityFactory, Func<SkillContext, EffectStats?> effectGetter) : BaseAction
{
    public override void Execute(SkillContext context)
    {
        if (effectGetter(context) is not { } effect) return;
        foreach (var target in context.Targets)
            if (context.Manager.CanCreateProjectile) entityFactory.CreateEffect(context.Source, target, effect);
    }
}
