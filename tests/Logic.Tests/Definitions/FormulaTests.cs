/*
 * Checks the numbers that DBUtils and Globals work out: unit stats, levels, power, chests, prices
 * and battle rules. Tests of plain formulas share one unchanged TestWorld through Data and Utils
 * and build their units by hand with Unit. Tests that need other tables load a changed world of
 * their own, so the shared one stays as it is. Many expected values follow from the tables in
 * TestWorld and have to be worked out again when those change.
 */
using System.Text.Json.Nodes;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Tests.Player;

namespace Ostrel.Logic.Tests.Definitions;

/// <summary>The expected values are worked out by hand from the rules.</summary>
public sealed class FormulaTests
{
    /// <summary>Reports tell of the mean rarity of a team, to which a unit of no known one adds nothing.</summary>
    [Fact]
    public void An_unknown_rarity_counts_less_than_the_most_common_one() =>
        Assert.Equal([1, 3, 5, 0, 0], new[] { "Common", "Epic", "Ultimate", "Mythic", "common" }.Select(Rarities.NumberOf));

    /// <summary>
    /// A Common unit of level 1 has 100 damage in the table, so the coefficient 0.025 gives 2.5 and
    /// becomes 2, while 0.035 gives 3.5 and becomes 4.
    /// </summary>
    [Theory]
    [InlineData(0.00005f, 0)] // 0.005 is no attack
    [InlineData(0.005f, 1)] // 0.5 would round to 0, but an attack does at least 1
    [InlineData(0.025f, 2)]
    [InlineData(0.035f, 4)]
    [InlineData(1f, 100)]
    public void Attack_is_rounded_to_the_nearest_even(float coef, int expected) =>
        Assert.Equal(expected, Utils.ScaleAttack(Unit(attack: coef), 1));

    [Fact]
    public void Perks_count_once_for_each_time_they_are_there()
    {
        var unit = Unit("Brutalo", "Unnatural_Growth", "Good_for_the_environment");
        Assert.Equal((110, 440, 5), (Utils.ScaleAttack(unit, 2), Utils.ScaleHealth(unit, 2), Utils.ScaleCost(unit, 2)));

        // Level 3 has the two stars that unlock them: 121 x 1.2 = 145.2, 484 x 1.2 = 580.8, 5 x 0.9 = 4.5.
        Assert.Equal((145, 580, 4), (Utils.ScaleAttack(unit, 3), Utils.ScaleHealth(unit, 3), Utils.ScaleCost(unit, 3)));
        // The perk passed in adds to the unit's own: 1 + 0.2 + 0.2. Multiplying 1.2 twice would
        // give 174.
        Assert.Equal(169, Utils.ScaleAttack(unit, 3, ["Brutalo"])); // 121 x 1.4 = 169.4
        Assert.Equal(["Brutalo", "Unnatural_Growth", "Good_for_the_environment"], Utils.GetUnlockedPerkIds(unit, 3));
        Assert.Empty(Utils.GetUnlockedPerkIds(unit, 2));
    }

    /// <summary>
    /// The result is cut, not rounded: 1 x 0.9 = 0.9 becomes 0, so a cheap unit can end up free.
    /// </summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(5, 4)]
    [InlineData(10, 9)]
    public void The_environment_perk_takes_a_tenth_off_the_energy(int cost, int expected)
    {
        var unit = Unit();
        unit.EnergyCost = cost;
        Assert.Equal(expected, Utils.ScaleCost(unit, 1, ["Good_for_the_environment"]));
    }

    [Fact]
    public void Health_is_cut() => Assert.Equal(601, Utils.ScaleHealth(Unit(health: 1.5049f), 1)); // 601.96

    [Fact]
    public void Level_tables_are_read_one_below_the_level()
    {
        // Level 2 reads the second entry of each Common row: 20 from CommonSC, 5 from CommonXp and
        // 4 from CommonCopies.
        Assert.Equal((20, 5, 4), (Utils.GetLevelUpPrice(2, "Common"), Utils.GetLevelUpXpGain(2, "Common"), Utils.GetLevelUpCount(2, "Common")));
        // CommonEvo is 1, 1, 2, so two stars are first reached at level 3. No level has seven,
        // which gives 0.
        Assert.Equal((2, 3, 0), (Utils.GetStarsFromLevel(3, "Common"), Utils.GetLevelFromStars(2, "Common"), Utils.GetLevelFromStars(7, "Common")));
        // The ratio is taken of the highest level, 3: 0.7 x 3 = 2.1 is cut to 2, and 0.1 x 3 = 0.3
        // is raised to level 1.
        Assert.Equal((2 / 3f, 2, 1), (Utils.GetRatioFromLevel("Common", 2), Utils.GetLevelFromRatio("Common", 0.7f), Utils.GetLevelFromRatio("Common", 0.1f)));
        // Level 4 would need a fourth entry. Unit prices throw past the end of the table, while
        // the character's attack below stays at its last entry, 7.
        Assert.Throws<ArgumentOutOfRangeException>(() => Utils.GetLevelUpPrice(4, "Common"));
        Assert.Equal((5, 7, 7), (Utils.ScaleCharacterAttack(1), Utils.ScaleCharacterAttack(3), Utils.ScaleCharacterAttack(9)));
    }

    [Fact]
    public void Spells_grow_with_the_level()
    {
        var archer = Data.Units["Archer1"];
        // Each value is the base plus its coefficient for every level above the first. At level 3
        // the area is 2 + 2 x 0.5 = 3, the cooldown 10 - 2 = 8 and the time 3 + 2 = 5.
        Assert.Equal((3f, 8f, 5f), (Utils.GetSpellAreaOfEffect(archer, 3), Utils.GetSpellCooldown(archer, 3), Utils.GetSpellDuration(archer, 3)));
        // The 222 is the Rare damage of level 2; the archer's own damage coefficient of 0.5 plays
        // no part.
        Assert.Equal(333, Utils.ScaleSkillAttack(archer, 2)); // 222 x 1.5
        // Levels outside the table are held to its ends: 0 counts as 1, and 9 as 3, where 121 x
        // 1.5 = 181.5 is cut to 181. A skill does at least 1, even with a value of 0.
        Assert.Equal((150, 181, 1), (Utils.ScaleSkillAttack(0, 1.5f, "Common"), Utils.ScaleSkillAttack(9, 1.5f, "Common"), Utils.ScaleSkillAttack(1, 0, "Common")));
    }

    /// <summary>
    /// The parts are added up and the sum is cut. The first case is 1.11 + 13.76 = 14.87, so 14;
    /// the reach of 27.8 makes it 42.67, so 42. In the fifth case offence is 1 / (2 - 1.5) = 2,
    /// which gives 15.76, so 15.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 1, 0, 1, 14)] // offence 1 / (2.4 - 1.5), defence 13.76 for four blows
    [InlineData(1, 1, 6, 0, 1, 42)] // reach 27.8
    [InlineData(1, 1, 6, 2, 1, 73)] // splash 31.0
    [InlineData(4, 1, 1, 0, 1, 48)] // one blow kills: -25 ln 0.3 + 5.1
    [InlineData(1.5, 1, 1, 0, 1, 15)] // 1.6 blows' time: no less than 2
    [InlineData(5, 1, 1, 0, 1, 54)] // less than one blow: -25 ln 0.24 + 5.1
    [InlineData(1, 0.5, 1, 0, 1, 3)] // two blows: defence 2.81
    [InlineData(1, 0.25, 1, 0, 1, 1)] // one blow: defence 0.07
    [InlineData(1, 1, 1, 0, 0, 30)] // a blow without time has no score: the spell formula's
    public void Power_weighs_offence_defence_reach_and_splash(float attack, float health, float range, int splash, float cycle, int expected)
    {
        var data = TestWorld.Load(w =>
        {
            var knight = w["Minions"]!["Knight1"]!;
            (knight["Damage"], knight["Health"], knight["Range"], knight["SplashRange"], knight["AttackSpeed"]) = (attack, health, range, splash, cycle);
        });
        Assert.Equal(expected, data.Utils.CalculateUnitPowerOrsk("Knight1", 1));
    }

    /// <summary>
    /// Epic has no stat tables in this world, so a spell's power cannot come from them; it depends
    /// on rarity and level.
    /// </summary>
    [Theory]
    [InlineData("Common", 1, 30)]
    [InlineData("Common", 2, 31)]
    [InlineData("Common", 40, 100)]
    [InlineData("Epic", 20, 110)]
    public void Spells_have_a_power_of_their_own(string rarity, int level, int expected)
    {
        var data = TestWorld.Load(w => (w["Minions"]!["Knight1"]!["Type"], w["Minions"]!["Knight1"]!["Rarity"]) = ("Spell", rarity));
        Assert.Equal(expected, data.Utils.CalculateUnitPowerOrsk("Knight1", level));
        // An empty slot in a team adds nothing, so two equal units have twice the power of one.
        PublicUnit?[] team = [new() { Id = "Knight1", Level = level }, null, new() { Id = "Knight1", Level = level }];
        Assert.Equal(2 * expected, data.Utils.CalculateTeamPowerOrsk(team));
    }

    [Fact]
    public void Missions_are_numbered_and_ordered_along_the_map()
    {
        // Numbers run on across leagues but may leave gaps: pve2 is 2, and pve3, the first of
        // league 2, is 21. An unknown mission gives -1.
        Assert.Equal([1, 2, 21, -1], new[] { "pve1", "pve2", "pve3", "pve9" }.Select(Utils.GetMissionNumber));
        Assert.True(Utils.IsMissionAfter("pve3", "pve2"));
        Assert.False(Utils.IsMissionAfter("pve1", "pve2"));
        Assert.False(Utils.IsMissionAfter("pve2", "pve2"));
    }

    [Fact]
    public void Available_units_are_in_the_game_reached_and_not_ignored()
    {
        var data = TestWorld.Load(w =>
        {
            w["Minions"]!["Archer1"]!["UnlockedInGame"] = "pve2";
            w["Minions"]!["Knight1"]!["UnlockedInLeague"] = 2;
            w["Keywords"] = new JsonObject { ["Armed"] = new JsonArray("Knight1", "Archer1") };
        });
        string[] Available(string mission, int league, params string[] ignored) =>
            [.. data.Utils.GetAllAvailableUnitsWithKeyword("Armed", mission, league, ignored).Select(u => u.Id)];
        // A unit unlocked in a mission is there only once the player is past it, so Archer1 is
        // missing at pve2 itself. A league is enough as soon as it is reached.
        Assert.Equal(["Knight1", "Archer1"], Available("pve3", 2));
        Assert.Equal(["Knight1"], Available("pve2", 2));
        Assert.Equal(["Archer1"], Available("pve3", 1));
        Assert.Equal(["Archer1"], Available("pve3", 2, "Knight1"));
    }

    [Fact]
    public void Chests_scale_with_the_league_and_hint_at_what_they_hold()
    {
        var data = TestWorld.Load(w =>
        {
            w["ChestProgression"] = JsonNode.Parse("""{ "Gold": [ "gold1", "gold2" ] }""");
            w["ItemListDefs"] = JsonNode.Parse("""{ "commons": { "RarityHint": "Common" }, "rares": { "RarityHint": "Rare" } }""");
            w["ChestContent"] = JsonNode.Parse("""
                { "gold1": [
                  { "ItemList": "commons", "MinAmount": 3, "IncludeChance": 1 }, { "ItemList": "commons", "MinAmount": 2, "IncludeChance": 1 },
                  { "ItemList": "commons", "MinAmount": 9, "IncludeChance": 0.5 }, { "ItemList": "rares", "MinAmount": 1, "IncludeChance": 0.1 },
                  { "ItemList": "unknown", "MinAmount": 1, "IncludeChance": 1 } ] }
                """);
        });
        var player = new TestPlayer(data);
        Assert.Equal("gold1", data.Utils.GetScaledChestId("Gold", player.User));
        // The list has only two chests, so a league index of 5 takes the last of them. A chest
        // without a progression gives an empty id.
        player.Profile.HighestLeagueIndexes = new() { ["arena"] = 5 };
        Assert.Equal(("gold2", ""), (data.Utils.GetScaledChestId("Gold", player.User), data.Utils.GetScaledChestId("Wood", player.User)));

        var hints = data.Utils.GetChestHints("gold1");
        // Every known rarity has an entry, even one that the chest cannot hold, and the unknown
        // item list adds none.
        Assert.Equal(["Common", "Epic", "Legendary", "Rare", "Ultimate"], hints.Keys);
        // Only entries with a chance of 1 are guaranteed: 3 + 2 = 5. The uncertain 9 is left out
        // and sets no Chance flag either, since commons are sure to come anyway. Rares have
        // nothing but an uncertain entry, so only their flag is set.
        Assert.Equal((5, false), (hints["Common"].Guaranteed, hints["Common"].Chance));
        Assert.Equal((0, true), (hints["Rare"].Guaranteed, hints["Rare"].Chance));
        Assert.False(hints["Epic"].Chance);
    }

    [Fact]
    public void Prices_grow_with_the_players_counter()
    {
        var data = TestWorld.Load(w => w["CumulativeCosts"] = JsonNode.Parse("""{ "Retry": [ { "Coef": 0.5, "DirectSC": 1 }, { "DirectHC": 2 } ] }"""));
        var player = new TestPlayer(data);
        Assert.Equal((1, 0), Price(data.Utils.GetDirectCumulativeCost(player.User, "Retry")));
        // The counter picks the row, and past the end the last one holds: 3 gives the second row
        // and its price of 2.
        player.Profile.TimedEffects.Add(new() { EffectType = "Retry", Counter = 3 });
        Assert.Equal((0, 2), Price(data.Utils.GetDirectCumulativeCost(player.User, "Retry")));
        // The 3.5 is the base of 7 x the Coef 0.5; the product 10.5 is cut to 10.
        Assert.Equal((0, 10), Price(data.Utils.GetLinearCumulativeCost(player.User, "Retry", 7))); // 3 x 3.5
        // A discount without a timestamp has no end. The one on SC has no price to lower and
        // leaves the soft cost at 0.
        Assert.Equal((0, 8), Price(data.Utils.GetStoreItemCost(new() { HC = 10, HCDiscount = 2, SCDiscount = 4 })));
        Assert.Equal((0, 10), Price(data.Utils.GetStoreItemCost(new() { HC = 10, HCDiscount = 2, HCDiscountTimestamp = 1 }))); // over since 1970

        static (int Soft, int Hard) Price(Cost cost) => (cost.Soft, cost.Hard);
    }

    [Fact]
    public void Speeds_are_labelled_by_the_first_span_that_holds_them()
    {
        var data = TestWorld.Load(w => w["SpeedTexts"] = JsonNode.Parse("""{ "Walk": [ { "Min": 0, "Max": 2, "Text": "slow" }, { "Min": 2, "Max": 9, "Text": "fast" } ] }"""));
        // Both ends belong to a span, so 2 lies in both and the first wins. A speed outside them
        // all gets an empty text.
        Assert.Equal(["slow", "fast", ""], new[] { 2f, 2.5f, 10f }.Select(v => data.Utils.GetUnitSpeedText("Walk", v)));
    }

    [Fact]
    public void Battle_rules_are_laid_over_each_other()
    {
        // Since "default" is empty here, a rule that no chosen set names has the coefficient 1.
        var data = TestWorld.Load(w => w["CustomSettings"] = JsonNode.Parse("""
            { "default": {}, "Hotseat": { "CardCost": { "Coef": 2 }, "Movement": { "Coef": 2 } }, "pve1": { "CardCost": { "Coef": 3 } },
              "feast": { "Movement": { "Coef": 5 } }, "Map": { "Movement": { "Coef": 6 } }, "Pve": { "Movement": { "Coef": 7 } } }
            """));
        (float, float) Rules(BattleModes mode, string arena, string mission, string eventId = "")
        {
            var rules = data.Utils.SelectBattleSettings(new(mode, arena, mission, eventId));
            return (rules.CardCost!.Coef, rules.Movement!.Coef);
        }
        // The mission's set goes over the mode's, rule by rule: CardCost comes from pve1, while
        // Movement, which pve1 does not name, stays as Hotseat has it.
        Assert.Equal((3, 2), Rules(BattleModes.Hotseat, "arena", "pve1"));
        // The event's set beats the arena's, and in the next case the arena's beats the one for
        // the mode.
        Assert.Equal((1, 5), Rules(BattleModes.Pve, "Map", "", "feast"));
        Assert.Equal((1, 6), Rules(BattleModes.Pve, "Map", "pve2"));
        // A Pvp battle takes the "Pve" set too.
        Assert.Equal((1, 7), Rules(BattleModes.Pvp, "arena", ""));
        // When no set applies, the default object itself is returned, not a copy, so a caller must
        // not change it.
        Assert.Same(data.CustomSettings["default"], data.Utils.SelectBattleSettings(new(BattleModes.Sync, "arena", "")));
    }

    /// <summary>
    /// Fractions are cut towards zero. Text with a thousands separator is not read as a number and
    /// leaves the default of 10.
    /// </summary>
    [Theory]
    [InlineData("12", 12)]
    [InlineData("12.9", 12)]
    [InlineData("-3.5", -3)]
    [InlineData("1,000", 10)]
    [InlineData("many", 10)]
    public void Settings_are_numbers_when_they_read_as_one(string written, int expected) =>
        Assert.Equal(expected, new Globals(new() { ["EnergyMax"] = written }).EnergyMax);

    [Fact]
    public void Settings_of_the_wrong_kind_or_none_leave_the_default()
    {
        // 0.5 counts as off, and a number given for a text setting leaves its default, here
        // "FreeChestBronze".
        var settings = new Globals(new()
        {
            ["ShowInterstitialsBeforeBattle"] = "0.5",
            ["ShowInterstitialsAfterBattle"] = "2",
            ["UseGen2AI"] = "2",
            ["FreeChestId"] = "77",
            ["ArenaLockedLevelOrMission"] = "pve2",
            ["ShopLockedLevelOrMission"] = "7",
        });
        Assert.Equal((false, true, true), (settings.ShowInterstitialsBeforeBattle, settings.ShowInterstitialsAfterBattle, settings.ShowInterstitialsUnpauseBattle));
        Assert.Equal((false, true, "FreeChestBronze"), (settings.UseGen2AI, settings.PerfectTargetting, settings.FreeChestId));
        Assert.Equal((30, 0.009f, 25), (settings.SpeedUpBeginTime, settings.EnergyRechargeSpeedMs, settings.GetMaxUnitLevel("Epic")));
        // A lock is either a mission or a level: text that is no number becomes the only mission
        // with level 0, and a number becomes the level with no missions.
        Assert.Equal((0, "pve2"), (settings.ArenaLockedLevelOrMission.Level, settings.ArenaLockedLevelOrMission.Missions.Single()));
        Assert.Equal((7, 0), (settings.ShopLockedLevelOrMission.Level, settings.ShopLockedLevelOrMission.Missions.Count));
        // This setting has no default. Its absence shows only when it is read, not when Globals is
        // built.
        Assert.Throws<KeyNotFoundException>(() => settings.MaxOstrelLevel);
    }

    private static Data Data { get; } = TestWorld.Load();
    private static DBUtils Utils => Data.Utils;

    private static UnitDefinition Unit(float attack = 1, float health = 1) =>
        new() { Id = "Knight1", Rarity = "Common", AttackCoef = attack, HealthCoef = health, EnergyCost = 5 };

    private static UnitDefinition Unit(params string[] perks)
    {
        // With no arguments C# prefers the overload with optional numbers to one whose params
        // array must be expanded, so this does not call itself.
        var unit = Unit();
        // Two stars come at level 3 in the Common table, so these perks are locked at levels 1 and
        // 2.
        unit.Perks = [.. perks.Select(id => new UnitPerk { Perk = id, Star = 2 })];
        return unit;
    }
}
