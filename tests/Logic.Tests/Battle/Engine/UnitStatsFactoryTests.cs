/*
 * Tests how UnitStatsFactory turns definitions, perks and settings into the UnitStats that a
 * battle uses. Most tests fill a small Data of their own: Unit makes a plain definition, AddPerk
 * adds a perk with its JSON construct, and Create registers the extra perks and runs a new factory
 * at level 1. The last test goes through BattleConfig instead, to see what becomes of cards that
 * the factory cannot make.
 */
using System.Text.Json;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Setup;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Logic.Tests.Battle.Engine;

public class UnitStatsFactoryTests
{
    /// <summary>
    /// xUnit makes a new instance of the class for every test, so units and perks added here do not
    /// reach other tests. UnitStats and Spells are the shared tables and must not be changed.
    /// </summary>
    private readonly Data data = new()
    {
        Globals = new(new() { ["MinionMaxLevelCommon"] = "4", ["MinionMaxLevelEpic"] = "10" }),
        UnitStats = TestBattle.Data.UnitStats,
        Spells = TestBattle.Data.Spells,
    };

    [Fact]
    public void Numbers_are_rounded_as_every_machine_rounds_them()
    {
        var stats = Create(Unit(unit =>
        {
            unit.EnergyCost = 10;
            unit.AttackSpeed = 0.0005f;
            unit.AttackCooldown = 1.0005f;
            unit.AttackDuration = 0.0015f;
            unit.Cooldown = 1.9999f;
            unit.MovementSpeed = 2;
        }), new CustomSettings { CardCost = new() { Coef = 0.9f }, Movement = new() { Coef = 0.5f } });

        // Attack times that fall on half a millisecond go to the even neighbour: 0.5 gives 0,
        // 1000.5 gives 1000 and 1.5 gives 2. The summon cooldown is cut instead, from 1999.9 to
        // 1999. The cost is 10 * 0.9, and the speed 2 * 0.5 per second, which is 0.001 per
        // millisecond.
        Assert.Equal((9, 0, 1000, 2, 1999, 0.001f),
            (stats.Cost, stats.AttackTiming, stats.AttackCooldown, stats.AttackTimingEnd, stats.SummonCooldown, stats.Speed));
    }

    /// <summary>
    /// "Prepared" takes the cooldown from 10000 to 7500, and "_SummonUnit" gives the card an effect
    /// with the cooldown it has at that moment. If "Prepared" comes second, the effect therefore
    /// keeps 10000.
    /// </summary>
    [Theory]
    [InlineData("Prepared", 7500)]
    [InlineData("Prepared,_SummonUnit", 7500)]
    [InlineData("_SummonUnit,Prepared", 10000)]
    public void Perks_change_the_card_in_their_order(string perks, int effectCooldown)
    {
        var stats = Create(Unit(unit => unit.Cooldown = 10), extraPerks: perks.Split(','));

        Assert.Equal(7500, stats.SummonCooldown);
        // Among these cases only "_SummonUnit" contains an underscore, so the name tells whether
        // the card should be placeable.
        Assert.Equal(perks.Contains('_'), stats.Placeable);
        if (stats.Placeable)
            Assert.Equal((effectCooldown, stats), (stats.EffectStats!.Cooldown, stats.EffectStats.Extras));
    }

    [Fact]
    public void Repeated_perks_add_up_and_replaced_ones_go()
    {
        data.Perks["Tempest"] = new() { ReplacesPerk = "Quick" };
        // Two times 0.3 is added to 1; multiplying would give 1.69.
        Assert.Equal(1.6f, Create(Unit(), extraPerks: ["Quick", "Quick"]).TimeCoefMovement, 4);
        // "Tempest" removes "Quick" both before and after it in the list, so the coefficient is
        // back at 1.
        Assert.Equal(1, Create(Unit(), extraPerks: ["Quick", "Tempest", "Quick"]).TimeCoefMovement);
    }

    [Fact]
    public void Units_that_summon_each_other_are_made_once()
    {
        // Hen calls Egg, and Egg calls Hen twice within one composition. Without a stop the
        // factory would go round for ever, so Egg comes out with no summons of its own.
        AddPerk("Call_Egg", """{ "Type": "SpawnUnit", "UnitId": "Egg" }""");
        AddPerk("Call_Hen", """{ "Composition": [ { "Type": "TimedSpawnUnit", "UnitId": "Hen" }, { "Type": "SpawnUnit", "UnitId": "Hen" } ] }""");
        var hen = Unit(unit => (unit.Id, unit.Perks) = ("Hen", [new() { Perk = "Call_Egg", Star = 0 }]));
        var egg = Unit(unit => (unit.Id, unit.Perks) = ("Egg", [new() { Perk = "Call_Hen", Star = 0 }]));
        (data.Units["Hen"], data.Units["Egg"]) = (hen, egg);

        var summoned = Assert.Single(Create(hen).SummonableUnits);
        Assert.Equal("Egg", summoned.OriginalId);
        Assert.Empty(summoned.SummonableUnits);
    }

    [Fact]
    public void A_card_that_cannot_be_made_leaves_the_next_ones_whole()
    {
        AddPerk("Call_Egg", """{ "Type": "SpawnUnit", "UnitId": "Egg" }""");
        AddPerk("Call_Hen", """{ "Type": "SpawnUnit", "UnitId": "Hen" }""");
        data.Units["Hen"] = Unit(unit => (unit.Id, unit.Perks) = ("Hen", [new() { Perk = "Call_Egg", Star = 0 }]));
        var farm = Unit(unit => (unit.Id, unit.Perks) = ("Farm", [new() { Perk = "Call_Hen", Star = 0 }]));
        var factory = new UnitStatsFactory(data, new CustomSettings());

        // Farm needs Hen, and Hen needs Egg, which is not defined yet, so the failure happens two
        // levels down.
        Assert.ThrowsAny<KeyNotFoundException>(() => factory.CreateUnitFromDefinition(farm, [], 1));
        data.Units["Egg"] = Unit(unit => unit.Id = "Egg");

        // It has to be the same factory: had the failed attempt left Hen marked as made, Farm
        // would now come out without it.
        Assert.Equal("Hen", Assert.Single(factory.CreateUnitFromDefinition(farm, [], 1).SummonableUnits).OriginalId);
    }

    [Fact]
    public void A_scripted_unit_takes_its_modifiers_and_overrides()
    {
        data.Units["Orc"] = Unit(unit => (unit.Id, unit.Cooldown, unit.EnergyCost) = ("Orc", 5, 3));
        var factory = new UnitStatsFactory(data, new CustomSettings());
        var plain = factory.CreateUnitFromDefinition(data.Units["Orc"], [], 1);

        var boss = factory.CreateEnemyUnit(new()
        {
            UnitId = "Orc", Level = 1, DamageModifier = 2, HealthModifier = 3, CooldownOverride = 9, MovementSpeedOverride = 4, WeightModifier = 0,
            UnitClass = EnemyDefinition.EnemyUnit.UnitClasses.Boss,
        }, powerCoef: 0);

        // The modifiers multiply the plain values, and the overrides replace them in seconds: 9
        // becomes 9000 ms and 4 becomes 0.004 per millisecond. The cost has no override and stays
        // 3. A WeightModifier of 0 counts as not set and gives 1. The boss class brings the health
        // bar.
        Assert.Equal((2 * plain.Attack, 3 * plain.Health, 3, 9000, 0.004f, 1, true),
            (boss.Attack, boss.Health, boss.Cost, boss.SummonCooldown, boss.Speed, boss.AIWeightModifier, boss.HPBar));
    }

    [Fact]
    public void Cards_that_cannot_be_made_are_left_out_and_a_deck_of_them_is_refused()
    {
        var (known, unknown) = (new PublicUnit { Id = "Knight1", Level = 1 }, new PublicUnit { Id = "Dragon99", Level = 1 });
        var worthless = new PublicUnit { Id = "Archer1", Level = 0 };

        // The unknown id and the card of level 0 are dropped without an error as long as one card
        // is left.
        Assert.Equal(["Knight1"], Configure(known, unknown, worthless).Player.Team.Select(unit => unit.Id));
        Assert.Throws<BattleConfigException>(() => Configure(unknown));
        // Level 99 is out of range for the only card on the left, which leaves that side with an
        // empty deck.
        Assert.Throws<BattleConfigException>(() => TestBattle.Auto(1, TestBattle.Profile(99, "Knight1"), TestBattle.Profile(1, "Knight1")));

        static BattleConfig Configure(params PublicUnit[] team)
        {
            var config = new BattleConfig(TestBattle.Data, TestBattle.DefaultRules);
            var profile = new UserInfo { LastKnownLevel = 1, Units = [.. team] };
            config.InitAutoBattle("arena", profile, profile, TestBattle.Environment, new(1));
            return config;
        }
    }

    private UnitStats Create(UnitDefinition unit, CustomSettings? settings = null, string[]? extraPerks = null)
    {
        foreach (var perk in extraPerks ?? [])
            data.Perks.TryAdd(perk, new PerkDefinition());
        return new UnitStatsFactory(data, settings ?? new CustomSettings()).CreateUnitFromDefinition(unit, extraPerks ?? [], 1);
    }

    private void AddPerk(string id, string construct)
    {
        data.Perks[id] = new PerkDefinition();
        // The element reads from its JsonDocument, so the document must not be disposed here.
        data.PerkConstructs[id] = JsonDocument.Parse(construct).RootElement;
    }

    private static UnitDefinition Unit(Action<UnitDefinition>? change = null)
    {
        var unit = new UnitDefinition
        {
            Id = "Unit", PrototypeId = "Unit", Faction = "Horde", UnitSize = "Normal", UnitType = "Fighter", Rarity = Rarities.Common, AttackCoef = 1, HealthCoef = 1,
        };
        // Comes last, so that a test can override any of the defaults above.
        change?.Invoke(unit);
        return unit;
    }
}
