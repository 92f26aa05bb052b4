namespace Ostrel.Logic.Battle.Rules.Skills.Kinds;

// Perks for a unit that dies or is badly hurt.
public sealed partial class SkillComponentFactory
{
    /// <summary>The first time it would die, the unit goes on with a part of its health.</summary>
    public SkillTrigger CreateSelfRess(float healthRatio) => OfSource(
        Once(),
        TargetSelf,
        SetValue(healthRatio, SourceMaxHealth),
        Heal(Tools.GetValue),
        new SkillIf(
            new ConditionHasPerk(Champion) { SelectEntity = Tools.SelectSourceEntity },
            [new SkillApplyStatus(ChampionShield, UnitStatuses.Invulnerable)]),
        Interrupt);

    /// <param name="side">Of the same side, the dying unit itself is hit too.</param>
    public SkillTrigger CreateBombOnDeath(
        float range, float attackRatio, string bombEffectName, RelativeSides side, FilterCondition? filter) => OfSource(
        Once(),
        new SkillTargetAoE { Range = range, Friendly = side == RelativeSides.Same, Filter = filter },
        SetValue2(attackRatio, SourceAttack),
        Damage(Tools.GetValue2),
        TargetSelf,
        Show(bombEffectName));

    public SkillTrigger CreateAoEStatusOnDeath(float range, UnitStatuses status, float duration, float param) =>
        OfSource(Once(), AllFor(status, range), Give(status, duration, param), Show($"CastAoE{status}"));

    public SkillTrigger CreateAoEKnockbackOnDeath(float range, float knockbackDistance) =>
        OfSource(Once(), Enemies(range), Push(knockbackDistance), Show("CastAoEKnockback"));

    public SkillTrigger CreateEnergyBackfire(float lostEnergy) =>
        OfSource(Once(), TargetSelf, new SkillEnergyChange(-lostEnergy), Show("CastEnergyBackfire"));

    public SkillTrigger CreateEnergyOnDeath(float energy) =>
        OfSource(Once(), TargetSelf, new SkillEnergyChange(energy), Show("CastEnergyPump"));

    public SkillTrigger CreateHalfHealthBerserk() =>
        OfSource(Always, TargetSelf, new SkillApplyStatus(1000000, UnitStatuses.Berserk));

    /// <summary>A badly hurt unit gets the status, unless it is berserk.</summary>
    /// <param name="once">Only the first time: what protects a unit would otherwise never end.</param>
    public SkillTrigger CreateSelfStatusOnHealthLoss(float healthRatio, float duration, UnitStatuses status, bool once)
    {
        BaseCondition isHurt = new ConditionAnd(
            new ConditionNot(SourceHas(UnitStatuses.Berserk)),
            new ConditionHealthLevel(healthRatio) { SelectEntity = Tools.SelectSourceEntity });
        return OfSource(once ? new ConditionAnd(isHurt, Once()) : isHurt, TargetSelf, Give(status, duration));
    }

    private static ConditionStatusMatch SourceHas(UnitStatuses status) =>
        new(status) { SelectEntity = Tools.SelectSourceEntity };
}
