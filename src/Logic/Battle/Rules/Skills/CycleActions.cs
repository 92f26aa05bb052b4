namespace Ostrel.Logic.Battle.Rules.Skills;

// Steps that pause the source, or move its perk's slot through the cycle of a timed ability:
// undecided, waiting for the next use, triggering (the wind-up).

/// <summary>Makes the source pause for a time and a multiple of its attack cycle.</summary>
/// <param name="duration">In milliseconds.</param>
public sealed class SkillAddAttackCooldownToSource(float scale, int duration = 0) : BaseAction
{
    /// <summary>Scale the time after an attack only, not the attack itself.</summary>
    public bool CooldownOnly { get; init; }

    /// <summary>The whole pause is a cooldown, in which the unit does not even walk.</summary>
    public bool CooldownSameAsIdle { get; init; }

    /// <summary>A status for the time of the pause.</summary>
    public UnitStatuses? Status { get; init; }

    public override void Execute(SkillContext context)
    {
        var lookup = context.Lookup;
        var stats = context.SourceStats;
        var cycle = (CooldownOnly ? 0 : stats.AttackTiming) + stats.AttackCooldown;
        var pause = duration + (int)(scale * cycle);
        lookup.Cooldown.AddComponent(context.Source, CooldownSameAsIdle ? pause : stats.AttackCooldown);
        lookup.Idling.AddComponent(context.Source, pause);
        if (Status is { } status) lookup.StatusManager.AddStatus(context.Source, status, pause, context.Time, 0);
    }
}

/// <summary>Waits a random time before the next use, in milliseconds.</summary>
public sealed class SkillScheduleReady(BattleRandom rng, int minTime, int maxTime) : BaseAction
{
    public override void Execute(SkillContext context) => context.Lookup.ActiveSkill.ScheduleReady(
        context.Source, context.SpaceId, context.Time + rng.Next(minTime, maxTime));
}

/// <summary>Starts the wind-up; the ability acts when an attack would land.</summary>
public sealed class SkillScheduleTrigger : BaseAction
{
    public override void Execute(SkillContext context) => context.Lookup.ActiveSkill.ScheduleTrigger(
        context.Source, context.SpaceId, context.Time + context.SourceStats.AttackTiming);
}

public sealed class SkillClearSchedule : BaseAction
{
    public override void Execute(SkillContext context) =>
        context.Lookup.ActiveSkill.Reset(context.Source, context.SpaceId);
}

/// <summary>Lets a counting condition of the same perk start again.</summary>
public sealed class SkillCounterReset : BaseAction
{
    public override void Execute(SkillContext context)
    {
        foreach (var target in context.Targets) context.Lookup.ActiveSkill.ResetCounter(target, context.SpaceId);
    }
}
