namespace Ostrel.Logic.Battle.Rules.Skills;

// Steps that only tell the presentation something.

public sealed class SkillPlayAttackAnimation : BaseAction
{
    public override void Execute(SkillContext context) =>
        context.Lookup.Animation.StartStateTransition(context.Source, AnimationStates.ToAttacking);
}

/// <summary>Announces that the source cast something at the current effect targets.</summary>
public sealed class SkillPlayCastEffect(string effectName) : BaseAction
{
    public override void Execute(SkillContext context)
    {
        var forwarder = context.Lookup.EffectForwarder;
        if (context.EffectTarget != -1) forwarder.BroadcastUnitCast(effectName, context.Source, context.EffectTarget);
        else forwarder.BroadcastUnitAoECast(effectName, context.Source, context.EffectTargets);
    }
}

/// <summary>Shows each target at its new place at once.</summary>
public sealed class SkillUpdateVisualPos : BaseAction
{
    public override void Execute(SkillContext context)
    {
        var lookup = context.Lookup;
        foreach (var target in context.Targets)
            if (lookup.Visual.Has(target)) lookup.Visual[target].Position = lookup.Logic.ToVisual(lookup.Position[target]);
    }
}

/// <summary>Gives the player a button for the source.</summary>
public sealed class SkillInitPerkButton(string iconName) : BaseAction
{
    public override void Execute(SkillContext context) =>
        context.Lookup.Logic.Events.PerkButtonAdded(context.Source, iconName);
}

public sealed class SkillRemovePerkButton : BaseAction
{
    public override void Execute(SkillContext context) =>
        context.Lookup.Logic.Events.PerkButtonRemoved(context.Source);
}
