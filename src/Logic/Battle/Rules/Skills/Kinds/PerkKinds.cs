/*
 * Turns a perk record from the definitions into the SkillTrigger that carries it out. The record's
 * "Type" picks a builder from one of two tables: Create uses the table of complete perks,
 * CreateWithCounter the table of kinds that can be counted. The builder reads its other keys from
 * the record and passes them to the factory, which does the actual construction. For a counted
 * perk only the Effects of the built trigger are kept, and the factory joins them with a counter.
 * The caller chooses between the two methods, as neither looks at the other's table.
 */
namespace Ostrel.Logic.Battle.Rules.Skills.Kinds;

/// <summary>
/// All kinds of perks: the "Type" of a perk in the definitions, the keys that the kind reads, and the builder that makes the
/// perk of them. A new kind is one line here and one builder in <see cref="SkillComponentFactory"/>.
/// </summary>
public sealed class PerkKinds(SkillComponentFactory factory)
{
    /// <summary>
    /// Filling the table builds no perk: each entry is a function that reads its keys only when a
    /// perk of that type is created. Names must match exactly, case included. An entry written
    /// twice raises no error; the later one replaces the earlier, so look for the name before
    /// adding it. PulsingAura and AuraPulse both accept only "Damage" or "Heal" as "Aura" and throw
    /// for other values, but the first goes through CreateAura with an aura type, while the second
    /// calls a separate builder for each.
    /// </summary>
    private readonly Dictionary<string, Func<PerkRecord, SkillTrigger>> kinds = new()
    {
        // More, less or other damage
        ["FactionKiller"] = p => factory.CreateTraitKiller(TraitDecoder.GetTraitForFaction(p.Text("Faction")), p.Float("Bonus")),
        ["SizeKiller"] = p => factory.CreateTraitKiller(TraitDecoder.GetTraitForSize(p.Text("Size")), p.Float("Bonus")),
        ["RarityKiller"] = p => factory.CreateTraitKiller(TraitDecoder.GetTraitForRarity(p.Text("Rarity")), p.Float("Bonus")),
        ["CharacterKiller"] = p => factory.CreateCharacterKiller(p.Float("Bonus")),
        ["StatusKiller"] = p => factory.CreateStatusKiller(p.Status("Status"), p.Float("Bonus")),
        ["CharacterFlayer"] = p => factory.CreateCharacterFlayer(p.Float("Ratio"), p.Bool("FromMax")),
        ["CriticalDamage"] = p => factory.CreateCriticalOnDamage(p.Float("Chance"), p.Float("BonusDamageRatio")),
        ["RangedReduction"] = p => factory.CreateReductionFromRanged(p.Float("Ratio")),
        ["LifeLeech"] = p => factory.CreateLifeLeech(p.Float("Ratio")),
        ["Revenge"] = p => factory.CreateRevengeEffect(p.Float("Ratio")),

        // What comes with an attack
        ["StatusAttack"] = p => factory.CreateStatusEffectOnAttack(p.Status("Status"), p.Float("Chance", 1), p.Float("Duration")),
        ["KnockbackOnAttack"] = p => factory.CreateKnockbackOnAttack(p.Float("Distance")),
        ["Multishot"] = p => factory.CreateMultiShot(p.Int("Shots"), p.Float("BonusRange")),
        ["BombOnAttack"] = p => factory.CreateAoEBombOnAttack(p.Float("Range"), p.Float("Ratio"), p.Text("EffectName", "CastBomb")),
        ["ChanceAoEDamage"] = p => factory.CreateChanceAoE(p.Float("Chance"), p.Float("Range"), p.Text("SkillName", "")),
        ["BouncingProjectile"] = p => factory.CreateBouncingProjectile(p.Int("Bounces")),
        ["AttackCounter"] = p => factory.CreateOnAttackCount(p.Int("Count")),

        // Whom to attack
        ["MinimumRange"] = p => factory.CreateMinimumRangeTargetting(p.Float("MinimumRange")),
        ["PreferredRangedTargets"] = _ => factory.CreatePreferentialTargetting(new FilterIsRangedUnit()),
        ["SniperTargetting"] = _ => factory.CreateSniperTargetting(),
        ["RandomTargetting"] = p => factory.CreateRandomTargetting(p.Bool("FrontOnly"), p.Int("BonusRange")),
        ["IgnoreUnits"] = _ => factory.CreateIgnoreUnits(),

        // Death and low health
        ["SelfRessurection"] = p => factory.CreateSelfRess(p.Float("Ratio")),
        ["BombOnDeath"] = p => factory.CreateBombOnDeath(
            p.Float("Range"), p.Float("Ratio"), p.Text("EffectName", ""), p.Side("Side"), p.Filter("Filter")),
        ["AoEStatusOnDeath"] = p => factory.CreateAoEStatusOnDeath(
            p.Float("Range"), p.Status("Status"), p.Float("Duration"), p.Float("Param", 0)),
        ["AoEKnockbackOnDeath"] = p => factory.CreateAoEKnockbackOnDeath(p.Float("Range"), p.Float("KnockbackDistance")),
        ["EnergyBackfire"] = p => factory.CreateEnergyBackfire(p.Float("LostEnergy")),
        ["EnergyOnDeath"] = p => factory.CreateEnergyOnDeath(p.Int("Energy")),
        ["HalfHealthBerserk"] = _ => factory.CreateHalfHealthBerserk(),
        ["SelfStatusOnHealthLoss"] = p => factory.CreateSelfStatusOnHealthLoss(
            p.Float("HealthRatio"), p.Float("Duration"), p.Status("Status"), p.Bool("Once", false)),

        // Speed, auras and statuses
        ["FrenzyStep"] = p => factory.CreateFrenzyStep(p.Int("Maximum"), p.Float("Increment")),
        ["FrenzyReset"] = p => factory.CreateFrenzyReset(p.Float("Decrement")),
        ["ReloadPeriod"] = p => factory.CreateReloadPeriod(
            p.Int("Attacks"), p.Float("DelayScale"), p.Int("Duration", 0), p.OptionalStatus("OptionalStatus")),
        ["PulsingAura"] = p => p.Text("Aura") switch
        {
            "Damage" => factory.CreateAura(AuraTypes.FireAura, p.Float("Range"), p.Float("Ratio")),
            "Heal" => factory.CreateAura(AuraTypes.HealingAura, p.Float("Range"), p.Float("Ratio")),
            var aura => throw new NotSupportedException(aura),
        },
        ["AuraPulse"] = p => p.Text("Aura") switch
        {
            "Damage" => factory.CreateDamageAura(p.Float("Range"), p.Float("Ratio")),
            "Heal" => factory.CreateHealAura(p.Float("Range"), p.Float("Ratio")),
            var aura => throw new NotSupportedException(aura),
        },
        ["StatusAura"] = p => factory.CreateStatusAura(p.Status("Status"), p.Float("Range"), p.Float("Ratio")),
        ["AoEStatusOnSpawn"] = p => factory.CreateAoEStatusOnSpawn(p.Status("Status"), p.Float("Range"), p.Float("Duration")),
        ["OneTimeStatus"] = p => factory.AddStatusOnce(p.Status("Status"), p.Float("Duration"), p.Float("StatusParam")),

        // Movement
        ["Interrupt"] = _ => factory.CreateInterrupt(),
        ["MovingFront"] = p => factory.CreateMovingFront(p.Float("Range")),
        ["ProtectorPush"] = p => factory.CreateProtectorPush(p.Float("WalkDistance"), p.Float("Range")),
        ["ProtectorAttack"] = p => factory.CreateProtectorAttack(p.Float("WalkDistance")),
        ["JumpForward"] = p => factory.CreateJumpOver(p.Float("TriggerRange"), p.Float("Distance")),
        ["ChargeMove"] = p => factory.CreateCharge(p.Float("MinDistance")),
        ["ChargeStrike"] = p => factory.CreateChargeStrike(p.Float("KnockbackDistance"), p.Float("BonusRange")),
        ["AssassinLurk"] = _ => factory.CreateAssassinStealth(),
        ["AssassinStrike"] = p => factory.RemoveStealth(p.Float("DamageRatio")),

        // New units and effects
        ["CloneMinion"] = p => factory.CreateClones(p.Int("Count"), p.Float("Offset", 0.7f)),
        ["SpawnUnit"] = p => factory.CreateSpawnUnit(
            p.Text("UnitId"), p.Float("PositionOffset"), p.Int("Count", 1), p.Float("Chance", 0), p.Bool("UsePlayerAsSource", false)),
        ["TransformUnit"] = p => factory.CreateTransformUnit(
            p.Text("UnitId"), p.Int("RarityBonus"), p.Bool("FlipSides"), p.Text("EffectName", "")),
        ["TransformUnitAoE"] = p => factory.CreateTransformUnitAoE(
            p.Text("UnitId"), p.Int("RarityBonus"), p.Bool("FlipSides"), p.Text("EffectName", ""), AreaOf(p)),
        ["CastSpell"] = p => factory.CreateCastSpell(p.Text("SpellType")),
        ["Molerider"] = p => factory.CreateMolerider(
            p.Float("KnockbackRange"), p.Float("StunDuration"), p.Bool("IgnoreCharacter", true)),
        ["DamageZone"] = p => factory.CreateDamageZone(
            p.Text("EffectName", ""), p.Float("Range"), p.Float("Duration"), p.Float("DamageCoef"), p.Float("Delay")),

        // Timed abilities: when
        ["TimedScheduling"] = p => factory.CreateTimedAbilityScheduling(p.Float("MinTime"), p.Float("MaxTime")),
        ["TimedSelfTrigger"] = p => factory.CreateSelfTimedAbilityTriggering(p.Filter("Filter")),
        ["TimedRangedTrigger"] = p => factory.CreateRangedTimedAbilityTriggering(
            p.Float("Range"), p.Bool("Friendly"), p.Bool("IgnoreSelf"), p.Filter("Filter")),
        ["TimedAvailableSoul"] = _ => factory.CreateAvailableSoulTrigger(),
        ["TimedExecuteSelection"] = p => factory.CreateTimedExecuteSelection(p.Float("HpTreshold"), p.Float("Range")),
        ["TimedOneTimeTrigger"] = _ => factory.CreateOneTimeTimedTrigger(),

        // Timed abilities: what
        ["TimedSpawnUnit"] = p => factory.CreateTimedSpawnUnit(
            p.Text("UnitId"), p.Float("PositionOffset"), p.Int("Count", 1), p.Bool("UsePlayerAsSource", false)),
        ["TimedCastSpell"] = p => factory.CreateTimedCastSpell(p.Text("SpellType")),
        ["TimedResurrection"] = p => factory.CreateRessurrection(p.Float("HpRatio"), p.Int("Count")),
        ["TimedPolymorph"] = p => factory.CreatePolymorphCasting(p.Float("Range"), p.Float("Duration"), p.Float("EffectRange")),
        ["TimedHeal"] = p => factory.CreateTimedRandomHealEffect(p.Int("Number"), p.Float("Range"), p.Float("PowerRatio")),
        ["HealFirst"] = p => factory.CreateTimedHealFirst(p.Float("HealedHPRatio")),
        ["TimedWhack"] = p => factory.CreateTimedIlvaneWhack(
            p.Status("Status"), p.Float("Duration"), p.Float("Range"), p.Float("DamageRatio"), p.Float("KnockbackDistance"), p.Text("EffectName", "")),
        ["TimedExecute"] = _ => factory.CreateTimedExecute(),
        ["TimedSelfStatus"] = p => factory.CreateTimedSelfStatusEffect(p.Status("Status"), p.Float("Duration")),
        ["TimedStatus"] = p => factory.CreateTimedStatusEffect(
            p.Float("Range"), p.Bool("Friendly"), p.Bool("IgnoreSelf"), p.Status("Status"), p.Float("Duration"), p.Text("EffectName", "")),
        ["TimedAoEStatus"] = p => factory.CreateAoETimedStatusEffect(
            p.Float("Range"), p.Bool("Friendly"), p.Bool("IgnoreSelf"), p.Status("Status"), p.Float("Duration"), p.Float("EffectSplashRange")),
        ["AoEDamage"] = p => factory.CreateLargeAoE(p.Float("Range"), p.Float("Ratio"), p.Text("SkillName", "")),
        ["ChillWave"] = p => factory.CreateChillWave(p.Float("Range"), p.Float("Duration"), p.Float("KnockbackDistance", 0)),
        ["TimedEnergyPump"] = p => factory.CreateTimedEnergyPump(p.Float("EnergyGain")),
        ["TimedCatapult"] = p => factory.CreateTimedCatapult(p.Float("Range"), p.Float("TeleportRange")),
        ["TimedAlchemist"] = p => factory.CreateAlchemist(
            p.Bool("Explodes"), p.Float("FireWeight"), p.Float("FireRatio"), p.Float("HealWeight"), p.Float("HealRatio"), p.Float("SlowWeight")),
        ["TimedTransformUnit"] = p => factory.CreateTimedTransformUnit(
            p.Text("UnitId"), p.Int("RarityBonus"), p.Bool("FlipSides"), p.Text("EffectName", "")),
        ["TimedTransformUnitAoE"] = p => factory.CreateTimedTransformUnitAoE(
            p.Text("UnitId"), p.Int("RarityBonus"), p.Bool("FlipSides"), p.Text("EffectName", ""), AreaOf(p)),

        // Marks whose work is done elsewhere: the unit's own effect or spell is made with the unit.
        ["CastEffect"] = _ => factory.Empty(),
        ["UnitSpell"] = _ => factory.Empty(),
    };

    /// <summary>The kinds that can act on every n-th event. Only their steps count, not when they would act by themselves.</summary>
    private readonly Dictionary<string, Func<PerkRecord, SkillTrigger>> counterKinds = new()
    {
        ["CriticalDamage"] = p => factory.CreateCriticalOnDamage(1, p.Float("Ratio")),
        ["StatusAttack"] = p => factory.CreateStatusEffectOnAttack(p.Status("Status"), 1, p.Float("Duration")),
        ["AoEStatusAttack"] = p => factory.CreateAoEStatusEffectOnAttack(
            p.Status("Status"), p.Float("BonusRange"), p.Float("Duration")),
        ["KnockbackOnAttack"] = p => factory.CreateKnockbackOnAttack(p.Float("Distance")),
        ["SpawnUnit"] = p => factory.CreateSpawnUnit(
            p.Text("UnitId"), p.Float("PositionOffset"), p.Int("Count", 1), 0, p.Bool("UsePlayerAsSource", false)),
        ["CastSpell"] = p => factory.CreateCastSpell(p.Text("SpellType")),
        ["TransformUnit"] = p => factory.CreateTransformUnit(
            p.Text("UnitId"), p.Int("RarityBonus"), p.Bool("FlipSides"), p.Text("EffectName", "")),
        ["TransformUnitAoE"] = p => factory.CreateTransformUnitAoE(
            p.Text("UnitId"), p.Int("RarityBonus"), p.Bool("FlipSides"), p.Text("EffectName", ""), AreaOf(p)),
    };

    /// <summary>
    /// Gathers the five area keys for TransformUnitAoE in both tables and for
    /// TimedTransformUnitAoE, so a key changed here changes for all three. It has to stay static,
    /// because field initializers, including the functions inside them, cannot use instance
    /// methods. The arguments go by position and the last three are all booleans: swapping
    /// "Random", "Friendly" and "CenterAroundTarget" would still compile and quietly change whom
    /// the perk hits.
    /// </summary>
    private static TransformArea AreaOf(PerkRecord p) => new(
        p.Float("Range"), p.Int("Count"), p.Bool("Random"), p.Bool("Friendly"), p.Bool("CenterAroundTarget"));

    /// <summary>
    /// Union drops duplicates, so a name in both tables, such as CastSpell, comes out once. A name
    /// found here is therefore no proof that both creating methods take it: AoEStatusAttack is
    /// known to CreateWithCounter only, and LifeLeech to Create only. The sequence is worked out
    /// anew each time it is enumerated.
    /// </summary>
    public IEnumerable<string> Names => kinds.Keys.Union(counterKinds.Keys);

    /// <summary>
    /// Finds the builder and runs it at once on the same record. No builder in this table reads
    /// "Counter", so a counted perk sent here would act without counting. The keys can differ
    /// between the tables even for the same type: CriticalDamage with a "Chance" of 0.2 and a
    /// "BonusDamageRatio" of 0.5 calls CreateCriticalOnDamage(0.2, 0.5) here, while the counted
    /// kind reads "Ratio" and always passes a chance of 1, since the counter already decides when
    /// it acts.
    /// </summary>
    public SkillTrigger Create(PerkRecord perk) => Find(kinds, perk)(perk);

    /// <summary>A perk that acts each time its event has happened "Counter" times, or with "Once" only the first time.</summary>
    public SkillTrigger CreateWithCounter(PerkRecord perk) => factory.CombineEffectWithCounter(
        Find(counterKinds, perk)(perk).Effects, perk.Int("Counter"), perk.Bool("Once", false));

    /// <summary>
    /// The parameter hides the field of the same name, which lets one method serve both tables. A
    /// missing type gives null from GetValueOrDefault, and that becomes an exception naming the
    /// type, before any other key is read. This is why marks such as CastEffect and UnitSpell need
    /// entries although they only return an empty trigger: without them, a unit with such a perk
    /// could not have it created. An unknown aura throws the same exception type, but later, from
    /// inside the builder, and its message is the aura's name.
    /// </summary>
    private static Func<PerkRecord, SkillTrigger> Find(
        Dictionary<string, Func<PerkRecord, SkillTrigger>> kinds, PerkRecord perk) =>
        kinds.GetValueOrDefault(perk.Text("Type")) ?? throw new NotSupportedException(perk.Text("Type"));
}
