namespace Ostrel.Logic.Battle.Rules.Skills;

/// <summary>Puts a status on each target; characters never get one this way.</summary>
/// <param name="duration">In milliseconds.</param>
public sealed class SkillApplyStatus(int duration, UnitStatuses status, float power = 0) : BaseAction
{
    public override void Execute(SkillContext context)
    {
        foreach (var target in context.Targets)
            if (!context.Lookup.IsCharacter(target))
                context.Lookup.StatusManager.AddStatus(target, status, duration, context.Time, power);
    }
}

public sealed class SkillRemoveStatus(UnitStatuses status) : BaseAction
{
    public override void Execute(SkillContext context)
    {
        foreach (var target in context.Targets) context.Lookup.StatusManager.RemoveStatus(target, status);
    }
}

/// <summary>Stops whatever each target is doing for the time given.</summary>
public sealed class SkillDisable(int duration) : BaseAction
{
    public override void Execute(SkillContext context)
    {
        foreach (var target in context.Targets) context.Lookup.StatusManager.Disable(target, duration);
    }
}

/// <summary>Gives the source an aura for the rest of its life.</summary>
public sealed class SkillAddAura(
    AuraTypes auraType, float range, float power, UnitStatuses status = UnitStatuses.None) : BaseAction
{
    public override void Execute(SkillContext context) => context.Lookup.Aura.AddAura(
        context.Source, new AuraComponentList.Info(auraType, range, power, status));
}
