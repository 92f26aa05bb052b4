namespace Ostrel.Logic.Battle.Rules.Skills.Kinds;

// Perks that change a unit's pace, and auras and statuses that it brings along.
public sealed partial class SkillComponentFactory
{
    /// <summary>The unit attacks faster with each event, one time fewer than the maximum. The slot counts the steps.</summary>
    public SkillTrigger CreateFrenzyStep(int maximum, float bonus) => OfSource(
        new ConditionNot(new ConditionCounter(maximum) { StayEnabled = true }),
        TargetSelf,
        new SkillAddAttackSpeed(_ => bonus));

    /// <summary>Takes back the steps that the same perk has counted.</summary>
    public SkillTrigger CreateFrenzyReset(float bonus) => OfSource(
        Always,
        TargetSelf,
        new SkillRemoveAttackSpeed(c => bonus * c.Lookup.ActiveSkill.GetCounter(c.Source, c.SpaceId)),
        new SkillCounterReset());

    /// <summary>After a number of attacks the unit pauses.</summary>
    /// <param name="extraDelayScale">The pause as a part of the unit's attack cycle.</param>
    /// <param name="duration">A fixed part of the pause, in milliseconds.</param>
    /// <param name="status">A status for the time of the pause.</param>
    public SkillTrigger CreateReloadPeriod(int attacks, float extraDelayScale, int duration, UnitStatuses? status) => OfSource(
        EveryNth(attacks),
        new SkillAddAttackCooldownToSource(extraDelayScale, duration) { CooldownSameAsIdle = true, Status = status });

    /// <summary>Heals or burns everyone around at every beat of the auras, by a part of the unit's attack.</summary>
    public SkillTrigger CreateAura(AuraTypes aura, float range, float powerScale) =>
        OfSource(Once(), new SkillAddAura(aura, range, powerScale));

    public SkillTrigger CreateStatusAura(UnitStatuses status, float range, float powerScale) =>
        OfSource(Once(), new SkillAddAura(AuraTypes.StatusAura, range, powerScale, status));

    public SkillTrigger CreateHealAura(float range, float powerRatio) => OfSource(
        Always,
        new SkillTargetAoE { Range = range, Friendly = true, Filter = new FilterConditionWounded() },
        SetValue(powerRatio, SourceAttack),
        Heal(Tools.GetValue));

    public SkillTrigger CreateDamageAura(float range, float powerRatio) =>
        OfSource(Always, Enemies(range), SetValue(powerRatio, SourceAttack), Damage(Tools.GetValue));

    public SkillTrigger CreateAoEStatusOnSpawn(UnitStatuses status, float range, float duration) =>
        OfSource(Always, AllFor(status, range), Give(status, duration));

    /// <summary>The first event is cancelled, and the unit gets the status instead.</summary>
    public SkillTrigger AddStatusOnce(UnitStatuses status, float duration, float param) =>
        OfSource(Once(), Interrupt, TargetSelf, Give(status, duration, param));
}
