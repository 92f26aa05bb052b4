/*
 * Turns a card's definition, level and perks into the numbers that a battle runs on. Three public
 * entries serve the player's own cards, another player's cards and scripted opponents; each goes
 * through the same private Create and then adds the progression ratio, and the scripted entry
 * finally applies its modifiers and overrides. Create calls itself for the units that a card's
 * perks summon, passing on the chain of summoners so that it ends. The perk list, trimmed once,
 * drives the summons, the spells, the manual effect and the last changes to the stats. Exceptions
 * thrown here reach BattleConfig, which leaves out a deck's bad card or refuses a scripted team.
 */
using Ostrel.Logic.Battle.Rules.Skills.Kinds;
using static Ostrel.Logic.Battle.Engine.Setup.Rounding;

namespace Ostrel.Logic.Battle.Engine.Setup;

/// <summary>Makes the stats that a battle uses for a card and its units, from the card's definition, level and perks.</summary>
public sealed class UnitStatsFactory(IData data, CustomSettings settings)
{
    /// <summary>Coefficients and overrides up to this are taken as not given.</summary>
    private const float NotGiven = 0.001f;

    /// <summary>
    /// Compared with a spell's type, which has lost its number, so names stand here without one:
    /// "Shield1" is found as "Shield".
    /// </summary>
    private static readonly string[] FriendlySpells = ["Healing", "Battlerage", "Invulnerability", "Shield"];
    private static readonly string[] Structures = ["Wall1", "Mine1", "Portal1"];

    /// <summary>
    /// BattleConfig builds another decoder for its patterns. Bits are given out in the order of the
    /// keywords, so masks of the two agree because both read the same data.
    /// </summary>
    private readonly KeywordDecoder keywordDecoder = new(data);

    /// <summary>One of the player's own cards.</summary>
    public UnitStats CreateUnit(CardInfo card) =>
        WithProgression(CreateUnitFromDefinition(card.Definition, card.EquippedPerks, card.Level), card.Definition, card.Level);

    /// <summary>A card of another player's team.</summary>
    /// <param name="withPerks">With the equipped perks, which computer-played teams go without.</param>
    public UnitStats CreateEnemyPvpUnit(PublicUnit unit, bool withPerks = false)
    {
        var definition = data.Units[unit.Id];
        return WithProgression(CreateUnitFromDefinition(definition, withPerks ? unit.EquippedPerks : [], unit.Level), definition, unit.Level);
    }

    /// <summary>A card of a scripted opponent.</summary>
    public UnitStats CreateEnemyUnit(EnemyDefinition.EnemyUnit unit, float powerCoef)
    {
        var definition = data.Units[unit.UnitId];
        var stats = WithProgression(CreateUnitFromDefinition(definition, unit.ExtraPerks ?? [], unit.Level), definition, unit.Level);
        // A coefficient of 0.001 or less, negatives included, counts as 1, so a team that names
        // none keeps its strength.
        var coef = powerCoef > NotGiven ? powerCoef : 1;
        // With a coefficient of 1.2, a modifier of 1.5 and an attack of 100 the result is 180. The
        // modifiers have no such threshold: 0 gives an attack or health of 0.
        stats.Attack = ToNearest(coef * (unit.DamageModifier * stats.Attack));
        stats.Health = ToNearest(coef * (unit.HealthModifier * stats.Health));
        // Here 0 means not given. The overrides replace finished values, so the card cost
        // coefficient, the movement setting and the "Prepared" perk have no effect on what is
        // overridden. The cooldown is given in seconds and kept in milliseconds.
        if (unit.EnergyOverride != 0)
            stats.Cost = unit.EnergyOverride;
        if (unit.CooldownOverride != 0)
            stats.SummonCooldown = unit.CooldownOverride * 1000;
        if (unit.MovementSpeedOverride > NotGiven)
            stats.Speed = unit.MovementSpeedOverride / 1000;
        stats.HPBar = unit.UnitClass != EnemyDefinition.EnemyUnit.UnitClasses.Regular;
        stats.AIWeightModifier = unit.WeightModifier > NotGiven ? unit.WeightModifier : 1;
        return stats;
    }

    /// <summary>
    /// Starts with an empty chain of summoners and leaves ProgressionRatio unset; the callers above
    /// add it with WithProgression.
    /// </summary>
    public UnitStats CreateUnitFromDefinition(UnitDefinition definition, IReadOnlyList<string> extraPerks, int cardLevel) =>
        Create(definition, extraPerks, cardLevel, []);

    /// <param name="summoners">Who calls the unit, from the card on.</param>
    private UnitStats Create(UnitDefinition definition, IReadOnlyList<string> extraPerks, int cardLevel, string[] summoners)
    {
        // Limits the level from above only. Stats, stars and the ratio for summons all follow from
        // this limited level.
        var level = Math.Min(cardLevel, data.Globals.GetMaxUnitLevel(definition.Rarity));
        // Unlocked perks come before the extra ones. The order counts later: the first manual
        // effect found is taken, and the last aura wins.
        var perks = TrimPerks([.. data.Utils.GetUnlockedPerkIds(definition, level), .. extraPerks]);
        var damage = definition.Ranged ? settings.RangedDamage : settings.MeleeDamage;
        // Scales both the range and the projectile speed of ranged units, so a shot across the
        // full range takes the same time whatever the setting.
        var projectileRange = Coef(settings.ProjectileRange);
        var attack = ToNearest(Coef(damage) * data.Utils.ScaleAttack(definition, level));

        // Cost is cut toward zero and then kept at 1 or more: a coefficient of 0.5 turns 5 into 2,
        // and 1 into 1. Random decks with a fast cooldown give every card that same cooldown in
        // place of its own. Count is the definition's limit when limited usage is enabled,
        // otherwise -1. An unknown unit type makes Enum.Parse throw an ArgumentException, which
        // BattleConfig treats as a bad card.
        var stats = new UnitStats
        {
            Name = definition.Name,
            Id = definition.PrototypeId,
            OriginalId = definition.Id,
            Level = level,
            Stars = data.Utils.GetStarsFromLevel(level, definition.Rarity),
            Attack = attack,
            Health = data.Utils.ScaleHealth(definition, level),
            Range = definition.Ranged ? definition.Range * projectileRange : definition.Range,
            Speed = definition.MovementSpeed / 1000 * Coef(settings.Movement),
            AttackCooldown = ToMilliseconds(definition.AttackCooldown),
            AttackTiming = ToMilliseconds(definition.AttackSpeed),
            AttackTimingEnd = ToMilliseconds(definition.AttackDuration),
            StunDuration = ToMilliseconds(definition.StunDuration),
            SummonCooldown = data.RandomDecks is { Enabled: true, FastCooldown: > 0 } random
                ? ToMilliseconds(random.FastCooldown)
                : (int)(definition.Cooldown * 1000),
            AICooldown = ToMilliseconds(definition.PowerScore),
            Ranged = definition.Ranged,
            ProjectileSpeed = definition.ProjectileSpeed / 1000 * projectileRange,
            Splash = definition.Splash,
            SplashRange = definition.SplashRange,
            TimeCoefAttack = 1,
            TimeCoefMovement = 1,
            Count = settings.LimitedUsage?.Enabled == true ? definition.UsageLimit : -1,
            Cost = Math.Max(1, (int)(Coef(settings.CardCost) * data.Utils.ScaleCost(definition, level, extraPerks))),
            Targettable = !IsShrouded(definition),
            EffectOnly = data.Spells.ContainsKey(definition.PrototypeId),
            Perks = perks,
            BuilderRange = definition.BuilderRange,
            AIWeightModifier = 1,
            AIHint = CalculateAIHint(definition),
            TraitMask = TraitDecoder.GetTraitForFaction(definition.Faction)
                | TraitDecoder.GetTraitForSize(definition.UnitSize)
                | TraitDecoder.GetTraitForRarity(definition.Rarity),
            KeywordMask = keywordDecoder.DecodeKeywords(definition.Keywords),
            Structure = Structures.Contains(definition.Id),
            UnitType = Enum.Parse<UnitTypes>(definition.UnitType),
        };
        // A spell card names its spell in its first perk, so the order of the definition's perks
        // matters and an empty list throws.
        if (data.Spells.ContainsKey(definition.Id))
            stats.EffectStats = CreateSkill(level, definition.Perks[0].Perk, definition.Rarity);
        // Has to come before UpdateStatsFromPerks, where "_SummonUnit" also sets EffectStats and
        // would hide a missing spell.
        if (stats is { EffectOnly: true, EffectStats: null })
            throw new NotSupportedException($"The spell card {definition.Id} names no spell.");

        // The ratio carries the card's level over to units and spells of other rarities, which
        // have their own number of levels.
        var ratio = data.Utils.GetRatioFromLevel(definition.Rarity, level);
        stats.SummonableUnits = CreateSummons([.. summoners, definition.Id], perks, ratio);
        stats.CastableEffects = CreateCastableEffects(perks, ratio);
        if (ScanForIdsInPerks(perks, FindCastEffect).FirstOrDefault() is { } skillId)
            stats.ManualEffect = CreateUnitCastEffect(skillId, attack);
        // Runs last because "_SummonUnit" copies the finished cost, count and cooldown into its
        // effect.
        UpdateStatsFromPerks(stats);
        return stats;
    }

    private UnitStats WithProgression(UnitStats stats, UnitDefinition definition, int level)
    {
        stats.ProgressionRatio = CalculateProgressionRatio(level, definition);
        return stats;
    }

    /// <summary>
    /// The cast keeps the fraction of the division, and the switch applies to the rarity alone. A
    /// rare card at level 5 of 10 gets 0.5 + 0.1 = 0.6.
    /// </summary>
    private float CalculateProgressionRatio(int level, UnitDefinition definition) =>
        (float)level / data.Globals.GetMaxUnitLevel(definition.Rarity) + definition.Rarity switch
        {
            Rarities.Rare => 0.1f,
            Rarities.Epic => 0.2f,
            Rarities.Legendary => 0.3f,
            Rarities.Ultimate => 0.4f,
            _ => 0,
        };

    /// <summary>Without the perks that another one of the list replaces.</summary>
    private List<string> TrimPerks(List<string> perks)
    {
        // Collected from the whole list before anything is removed, so chains work: where B
        // replaces A and C replaces B, only C is left. A perk listed twice stays twice.
        var replaced = perks.Select(perk => data.Perks[perk].ReplacesPerk).ToHashSet();
        perks.RemoveAll(replaced.Contains);
        return perks;
    }

    /// <summary>
    /// Makes the unit untargettable. "ManualBomb" is looked for among the definition's own perks,
    /// whatever the card's level, and not among extra ones.
    /// </summary>
    private static bool IsShrouded(UnitDefinition definition) => definition.PrototypeId switch
    {
        "Mine1" or "Barrel1" => true,
        "Suicider1" => definition.Perks.Exists(perk => perk.Perk == "ManualBomb"),
        _ => false,
    };

    private List<UnitStats> CreateSummons(string[] summoners, List<string> perks, float ratio)
    {
        List<UnitStats> summons = [];
        foreach (var unitId in ScanForIdsInPerks(perks, FindSummonable))
        {
            // Stops endless recursion. If A summons B and B summons A, B is made with the chain A,
            // B and its summons of A is dropped. The chain belongs to one branch, so the same unit
            // may still appear under different summoners.
            if (summoners.Contains(unitId))
            {
                Logging.Get("default").Error($"{summoners[^1]} summons {unitId}, which it comes from itself: left out.");
                continue;
            }
            var definition = data.Units[unitId];
            // A summoned unit gets no extra perks, just those its own level unlocks.
            summons.Add(Create(definition, [], data.Utils.GetLevelFromRatio(definition.Rarity, ratio), summoners));
        }
        return summons;
    }

    private List<EffectStats> CreateCastableEffects(List<string> perks, float ratio)
    {
        List<EffectStats> effects = [];
        foreach (var spellId in ScanForIdsInPerks(perks, FindCastSpell).Where(data.Spells.ContainsKey))
        {
            // A castable spell needs an entry in Units as well as in Spells: its rarity and cost
            // come from there.
            var rarity = data.Units[spellId].Rarity;
            if (CreateSkill(data.Utils.GetLevelFromRatio(rarity, ratio), spellId, rarity) is { } effect)
                effects.Add(effect);
        }
        return effects;
    }

    /// <summary>The spell of a card, or none when there is no such spell.</summary>
    private EffectStats? CreateSkill(int level, string skillId, string rarity)
    {
        // The first run of letters is the type: "Healing2" gives "Healing". An id of letters alone
        // means the first version, so "Healing" is looked up as "Healing1".
        var type = string.Concat(skillId.SkipWhile(c => !char.IsAsciiLetter(c)).TakeWhile(char.IsAsciiLetter));
        var id = type == skillId ? type + "1" : skillId;
        if (!data.Spells.TryGetValue(id, out var spell))
            return null;
        return new EffectStats
        {
            Id = id,
            Name = spell.Name,
            Type = type,
            Friendly = FriendlySpells.Contains(type),
            VisualLevel = data.Utils.GetStarsFromLevel(level, rarity),
            Cost = data.Utils.ScaleCost(data.Units[id], level),
            Power = data.Utils.ScaleSkillAttack(level, spell.Value, rarity),
            ChargeUpTime = 2000,
            Duration = ToMilliseconds(data.Utils.ScaleSpellTime(spell, level)),
            Count = -1,
            Cooldown = ToMilliseconds(data.Utils.ScaleSpellCooldown(spell, level)),
            Range = data.Utils.ScaleSpellAoE(spell, level),
            Positional = type == "Hurricane",
        };
    }

    /// <summary>The effect that the player fires by hand from a unit, as its construct describes it.</summary>
    private EffectStats CreateUnitCastEffect(string skillId, int attack)
    {
        // Fields missing from the construct fall back to the full attack as power, a pulse every
        // 500 ms, and no duration, cooldown or radius. Power is cut, not rounded: a ratio of 0.75
        // on 50 gives 37.
        var perk = new PerkRecord(data.PerkConstructs[skillId]);
        var autoaim = perk.Bool("AutoAim");
        return new EffectStats
        {
            Id = skillId,
            Name = skillId,
            Type = skillId,
            Friendly = FriendlySpells.Contains(skillId),
            Power = (int)(perk.Float("Ratio", 1) * attack),
            VisualLevel = 1,
            Duration = ToMilliseconds(perk.Float("Duration", 0)),
            Cooldown = ToMilliseconds(perk.Float("Cooldown", 0)),
            Frequency = ToMilliseconds(perk.Float("Frequency", 0.5f)),
            Count = -1,
            Range = perk.Float("Radius", 0),
            Autoaim = autoaim,
            Positional = !autoaim,
            LogicOnly = skillId == "MeteorSwarm",
        };
    }

    /// <summary>The effect by which a card is placed at a chosen position.</summary>
    private static EffectStats CreateSummonUnitEffectStats(UnitStats stats) => new()
    {
        Id = EffectStats.SUMMON_UNIT,
        Name = EffectStats.SUMMON_UNIT,
        Type = EffectStats.SUMMON_UNIT,
        Friendly = true,
        Positional = true,
        Duration = 50,
        Cost = stats.Cost,
        Count = stats.Count,
        Cooldown = stats.SummonCooldown,
        Extras = stats,
    };

    /// <summary>
    /// Counts the definition's perks whether or not the level has unlocked them. A splash unit with
    /// "Healer1" and no hint in its construct gets 2 + 0.5 = 2.5.
    /// </summary>
    private float CalculateAIHint(UnitDefinition definition) =>
        definition.Perks.Aggregate(definition.Splash ? 2f : 1, (hint, perk) => hint + GetPerkBonus(perk.Perk));

    private float GetPerkBonus(string perk)
    {
        var bonus = perk switch
        {
            "Sniper1" => 1,
            "Healer1" or "Boomerang1" or "Mortar1" => 0.5f,
            "Healing_Aura" or "Fire_Aura" or "Molerider1" or "Molerider2" => 0.3f,
            _ => 0,
        };
        // The construct's own hint is added to the fixed bonus and does not replace it.
        return data.PerkConstructs.TryGetValue(perk, out var construct) ? new PerkRecord(construct).Float("Hint", 0) + bonus : bonus;
    }

    /// <summary>What perks change about the card itself, in the order of its perks.</summary>
    private static void UpdateStatsFromPerks(UnitStats stats)
    {
        // Bonuses are summed before they are applied, so "Quick" twice gives 1.6, not 1.69. Perks
        // without a case below change nothing here.
        float movement = 1, attack = 1;
        foreach (var perk in stats.Perks)
        {
            switch (perk)
            {
                case "Shieldwall1" or "Shieldwall2" or "_Protector":
                    stats.ProjectileBlocker = true;
                    break;
                case "Prepared":
                    // Works on the current value, so repetitions multiply: 10000 becomes 7500,
                    // then 5625.
                    stats.SummonCooldown = ToNearest(stats.SummonCooldown * 0.75f);
                    break;
                case "#Spawn":
                    stats.CanLeaveBattlefield = true;
                    stats.Spawn = true;
                    break;
                case "Boomerang1":
                    stats.ProjectilePenetrating = true;
                    stats.ProjectileLooping = true;
                    break;
                case "Healing_Aura":
                    stats.Aura = AuraTypes.HealingAura;
                    break;
                case "Fire_Aura":
                    stats.Aura = AuraTypes.FireAura;
                    break;
                case "Dark_Breath":
                    stats.Aura = AuraTypes.CustomPulsingAura;
                    break;
                case "Quick":
                    movement += 0.3f;
                    break;
                case "Tempest":
                    attack += 0.2f;
                    break;
                case "Molerider1" or "Molerider2" or "ManualBomb" or "Moving_Front":
                    stats.CanLeaveBattlefield = true;
                    break;
                case "_SummonUnit":
                    stats.Placeable = true;
                    // Replaces any effect set before. Its Extras point back to these same stats,
                    // so code that walks through both must not follow the circle.
                    stats.EffectStats = CreateSummonUnitEffectStats(stats);
                    break;
                case "Fragile":
                    stats.Fragile = true;
                    break;
                case "Featherweight":
                    stats.Featherweight = true;
                    break;
            }
        }
        stats.TimeCoefMovement *= movement;
        stats.TimeCoefAttack *= attack;
    }

    /// <summary>The ids that the perks' constructs name, without repetitions. A composition counts by its parts.</summary>
    private IEnumerable<string> ScanForIdsInPerks(List<string> perks, Func<PerkRecord, string> find) => perks
        .Where(data.PerkConstructs.ContainsKey)
        .Select(perk => new PerkRecord(data.PerkConstructs[perk]))
        .SelectMany(perk => perk.Has("Composition") ? perk.Members("Composition") : [perk])
        .Select(find)
        .Where(id => id.Length > 0)
        .Distinct();

    /// <summary>
    /// An empty result means that the perk calls no unit, and ScanForIdsInPerks drops it. A new
    /// construct type that brings units must be listed here, or its unit will be missing from
    /// SummonableUnits.
    /// </summary>
    private static string FindSummonable(PerkRecord perk) => perk.Text("Type", "") switch
    {
        "TimedSpawnUnit" or "SpawnUnit" or "TransformUnit" or "TimedTransformUnit" or "TransformUnitAoE" or "TimedTransformUnitAoE" =>
            perk.Text("UnitId", ""),
        _ => "",
    };

    private static string FindCastSpell(PerkRecord perk) =>
        perk.Text("Type", "") is "TimedCastSpell" or "CastSpell" ? perk.Text("SpellType", "") : "";

    private static string FindCastEffect(PerkRecord perk) =>
        perk.Text("Type", "") is "CastEffect" ? perk.Text("SkillName", "") : "";

    /// <summary>
    /// A missing setting is neutral. One that is present counts as it stands, so a coefficient of 0
    /// gives 0, unlike the values checked against NotGiven.
    /// </summary>
    private static float Coef(GenericCoefSetting? setting) => setting?.Coef ?? 1;
}
