namespace Ostrel.Logic.Battle.Rules.Skills;

// Steps that compute with the numbers of the event, and those that turn a number into damage, health or energy.
// A number is read once, before the targets are visited.

/// <summary>Multiplies a whole number; the fraction is dropped.</summary>
public sealed class SkillActionScaleValue(
    float ratio, Func<SkillContext, int> valueGetter, Action<SkillContext, int> valueSetter) : BaseAction
{
    public override void Execute(SkillContext context) => valueSetter(context, (int)(ratio * valueGetter(context)));
}

/// <summary>Damage by nobody: it earns no attacker's bonus and no credit.</summary>
/// <param name="ignoreSkills">No perk can change the damage or save the target.</param>
public sealed class SkillActionDamage(
    DamageApplicator applicator, Func<SkillContext, int> valueGetter, bool ignoreSkills = false) : BaseAction
{
    public override void Execute(SkillContext context)
    {
        var amount = valueGetter(context);
        foreach (var target in context.Targets)
            applicator.ReduceHealth(context.RunContext, -1, target, amount, ignoreSkills, spellSource: false);
    }
}

public sealed class SkillActionHeal(HealApplicator applicator, Func<SkillContext, int> valueGetter) : BaseAction
{
    public override void Execute(SkillContext context)
    {
        var amount = valueGetter(context);
        foreach (var target in context.Targets) applicator.Heal(target, amount);
    }
}

/// <summary>Gives energy to the player of each target, or takes it. A mind-controlled unit counts for its own player.</summary>
public sealed class SkillEnergyChange(float energyDelta) : BaseAction
{
    public override void Execute(SkillContext context)
    {
        var lookup = context.Lookup;
        foreach (var target in context.Targets)
        {
            var side = lookup.Team[target];
            var player = lookup.GetPlayer(lookup.StatusMindControl.Has(target) ? Tools.FlipSide(side) : side);
            if (energyDelta > 0) lookup.Charging.IncChargeByAmount(player, energyDelta);
            else lookup.Charging.ReduceChargeByAmount(player, -energyDelta);
        }
    }
}

public sealed class SkillAddAttackSpeed(Func<SkillContext, float> valueGetter) : BaseAction
{
    public override void Execute(SkillContext context)
    {
        var coefficient = valueGetter(context);
        foreach (var target in context.Targets) context.Lookup.Time.IncreaseAttackBy(target, coefficient);
    }
}

public sealed class SkillRemoveAttackSpeed(Func<SkillContext, float> valueGetter) : BaseAction
{
    public override void Execute(SkillContext context)
    {
        var coefficient = valueGetter(context);
        foreach (var target in context.Targets) context.Lookup.Time.DecreaseAttackBy(target, coefficient);
    }
}
