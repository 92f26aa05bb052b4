namespace Ostrel.Logic.Battle.Rules.Skills.Kinds;

// Perks that add something to a unit's attack, or put something in its place.
public sealed partial class SkillComponentFactory
{
    public SkillTrigger CreateStatusEffectOnAttack(UnitStatuses status, float chance, float duration) =>
        OfSource(Chance(chance), TargetNormal, Give(status, duration), Show($"StatusHit{status}"));

    public SkillTrigger CreateAoEStatusEffectOnAttack(UnitStatuses status, float range, float duration) => OfSource(
        Always,
        new SkillTargetAoE { Range = range, CenterAroundTarget = true, IgnoreSource = true },
        Give(status, duration),
        Show($"StatusHit{status}"));

    public SkillTrigger CreateKnockbackOnAttack(float distance) =>
        OfSource(new ConditionNot(new ConditionUnstoppable(0.5f)), TargetNormal, Push(distance));

    public SkillTrigger CreateMultiShot(int shots, float bonusDistance) =>
        OfSource(Always, new SkillMultiShot(entityFactory, shots, bonusDistance), Show("MultiShot"));

    /// <summary>The unit blows itself up instead of attacking. Nothing can save it.</summary>
    public SkillTrigger CreateAoEBombOnAttack(float range, float attackRatio, string effectName) => OfSource(
        Once(),
        TargetSelf,
        new SkillActionDamage(damage, SourceMaxHealth, ignoreSkills: true),
        Enemies(range),
        SetValue2(attackRatio, SourceAttack),
        Show(effectName),
        Damage(Tools.GetValue2),
        Interrupt);

    /// <summary>Now and then a hit strikes everyone around its target.</summary>
    public SkillTrigger CreateChanceAoE(float chance, float range, string skillName) => OfSource(
        Chance(chance),
        new SkillTargetAoE { Range = range, CenterAroundTarget = true },
        Show(skillName),
        Damage(SourceAttack),
        Interrupt);

    /// <summary>A projectile flies on to the next enemy ahead, until it has hit as many as it may.</summary>
    public SkillTrigger CreateBouncingProjectile(int bounces) => OfSource(
        new ConditionNot(new ConditionCounter(bounces)),
        new TargetNextInRange(),
        new SkillIf(new ConditionTargetExists(), [new SkillBounceShot()]));

    /// <summary>Every so many attacks the unit uses its timed ability instead.</summary>
    public SkillTrigger CreateOnAttackCount(int count) => OfSource(EveryNth(count), StartWindUp);
}
