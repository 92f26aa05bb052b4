/*
 * Casts spells through Factory.CreateEffect into small scenes and reads the outcome from the
 * battle's Story, from effect events or from components. A table of cases covers the effect types
 * that need no more than four bystanders; the tests below it take up what needs a scene of its
 * own, such as movement, moving targets, meteor timing and the forecasts of Logic.Foresee.
 * Forecasts are always asked for before the spell is cast and then compared with what really
 * happens.
 */
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Rules.Effects;

namespace Ostrel.Logic.Tests.Battle.Rules;

/// <summary>Every type of spell and effect, cast by the left side at the middle of the lane.</summary>
public class EffectTests
{
    /// <summary>
    /// Stats of the spell, how long to run, and the whole story expected by then. Whatever else is
    /// told in that time fails the case.
    /// </summary>
    public sealed record EffectCase(EffectStats Effect, int Milliseconds, string Story);

    [Theory]
    [MemberData(nameof(Types))]
    public void Effect_acts(string name)
    {
        // The theory is handed only the key, and the case is looked up here.
        var (effect, milliseconds, story) = Cases[name];
        var battle = new LaneBattle();
        foreach (var (unit, side, position) in new[]
        {
            ("friend", CombatSide.Player, -0.5f), ("far friend", CombatSide.Player, -3f),
            ("foe", CombatSide.Enemy, 0.5f), ("far foe", CombatSide.Enemy, 3f),
        })
        {
            // One friend and one foe stand within 1 of the middle, the other two 3 away, so a
            // wrong reach or side shows in the story. Health of 50 leaves room for healing, and a
            // range of 0 prevents fighting.
            battle.Lookup.Health[battle.Unit(unit, side, position, stats => stats.Range = 0)] = 50;
        }
        battle.Effects.OnEffectEnded += (_, _, stats) => battle.Tell($"{stats.Type} over");
        // Whatever follows a comma in the key only tells variants of one type apart.
        effect.Type = name.Split(',')[0];
        battle.Factory.CreateEffect(CombatSide.Player, 0, effect);
        battle.Run(milliseconds);
        Assert.True(story == battle.Story, $"expected {story}\nbut was  {battle.Story}");
    }

    public static TheoryData<string> Types => [.. Cases.Keys];

    /// <summary>
    /// An effect and the status it gives end separately: Freeze is over within 300 ms while the foe
    /// stays frozen, and Slow ends before the foe loses it. Healing works once a second, so 3000 ms
    /// give 60, 70 and 80, and 900 ms give nothing. A damage zone strikes at least once, even if
    /// its delay of 500 exceeds its duration of 100. GorvakAcid leaves such a zone behind, which
    /// ends under its own name. MeteorStormStrike hits both sides.
    /// </summary>
    private static readonly Dictionary<string, EffectCase> Cases = new()
    {
        ["Healing"] = new(new() { Power = 10, Range = 1, Duration = 3000 }, 4000,
            "friend healed to 60, friend healed to 70, friend healed to 80, Healing over"),
        ["Healing, too short to heal"] = new(new() { Power = 10, Range = 1, Duration = 900 }, 33, "Healing over"),
        ["FirePillar"] = new(new() { Power = 10, Range = 1 }, 150, "foe -10, FirePillar over"),
        ["Meteor"] = new(new() { Power = 60, Range = 1 }, 150, "foe falls, foe -60, Meteor over"),
        ["Lightning"] = new(new() { Power = 10, Range = 1 }, 1030, "foe -10, Lightning over"),
        ["Hurricane"] = new(new() { Duration = 1500 }, 1600, "Hurricane over"),
        ["Slow"] = new(new() { Range = 1, Duration = 500 }, 1500, "foe gets Slow, Slow over, foe loses Slow"),
        ["Freeze"] = new(new() { Range = 1, Duration = 900 }, 300, "foe gets Frozen, Freeze over"),
        ["Poison"] = new(new() { Range = 1, Duration = 2000 }, 2100, "foe gets Poison, Poison over, foe -5, foe -5"),
        ["Shield"] = new(new() { Range = 1, Duration = 900 }, 900, "friend gets Invulnerable, Shield over"),
        ["Battlerage"] = new(new() { Range = 1, Duration = 900 }, 600, "friend gets Berserk, Battlerage over"),
        ["Invulnerability"] = new(new() { Range = 1, Duration = 900 }, 600, "friend gets Invulnerable, Invulnerability over"),
        ["SummonUnit"] = new(new() { Duration = 50, Extras = new UnitStats { Name = "wolf", Health = 1, TimeCoefAttack = 1 } }, 100,
            "wolf joins Player at 0, SummonUnit over"),
        ["GorvakAcid"] = new(new() { Power = 5, Range = 1, Duration = 300 }, 1100,
            "GorvakAcid over, foe -5, foe -5, DamageZone over"),
        ["DamageZone"] = new(new() { Power = 5, Range = 1, Duration = 1000 }, 1200,
            "foe -5, foe -5, foe -5, foe -5, foe -5, DamageZone over"),
        ["DamageZone, over before it begins"] = new(new() { Power = 5, Range = 1, Delay = 500, Duration = 100 }, 1200, "foe -5, DamageZone over"),
        ["MeteorStormStrike"] = new(new() { Power = 5, Range = 1, Duration = 466 }, 500, "friend -5, foe -5, MeteorStormStrike over"),
        ["GroundSpikes"] = new(new() { Power = 10, Range = 1 }, 300, "foe -10, GroundSpikes over"),
    };

    /// <summary>
    /// Compares the forecast with the outcome for many places and three ways of moving: walking at
    /// once, setting off after 400 ms, while the spell may still be on its way, and standing
    /// throughout.
    /// </summary>
    [Theory]
    [InlineData("FirePillar")]
    [InlineData("Lightning")]
    public void Whoever_is_surely_in_reach_is_hit_whether_he_walks_or_stands(string type)
    {
        var spell = new EffectStats { Type = type, Power = 1, Range = 1 };
        var foreseen = new HashSet<bool?>();
        for (var place = -3f; place < 3; place += 0.11f)
        {
            foreach (var wait in new[] { 0, 400, 5000 })
            {
                var battle = new LaneBattle(silent: true);
                var foe = battle.Unit("foe", CombatSide.Enemy, 0, stats => stats.Speed = 0.0016f);
                if (wait > 0) battle.Lookup.Cooldown.AddComponent(foe, wait);
                // The cast to a nullable makes "not foreseen" come out as null; with a plain bool
                // it would look like an unsure hit.
                var isSure = battle.Run(33).Lookup.Logic.Foresee(spell, place).Select(static unit => (bool?)unit.IsSure).SingleOrDefault();
                battle.Factory.CreateEffect(CombatSide.Player, place, spell);
                battle.Run(1100);
                var isHit = battle.Lookup.Health[foe] < 100;
                // Not foreseen means he must not be hit, and sure means he must be. Unsure allows
                // both.
                Assert.True(isSure is null ? !isHit : isHit || isSure == false, $"{place} {wait}: {isSure}, {isHit}");
                foreseen.Add(isSure);
            }
        }

        // Null, true and false must each have come up, or the loop would have passed without
        // testing one of them.
        Assert.Equal(3, foreseen.Count);
    }

    [Fact]
    public void A_hurricane_is_foreseen_to_carry_whoever_stands_ahead_of_it()
    {
        var battle = new LaneBattle(silent: true);
        // The hurricane covers 5 a second, so 6 in its 1200 ms: it meets the foes at 0.5 and 5,
        // never gets to 8, and leaves the one at -1 behind it.
        float[] places = [-1, 0.5f, 5, 8];
        var foes = places.Select(place => battle.Unit("foe", CombatSide.Enemy, place, static stats => stats.Speed = 0)).ToArray();
        var hurricane = new EffectStats { Type = "Hurricane", Range = 1, Duration = 1200 };
        Assert.Equal([(foes[1], true), (foes[2], true)], battle.Run(33).Lookup.Logic.Foresee(hurricane, 0));
        battle.Factory.CreateEffect(CombatSide.Player, 0, hurricane);
        battle.Run(1500);
        // With a speed of 0 nothing else moves the foes, so any change of position is the
        // hurricane's work.
        Assert.Equal([foes[1], foes[2]], foes.Where((foe, i) => battle.Lookup.Position[foe] != places[i]));
    }

    [Fact]
    public void Hurricane_carries_units_that_can_be_moved()
    {
        var battle = new LaneBattle();
        var foe = battle.Unit("foe", CombatSide.Enemy, 2);
        var builder = battle.Unit("builder", CombatSide.Enemy, 2.5f, stats => stats.Perks = ["#Unmovable"]);
        battle.Factory.CreateEffect(CombatSide.Player, 0, new EffectStats { Type = "Hurricane", Duration = 1000 });
        // Stops just before the hurricane ends at 1000. In 990 ms it covers 4.95, and 0.2 more
        // makes the 5.15 expected for the foe.
        battle.Run(990);
        battle.TellPosition(foe);
        battle.TellPosition(builder);
        // It moves 5 in a second, with what it carries 0.2 ahead.
        Assert.Equal("foe at 5.15, builder at 2.5", battle.Story);
    }

    /// <summary>
    /// Healing beats once a second for 6 seconds. The first beat finds nobody hurt around 0; after
    /// the target has moved to 4 the friend there gets one point per beat, up to 15 at the sixth.
    /// </summary>
    [Fact]
    public void Spell_goes_with_its_target_and_stays_where_that_one_falls()
    {
        var battle = new LaneBattle();
        var target = battle.Unit("target", CombatSide.Player, 0);
        battle.Lookup.Health[battle.Unit("friend", CombatSide.Player, 4)] = 10;
        battle.Lookup.Health[battle.Unit("far friend", CombatSide.Player, -4)] = 10;
        battle.Factory.CreateEffect(battle.Ours, target, new EffectStats { Type = "Healing", Power = 1, Range = 1, Duration = 6000 });
        battle.Run(1000);
        battle.Lookup.Position[target] = 4;
        battle.Run(1000);
        battle.Damage.ReduceHealth(battle.Now, -1, target, 100, false, false);
        // Long enough for the corpse to be removed, which frees its id. If the spell still
        // followed that id, it would jump to the newcomer at -4 and heal the far friend.
        battle.Run(3100);
        // The newcomer gets the id of the corpse.
        Assert.Equal(target, battle.Unit("newcomer", CombatSide.Player, -4));
        battle.Run(2000);
        Assert.Equal("friend healed to 11, target falls, target -100, friend healed to 12, friend healed to 13, friend healed to 14, " +
            "newcomer joins Player at -4, friend healed to 15", battle.Story);
    }

    [Fact]
    public void Acid_lands_at_its_target()
    {
        var battle = new LaneBattle();
        var foe = battle.Unit("foe", CombatSide.Enemy, 5);
        // The caster stands at the far end, so a hit on the foe at 5 shows that the zone opens at
        // the target. It lasts 100 ms, which is time for one strike.
        battle.Factory.CreateEffect(battle.Ours, foe, new EffectStats { Type = "GorvakAcid", Power = 5, Range = 1, Duration = 100 });
        battle.Run(1000);
        Assert.Equal("foe -5", battle.Story);
    }

    /// <summary>
    /// The end has to come within one step of the rider's death and without the barrel's own blow,
    /// which would appear as a line of damage to the foe.
    /// </summary>
    [Fact]
    public void Barrel_ends_when_its_rider_is_dead()
    {
        var battle = new LaneBattle();
        var rider = battle.Unit("rider", CombatSide.Player, 0, stats => { stats.Range = 0; stats.Speed = 0.01f; });
        battle.Unit("foe", CombatSide.Enemy, 3);
        battle.Factory.CreateEffect(rider, battle.Theirs, new EffectStats
        {
            Type = "Barrel",
            Power = 7,
            Extras = new EffectBarrelDwarf.EffectBarrelParams { Source = rider },
        });
        battle.Effects.OnEffectEnded += (_, _, _) => battle.Tell("over");
        battle.Run(100);
        battle.Damage.ReduceHealth(battle.Now, -1, rider, 100, false, false);
        battle.Run(33);
        Assert.Equal("rider falls, rider -100, over", battle.Story);
    }

    [Fact]
    public void Meteor_storm_warns_then_falls_faster_and_faster()
    {
        var battle = new LaneBattle(parameters: new GlobalBattleParams { MeteorFrequency = 1000, MeteorMaxRateTime = 10 });
        var storm = battle.Factory.CreateEffect(CombatSide.Neutral, 0, new EffectStats { Type = "MeteorStorm", ChargeUpTime = 6000, Power = 1 });
        battle.Lookup.EffectProgress.SetProgress(storm, MeteorStorm.CountingDown);
        var strikes = new List<int>();
        // Two kinds of progress arrive here: the storm's own, which is told, and that of the other
        // effects, its strikes, of which only the time is kept.
        battle.Effects.OnEffectProgress += (_, _, stats, _) =>
        {
            if (stats.Type == "MeteorStorm") battle.Tell($"storm at {battle.Now.TotalTime}");
            else strikes.Add(battle.Now.TotalTime);
        };
        battle.Run(20000);
        // Steps of 33 ms put the warning due at 1000 on 1023 and the start due at 6000 on 6006.
        // The story is cut at the first damage to either character, since the strikes are judged
        // by their times.
        Assert.Equal("storm at 1023, storm at 6006", battle.Story.Split(", ours")[0].Split(", theirs")[0]);
        // 14 seconds at three times the frequency that the lane's width gives.
        Assert.InRange(strikes.Count, 44, 46);
        // The last gap must be shorter than an early one; the count alone would also fit an even
        // rate.
        Assert.True(strikes[^1] - strikes[^2] < strikes[2] - strikes[1]);
    }

    /// <summary>
    /// A duration of 3000 with a beat of 500 makes 6. The run goes on for 2 seconds more, so that a
    /// meteor too many would be counted.
    /// </summary>
    [Fact]
    public void Meteor_swarm_drops_one_meteor_per_beat()
    {
        var battle = new LaneBattle();
        var meteors = 0;
        battle.Effects.OnEffectProgress += (_, _, _, _) => meteors++;
        battle.Factory.CreateEffect(CombatSide.Player, 0, new EffectStats { Type = "MeteorSwarm", Frequency = 500, Duration = 3000, Power = 1 });
        battle.Run(5000);
        Assert.Equal(6, meteors);
    }

    /// <summary>
    /// Even where it is allowed, a character loses only 1 to a meteor of power 300. Where it is
    /// not, the hit leaves no line at all.
    /// </summary>
    [Fact]
    public void Spells_hit_characters_only_where_the_battle_allows_it()
    {
        foreach (var (allowed, story) in new[] { (false, ""), (true, "theirs -1") })
        {
            var battle = new LaneBattle(parameters: new GlobalBattleParams { SpellDamageOnPlayers = allowed });
            battle.Factory.CreateEffect(battle.Ours, battle.Theirs, new EffectStats { Type = "Meteor", Power = 300, Range = 1 });
            battle.Run(200);
            Assert.Equal(story, battle.Story);
        }
    }

    /// <summary>
    /// A type without a rule must neither stop the battle nor stay in it: two steps later its
    /// progress component is gone.
    /// </summary>
    [Fact]
    public void Unknown_effect_is_removed()
    {
        var battle = new LaneBattle();
        var effect = battle.Factory.CreateEffect(CombatSide.Player, 0, new EffectStats { Type = "Nonsense" });
        battle.Run(66);
        Assert.False(battle.Lookup.EffectProgress.Has(effect));
    }
}
