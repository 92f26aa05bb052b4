namespace Ostrel.Logic.Battle.Rules.Skills.Kinds;

/// <summary>
/// Builds the perks of every kind from conditions and steps; <see cref="PerkKinds"/> lists the kinds. Durations come in
/// seconds, distances in lane units. A perk is built once per battle and shared by all units that have it.
/// </summary>
public sealed partial class SkillComponentFactory(
    HitCalculator hitCalculator, IEntityFactory entityFactory, BattleRandom rng)
{
    private const string Champion = "Champion";
    private const int ChampionShield = 6000;

    private static readonly ConditionAlways Always = new();
    private static readonly SkillTargetSelf TargetSelf = new();
    private static readonly SkillTargetNormal TargetNormal = new();
    private static readonly SkillInterrupt Interrupt = new();

    private readonly DamageApplicator damage = hitCalculator.DamageApplicator;
    private readonly HealApplicator heal = hitCalculator.HealApplicator;

    /// <summary>A perk that does nothing.</summary>
    public SkillTrigger Empty() => OfSource(Always);

    public SkillTrigger CombineEffectWithCounter(BaseAction[] effects, int counter, bool once) =>
        OfSource(new ConditionCounter(counter) { Repeat = !once }, effects);

    /// <summary>The perk belongs to the event's source: to the unit that attacks, dies, thinks.</summary>
    private static SkillTrigger OfSource(BaseCondition condition, params BaseAction[] steps) => new(true, condition, steps);

    /// <summary>The perk belongs to the event's target: to the unit that is hit.</summary>
    private static SkillTrigger OfTarget(BaseCondition condition, params BaseAction[] steps) => new(false, condition, steps);

    private static ConditionCounter Once() => new(1);

    private static ConditionCounter EveryNth(int n) => new(n) { Repeat = true };

    private BaseCondition Chance(float chance) => chance < 1 ? new ConditionRandomChance(rng, chance) : Always;

    private static int Milliseconds(float seconds) => (int)(seconds * 1000);

    private static SkillPlayCastEffect Show(string effectName) => new(effectName);

    private static SkillApplyStatus Give(UnitStatuses status, float seconds, float power = 0) =>
        new(Milliseconds(seconds), status, power);

    private SkillActionDamage Damage(Func<SkillContext, int> amount) => new(damage, amount);

    private SkillActionHeal Heal(Func<SkillContext, int> amount) => new(heal, amount);

    private SkillKnockback Push(float distance) => new(distance, damage);

    /// <summary>Keeps a part of a number as the event's value.</summary>
    private static SkillActionScaleValue SetValue(float ratio, Func<SkillContext, int> of) => new(ratio, of, Tools.SetValue);

    /// <summary>Keeps a part of a number aside, without touching the event's value.</summary>
    private static SkillActionScaleValue SetValue2(float ratio, Func<SkillContext, int> of) => new(ratio, of, Tools.SetValue2);

    private static int SourceAttack(SkillContext context) => context.SourceStats.Attack;

    private static int SourceMaxHealth(SkillContext context) => context.SourceStats.Health;

    private static int EffectTargetHealth(SkillContext context) => context.Lookup.Health[context.EffectTarget];

    private static int EffectTargetMaxHealth(SkillContext context) => context.Lookup.MaxHealth(context.EffectTarget);

    /// <summary>Friends for a friendly status, enemies for a hostile one.</summary>
    private static SkillTargetAoE AllFor(UnitStatuses status, float range) =>
        new() { Range = range, Friendly = !StatusManager.IsStatusHostile(status) };

    private static SkillTargetAoE Enemies(float range) => new() { Range = range };
}
