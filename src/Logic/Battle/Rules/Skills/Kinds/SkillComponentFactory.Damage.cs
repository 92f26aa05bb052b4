namespace Ostrel.Logic.Battle.Rules.Skills.Kinds;

// Perks that change damage on its way, or answer it.
public sealed partial class SkillComponentFactory
{
    /// <summary>More damage to units with the traits.</summary>
    public SkillTrigger CreateTraitKiller(int traitMask, float ratio) => Killer(new ConditionTraitMatch(traitMask), ratio);

    public SkillTrigger CreateCharacterKiller(float ratio) => Killer(new ConditionIsCharacter(), ratio);

    public SkillTrigger CreateStatusKiller(UnitStatuses status, float ratio) =>
        Killer(new ConditionStatusMatch(status), ratio);

    private static SkillTrigger Killer(BaseCondition condition, float ratio) =>
        OfSource(condition, TargetNormal, SetValue(ratio, Tools.GetValue));

    /// <summary>Takes a share of a character's health, however strong the unit is.</summary>
    /// <param name="fromMax">Of its full health, not of what is left.</param>
    public SkillTrigger CreateCharacterFlayer(float ratio, bool fromMax) => OfSource(
        new ConditionIsCharacter(),
        SetValue(ratio, fromMax ? c => c.Lookup.MaxHealth(c.Target) : c => c.Lookup.Health[c.Target]));

    public SkillTrigger CreateCriticalOnDamage(float chance, float extraDamageRatio) => OfSource(
        new ConditionRandomChance(rng, chance), TargetNormal, SetValue(extraDamageRatio, Tools.GetValue));

    public SkillTrigger CreateReductionFromRanged(float ratio) =>
        OfTarget(new ConditionHitByProjectile(), SetValue(ratio, Tools.GetValue));

    /// <summary>Heals the unit by a part of the damage it deals.</summary>
    public SkillTrigger CreateLifeLeech(float ratio) =>
        OfSource(Always, TargetSelf, SetValue2(ratio, Tools.GetValue), Heal(Tools.GetValue2));

    /// <summary>The attacker takes a part of the damage as well. That part has no attacker, so it is not answered again.</summary>
    public SkillTrigger CreateRevengeEffect(float ratio) => OfTarget(
        new ConditionIsUnit { SelectEntity = Tools.SelectSourceEntity },
        TargetSelf,
        SetValue2(ratio, Tools.GetValue),
        Damage(Tools.GetValue2));
}
