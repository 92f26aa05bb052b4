namespace Ostrel.Logic.Battle.Rules.Skills.Kinds;

// Timed abilities. Three triggers of one composed perk share a slot and hand it on: a schedule waits for a random time, a
// trigger looks for a reason and starts the wind-up, and the ability acts when the attack animation reaches its hit.
public sealed partial class SkillComponentFactory
{
    private static BaseAction[] StartWindUp =>
        [new SkillScheduleTrigger(), new SkillPlayAttackAnimation(), Interrupt];

    private static BaseAction[] Finish =>
        [new SkillAddAttackCooldownToSource(1) { CooldownOnly = true }, new SkillClearSchedule()];

    public SkillTrigger CreateTimedAbilityScheduling(float minTime, float maxTime) => minTime <= maxTime
        ? OfSource(new ConditionTimedUndecided(), new SkillScheduleReady(rng, Milliseconds(minTime), Milliseconds(maxTime)))
        : throw new FormatException($"The ability is to pause for {minTime} to {maxTime} seconds.");

    /// <param name="customCondition">What the unit itself must be like, if anything.</param>
    public SkillTrigger CreateSelfTimedAbilityTriggering(FilterCondition? customCondition) => WhenDue(
        new SkillIf(
            customCondition is null
                ? Always
                : new ConditionUseFilter(customCondition) { SelectEntity = Tools.SelectSourceEntity },
            StartWindUp));

    /// <summary>Waits for somebody in range. The ability picks its own targets later.</summary>
    public SkillTrigger CreateRangedTimedAbilityTriggering(float range, bool friendly, bool ignoreSelf, FilterCondition? filter) =>
        WhenDue(
            new SkillTargetRandomAoE(rng, 1)
            {
                Range = range,
                Friendly = friendly,
                Filter = filter ?? new FilterUnitOnly(),
                IgnoreSource = ignoreSelf,
            },
            new SkillIf(new ConditionSkillTargetExists(), StartWindUp));

    public SkillTrigger CreateAvailableSoulTrigger() => WhenDue(new SkillIf(
        new ConditionFriendlyDeadSoulAvailable { SelectEntity = Tools.SelectSourceEntity }, StartWindUp));

    /// <summary>Waits for a badly hurt enemy in range and aims at it.</summary>
    public SkillTrigger CreateTimedExecuteSelection(float healthRatio, float range) => WhenDue(
        new SkillTargetRandomAoE(rng, 1)
        {
            Range = range,
            Filter = new FilterAnd(new FilterUnitOnly(), new FilterUnitHealth(healthRatio)),
        },
        new SkillIf(new ConditionSkillTargetExists(), [new SkillSetEntityTarget(), .. StartWindUp]));

    /// <summary>Lets the ability act once in the unit's life.</summary>
    public SkillTrigger CreateOneTimeTimedTrigger() =>
        WhenDue(new SkillIf(Once(), [new SkillSetEntityTarget(), .. StartWindUp]));

    /// <summary>Needs no wind-up: the units appear as soon as the wait is over.</summary>
    public SkillTrigger CreateTimedSpawnUnit(string id, float positionOffset, int count, bool usePlayerAsSource) =>
        WhenDue(Spawn(id, positionOffset, count, usePlayerAsSource), new SkillClearSchedule());

    private static SkillTrigger WhenDue(params BaseAction[] steps) =>
        OfSource(new ConditionTimedWaiting(), new SkillIf(new ConditionTimedIsTime(), steps));

    /// <summary>The unit stands still through the wind-up; then the steps run, and the next wait can begin.</summary>
    private static SkillTrigger Ability(params BaseAction[] steps) => AbilityWithoutFinish([.. steps, .. Finish]);

    private static SkillTrigger AbilityWithoutFinish(params BaseAction[] steps) =>
        OfSource(new ConditionTimedTriggering(), Interrupt, new SkillIf(new ConditionTimedIsTime(), steps));

    public SkillTrigger CreateTimedCastSpell(string spellId) => Ability(Cast(spellId));

    /// <summary>Revives fallen friends where the unit stands.</summary>
    public SkillTrigger CreateRessurrection(float hpRatio, int count) => Ability(
        new SkillClearTargets(),
        new SkillRessurectUnit(entityFactory, count, hpRatio),
        Show("CastRessurection"),
        new SkillForEachAsTarget(new SkillIf(
            new ConditionHasPerk(Champion), [TargetNormal, new SkillApplyStatus(ChampionShield, UnitStatuses.Invulnerable)])));

    /// <param name="effectRange">Above 0, the enemies around the one that is hit change too.</param>
    public SkillTrigger CreatePolymorphCasting(float range, float duration, float effectRange) => Ability(
        new SkillTargetLocalizedRandomAoE(rng) { Range = range, Splash = effectRange > 0, Filter = new FilterUnitOnly() },
        new SkillIf(new ConditionSkillTargetExists(), [Show("CastChicken"), Give(UnitStatuses.Chicken, duration)]));

    /// <summary>Heals a number of wounded friends by a part of the unit's attack.</summary>
    public SkillTrigger CreateTimedRandomHealEffect(int number, float range, float powerRatio) => Ability(
        new SkillTargetRandomAoE(rng, number)
        {
            Range = range,
            Friendly = true,
            Filter = new FilterAnd(new FilterUnitOnly(), new FilterConditionWounded()),
        },
        Show("CastHeal"),
        SetValue(powerRatio, SourceAttack),
        Heal(Tools.GetValue));

    /// <summary>Heals the friend in front by a part of its full health; if that is the healer, nobody.</summary>
    public SkillTrigger CreateTimedHealFirst(float healthRatio) => Ability(
        new SkillTargetFirstFriendly(),
        new SkillIf(
            new ConditionAnd(
                new ConditionUseFilter(new FilterUnitOnly()) { SelectEntity = Tools.SelectEffectTargetEntity },
                new ConditionNot(new ConditionSkillTargetIsSource())),
            [Show("CastHeal"), SetValue(healthRatio, EffectTargetMaxHealth), Heal(Tools.GetValue)]));

    /// <summary>A blow at everyone in range, with a status and a push.</summary>
    /// <param name="effectName">Empty for a blow like any other.</param>
    public SkillTrigger CreateTimedIlvaneWhack(
        UnitStatuses status, float duration, float range, float powerRatio, float knockbackDistance, string effectName) => Ability(
    [
        Enemies(range),
        .. effectName.Length > 0 ? (BaseAction[])[Show(effectName)] : [],
        Give(status, duration),
        SetValue(powerRatio, SourceAttack),
        Damage(Tools.GetValue),
        Push(knockbackDistance),
    ]);

    /// <summary>Finishes the unit's target off.</summary>
    public SkillTrigger CreateTimedExecute() => Ability(
        new SkillTargetEntityTarget(),
        new SkillIf(EffectTargetExists(), [Damage(EffectTargetHealth), Show("Execute")]));

    public SkillTrigger CreateTimedSelfStatusEffect(UnitStatuses status, float duration) =>
        Ability(TargetSelf, Show($"Cast{status}"), Give(status, duration));

    /// <summary>Gives one random fighter in range a status.</summary>
    public SkillTrigger CreateTimedStatusEffect(
        float range, bool friendly, bool ignoreSelf, UnitStatuses status, float duration, string effectName) => Ability(
        new SkillTargetRandomAoE(rng, 1)
        {
            Range = range,
            Friendly = friendly,
            IgnoreSource = ignoreSelf,
            Filter = new FilterConditionAggresive(),
        },
        new SkillIf(new ConditionSkillTargetExists(), [Show(effectName), Give(status, duration)]));

    /// <param name="effectRange">Above 0, the fighters around the one that is picked get the status too.</param>
    public SkillTrigger CreateAoETimedStatusEffect(
        float range, bool friendly, bool ignoreSource, UnitStatuses status, float duration, float effectRange) => Ability(
        new SkillTargetLocalizedRandomAoE(rng)
        {
            Range = range,
            Splash = effectRange > 0,
            Friendly = friendly,
            IgnoreSource = ignoreSource,
            Filter = new FilterConditionAggresive(),
        },
        new SkillIf(new ConditionSkillTargetExists(), [Show($"Cast{status}"), Give(status, duration)]));

    public SkillTrigger CreateLargeAoE(float range, float damageRatio, string skillName) =>
        Ability(Enemies(range), SetValue(damageRatio, SourceAttack), Damage(Tools.GetValue), Show(skillName));

    /// <summary>Pushes, slows and hits everyone in range.</summary>
    public SkillTrigger CreateChillWave(float range, float duration, float knockbackRange) => Ability(
        Enemies(range), Push(knockbackRange), Give(UnitStatuses.Slow, duration), Show("CastWaveOfIce"), Damage(SourceAttack));

    public SkillTrigger CreateTimedEnergyPump(float energyGain) =>
        Ability(TargetSelf, Show("CastEnergyPump"), new SkillEnergyChange(energyGain));

    /// <summary>Throws a friend that can walk ahead of the unit.</summary>
    public SkillTrigger CreateTimedCatapult(float range, float teleportRange) => Ability(
        new SkillTargetRandomAoE(rng, 1)
        {
            Range = range,
            Friendly = true,
            IgnoreSource = true,
            Filter = new FilterConditionMobile(),
        },
        new SkillIf(new ConditionSkillTargetExists(),
        [
            new SkillMoveSkillTargets(c => c.PointAhead(teleportRange)),
            new SkillUpdateVisualPos(),
            Show("CastTeleportEnd"),
        ]));

    /// <summary>The unit drinks a random potion and gets one more aura, or blows up.</summary>
    public SkillTrigger CreateAlchemist(
        bool explode, float fireRange, float fireDamageScale, float healRange, float healRangeScale, float slowRange)
    {
        List<(int Weight, BaseAction[] Actions)> potions =
        [
            (2, [new SkillAddAura(AuraTypes.HealingAura, healRange, healRangeScale)]),
            (2, [new SkillAddAura(AuraTypes.FireAura, fireRange, fireDamageScale)]),
            (2, [new SkillAddAura(AuraTypes.StatusAura, slowRange, 0, UnitStatuses.Slow)]),
        ];
        if (explode) potions.Add((1, [TargetSelf, Show("CastAlchemistSuicide"), Damage(SourceMaxHealth)]));
        return Ability(TargetSelf, Show("CastUsePotion"), new SkillRandomBranch(rng, [.. potions]));
    }

    /// <summary>A target that is such a unit already costs the wind-up, but no cooldown.</summary>
    public SkillTrigger CreateTimedTransformUnit(string unitId, int rarityBonus, bool flipSides, string effectName) =>
        AbilityWithoutFinish(
            new SkillIf(
                IsOtherThan(unitId),
                [.. TransformTarget(unitId, rarityBonus, flipSides, effectName), .. Finish],
                [new SkillClearSchedule()]));

    public SkillTrigger CreateTimedTransformUnitAoE(
        string unitId, int rarityBonus, bool flipSides, string effectName, TransformArea area) => Ability(
        FindToTransform(unitId, area, area.Count), Show(effectName), Transform(unitId, rarityBonus, flipSides));
}
