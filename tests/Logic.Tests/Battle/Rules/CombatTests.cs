/*
 * Sets up small fights in a LaneBattle and checks them mostly by its Story, the running text of
 * what was told, whose order counts as much as its content. A test places units, sometimes writes
 * components, statuses or health straight into Lookup, and then either runs the clock or calls
 * Damage and StatusManager itself. Time is advanced by Run in milliseconds, and many runs are
 * multiples of the 33 ms step. Player units face rising positions and Enemy units falling ones,
 * with the characters Ours and Theirs at the two ends.
 */
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Rules;
using Ostrel.Logic.Definitions;
using static Ostrel.Logic.Battle.Rules.UnitStatuses;

namespace Ostrel.Logic.Tests.Battle.Rules;

/// <summary>Plain units, the way damage takes, statuses, movement and the choice of targets.</summary>
public class CombatTests
{
    /// <summary>
    /// The blow that kills is told after the fall it causes: weak loses 60, then falls, and only
    /// then is the second 60 written. The strong unit is hit once in between, and afterwards walks
    /// on to strike the character.
    /// </summary>
    [Fact]
    public void Units_meet_and_fight_to_the_end_of_the_lane()
    {
        var battle = new LaneBattle();
        battle.Unit("strong", CombatSide.Player, -3, stats => { stats.Speed = 0.002f; stats.Attack = 60; stats.AttackCooldown = 400; });
        battle.Unit("weak", CombatSide.Enemy, 3, stats => { stats.Speed = 0.002f; stats.AttackCooldown = 400; });
        battle.Run(15000);
        Assert.StartsWith("weak -60, strong -10, weak falls, weak -60, theirs -60, theirs -60", battle.Story);
        Assert.True(battle.Lookup.Health[battle.Theirs] < 500);
    }

    [Fact]
    public void What_falls_due_at_once_happens_in_the_order_of_the_rules()
    {
        // A decay tick of 1000 ms lets decay strike in the same step as the other ticks.
        var battle = new LaneBattle(parameters: new GlobalBattleParams { DecayTickMs = 1000 });
        var (lookup, status) = (battle.Lookup, battle.Lookup.StatusManager);
        int Ours(string name, float position, Action<UnitStats>? change = null) => battle.Unit(name, CombatSide.Player, position, change);
        int Foe(string name, float position, Action<UnitStats>? change = null) => battle.Unit(name, CombatSide.Enemy, position, change);

        // All of it is due between 990 and 1000 ms, and the ticks make a pass at 1000.
        battle.Run(990);
        // The scene is built in the reverse of the expected order: burnt is made first and must
        // come last, while the corpse is made last and must go first. Order of creation therefore
        // can't produce the right story by chance. The groups stand apart, so that each meets only
        // its own partner; the fire at -8 reaches 1 and touches burnt at -7.5, but not decaying at
        // -5.
        Foe("burnt", -7.5f);
        lookup.Aura.AddAura(Ours("fire", -8), new(AuraTypes.FireAura, 1, 0.7f, None));
        status.AddStatus(Foe("decaying", -5), Decay, 9000, 990, 0);
        status.AddStatus(Foe("frozen", -4), Frozen, 9000, 990, 3);
        status.AddStatus(Foe("poisoned", -3), Poison, 9000, 990, 0);
        var pushed = Foe("pushed", -2);
        // The component outlasts the push itself and bars another one. With a start this far back
        // it is overdue, and its removal is what the story reports below.
        lookup.Knockback.AddComponent(pushed, new() { StartTime = -9000 });
        // Given at 990 for 5 ms, this ends at 995, between the last step at 990 and the next at
        // 1023. The same holds for Slow on the next line.
        status.AddStatus(Foe("calmed", -1), Fear, 5, 990, 0);
        status.AddStatus(Foe("freed", 0), Slow, 5, 990, 0);
        battle.Factory.CreateProjectile(Ours("archer", 1, stats => stats.Ranged = true), Foe("shot", 1.05f));
        var spell = battle.Factory.CreateEffect(CombatSide.Player, 3, new() { Type = "Meteor", Power = 3, Range = 0.5f });
        // Dating the meteor back to 895 brings its strike into the same step; started at 990, it
        // would still be on its way.
        lookup.EffectProgress[spell] = new(StartTime: 895, 0, 0);
        Foe("scorched", 3);
        var fighter = Ours("fighter", 5);
        lookup.Target.AddComponent(fighter, Foe("struck", 5.5f));
        lookup.Attacking.AddComponent(fighter, 5);
        var guard = Ours("guard", 7);
        Foe("threat", 7.5f);
        var corpse = Foe("corpse", 9);
        // A unit without Health that is still stunned counts as a corpse. Its stun ends at 995,
        // and with that the entity is destroyed.
        lookup.Health.RemoveComponent(corpse);
        lookup.Stunned.AddComponent(corpse, new(0, 995));

        // The statuses given above have already been told, so the comparison starts behind them.
        var before = battle.Story.Length;
        void TellOf(int entity, int who, string news)
        {
            if (entity == who) battle.Tell(news);
        }
        lookup.Manager.OnEntityDestroyed += entity => TellOf(entity, corpse, "corpse goes");
        lookup.Attacking.OnAdded += entity => TellOf(entity, guard, "guard attacks");
        lookup.Knockback.OnRemoved += entity => TellOf(entity, pushed, "pushed may be pushed again");
        // One step only, from 990 to 1023: whatever order the story shows is the order within that
        // single step.
        battle.Run(33);

        Assert.Equal(
            ", corpse goes, guard attacks, struck -10, scorched -3, shot -10, freed loses Slow, calmed loses Fear, pushed may be pushed again"
            + ", poisoned -5, frozen -6!, decaying -5, burnt -7",
            battle.Story[before..]);
    }

    /// <summary>
    /// The handler throws as soon as the broken unit begins to attack. Run has to contain that
    /// exception, or the test would end there, and it has to go on with the remaining units: the
    /// proof is that the other one still lands its blow of 10.
    /// </summary>
    [Fact]
    public void A_unit_that_a_rule_fails_for_does_not_hold_up_the_others()
    {
        var battle = new LaneBattle();
        var broken = battle.Unit("broken", CombatSide.Player, 0);
        battle.Unit("other", CombatSide.Enemy, 0.5f);
        battle.Lookup.Attacking.OnAdded += entity => Assert.NotEqual(broken, entity);

        battle.Run(200);

        Assert.Contains("broken -10", battle.Story);
    }

    /// <summary>
    /// Each hit isolates one step of the reckoning. Against the tank 7 times 1.5 is 10.5, told as
    /// 10; the type Spell has no entry in the table and takes the plain 7. A fragile unit falls to
    /// a spell of 0, losing its full 100. Being frozen at power 3, and struck by an enraged
    /// attacker, turns 7 into 27. The invulnerable unit adds no line of damage at all.
    /// </summary>
    [Fact]
    public void Damage_takes_every_step_in_order()
    {
        var parameters = new GlobalBattleParams
        {
            RPSCoefs = new() { [UnitTypes.Fighter] = new() { [UnitTypes.Fighter] = 1, [UnitTypes.Tank] = 1.5f } },
            HalfHealthStunEnabled = true,
        };
        var battle = new LaneBattle(parameters: parameters);
        var status = battle.Lookup.StatusManager;
        int Foe(string name, Action<UnitStats>? change = null) => battle.Unit(name, CombatSide.Enemy, 5, change);
        // An attacker of -1 stands for a blow that comes from no unit, so there are no attacker's
        // type or statuses to reckon with.
        void Hit(int attacker, int target, int amount, bool spell = false) =>
            battle.Damage.ReduceHealth(battle.Now, attacker, target, amount, skipSkills: false, spell);

        var me = battle.Unit("me", CombatSide.Player, 0);
        Hit(me, Foe("tank", stats => stats.UnitType = UnitTypes.Tank), 7);
        Hit(me, Foe("spell", stats => stats.UnitType = UnitTypes.Spell), 7);
        Hit(-1, Foe("fragile", stats => stats.Fragile = true), 0, spell: true);

        var frozen = Foe("frozen");
        status.AddStatus(frozen, Frozen, 9000, 0, 3);
        status.AddStatus(me, Enraged, 9000, 0, 0);
        Hit(me, frozen, 7);

        var shielded = Foe("shielded");
        status.AddStatus(shielded, Invulnerable, 9000, 0, 0);
        Hit(me, shielded, 7);

        var halved = Foe("halved", stats => stats.Health = 101);
        // Health is lowered directly, without a blow, so the three hits take it from 60 to 50, 49
        // and 39. The amounts must come through unchanged although the half-health stun is
        // switched on.
        battle.Lookup.Health[halved] = 60;
        Hit(-1, halved, 10);
        Hit(-1, halved, 1);
        Hit(-1, halved, 10);

        Assert.Equal(
        [
            "tank -10", "spell -7", "fragile falls", "fragile -100!",
            "frozen gets Frozen", "me gets Enraged", "frozen -27!", "shielded gets Invulnerable",
            "halved -10", "halved -1", "halved -10",
        ], battle.Story.Split(", "));
    }

    /// <summary>
    /// Half of 101 counts as 50, and a single blow has to start above that and end below it. From
    /// 60 to 49 does so; from 60 to 50 only reaches the mark, and from 50 to 10 starts on it, so
    /// neither stuns.
    /// </summary>
    [Theory]
    [InlineData(60, 49, true)]
    [InlineData(60, 50, false)]
    [InlineData(50, 10, false)]
    public void Blow_below_half_health_stuns(int before, int after, bool stuns)
    {
        var battle = new LaneBattle(parameters: new GlobalBattleParams { HalfHealthStunEnabled = true });
        var unit = battle.Unit("unit", CombatSide.Enemy, 5, stats => stats.Health = 101);
        battle.Lookup.Health[unit] = before;
        battle.Damage.ReduceHealth(battle.Now, -1, unit, before - after, false, false);
        Assert.Equal(stuns, battle.Lookup.Stunned.Has(unit));
    }

    /// <summary>
    /// Shares are taken of the character's 1000 health. A soft cap of 0.1 lets 100 through in full,
    /// and the next 100 add only 10, which is 100 to the power of 0.5; exactly 100 is untouched.
    /// The hard cap of 50 wins over a soft one of 100. The shield comes up before the damage is
    /// told, yet the hit that raised it still counts. Knockback needs a quarter mark to be crossed:
    /// 760 to 740 passes 750, while 740 to 700 passes none.
    /// </summary>
    public static TheoryData<OstrelDefense, int, int, string> Defenses => new()
    {
        { new() { SoftCapPerHit = 0.1f, SoftCapRatio = 0.5f }, 1000, 200, "theirs -110" },
        { new() { SoftCapPerHit = 0.1f, SoftCapRatio = 0.5f }, 1000, 100, "theirs -100" },
        { new() { HardCapPerHit = 0.05f, SoftCapPerHit = 0.1f }, 1000, 200, "theirs -50" },
        { new() { DamageMultiplier = 1.5f }, 1000, 7, "theirs -10!" },
        { new() { ShieldEnabled = true, ShieldDuration = 1 }, 1000, 7, "theirs gets Invulnerable, theirs -7" },
        { new() { KnockbackEnabled = true, KnockbackStep = 0.25f, KnockbackRange = 3, KnockbackDistance = 2 }, 740, 40, "theirs -40" },
        { new() { KnockbackEnabled = true, KnockbackStep = 0.25f, KnockbackRange = 3, KnockbackDistance = 2 }, 760, 20, "me pushed 2, theirs -20" },
    };

    [Theory]
    [MemberData(nameof(Defenses))]
    public void Character_defends_itself(OstrelDefense defense, int health, int amount, string story)
    {
        var battle = new LaneBattle(parameters: new GlobalBattleParams { OstrelDefense = defense });
        // Within 3 of the character, so the knockback can reach it; a range of 0 keeps it from
        // adding blows of its own to the story.
        battle.Unit("me", CombatSide.Player, 8, stats => stats.Range = 0);
        battle.Run(33);
        // Health is set after the step and just before the blow, so that the blow starts from
        // exactly the number in the table.
        battle.Lookup.Health[battle.Theirs] = health;
        battle.Damage.ReduceHealth(battle.Now, -1, battle.Theirs, amount, false, false);
        Assert.Equal(story, battle.Story);
    }

    /// <summary>
    /// The counter ends at 700, two hits of 350, which is past all three tiers; the tier is given
    /// as the index of the last one passed, 2 for 600. A score of 5 is one entry of RarityPoints
    /// counted once: the kill by the other unit, which is not among HunterIds, adds nothing, or it
    /// would be 10.
    /// </summary>
    [Fact]
    public void Event_battles_count_damage_and_hunts()
    {
        var battle = new LaneBattle(parameters: new GlobalBattleParams
        {
            DamageCounter = new() { Enabled = true, CountUnits = true, DamageTiers = [100, 300, 600] },
            HunterCounter = new() { Enabled = true, RarityPoints = [1, 5] },
            HunterIds = ["me"],
        });
        var me = battle.Unit("me", CombatSide.Player, 0);
        battle.Damage.ReduceHealth(battle.Now, me, battle.Unit("foe", CombatSide.Enemy, 5), 350, false, false);
        battle.Damage.ReduceHealth(battle.Now, -1, battle.Theirs, 350, false, false);
        battle.Damage.ReduceHealth(battle.Now, battle.Unit("other", CombatSide.Player, 0), battle.Unit("foe", CombatSide.Enemy, 5), 350, false, false);
        Assert.Equal((700, 2, 5), (battle.Damage.PlayerDamageCounter, battle.Damage.DamageCounterTier, battle.Damage.HunterScore));
    }

    /// <summary>Statuses given one after the other, with their power, and those that are left.</summary>
    [Theory]
    [InlineData("Fear Chicken", "Chicken")]
    [InlineData("Chicken Fear MindControl", "Chicken")]
    [InlineData("Fear MindControl", "Fear")]
    [InlineData("MindControl Fear", "Fear")]
    [InlineData("Slow Dazed Unstoppable:0.5", "Dazed Unstoppable")]
    [InlineData("Slow Dazed Unstoppable:1 Frozen", "Unstoppable")]
    [InlineData("Poison PoisonImmunity Poison", "PoisonImmunity")]
    [InlineData("MindControl MindControlImmunity MindControl", "MindControlImmunity")]
    [InlineData("Invulnerable Poison Haste", "Haste Invulnerable")]
    public void Statuses_exclude_one_another(string given, string left)
    {
        var battle = new LaneBattle();
        var unit = battle.Unit("unit", CombatSide.Enemy, 5);
        foreach (var status in given.Split(' '))
        {
            var parts = status.Split(':');
            // Statuses are all given at time 0 without a step in between, so what is left is
            // decided inside AddStatus and not by anything running out. The power matters for
            // Unstoppable: at 0.5 it removes Slow but leaves Dazed, while at 1 it removes both and
            // then keeps Frozen out.
            battle.Lookup.StatusManager.AddStatus(unit, Enum.Parse<UnitStatuses>(parts[0]), 9000, 0, parts.Length > 1 ? float.Parse(parts[1]) : 0);
        }
        // Listed in the order of the enum's values, not in the order given: Invulnerable followed
        // by Haste reads "Haste Invulnerable". An expected string in a new case has to follow that
        // order.
        Assert.Equal(left, string.Join(" ", Enum.GetValues<UnitStatuses>().Where(status => battle.Lookup.StatusManager.HasStatus(unit, status))));
    }

    /// <summary>
    /// Four receivers get the same status: one with the perk, a structure, the character and a
    /// plain unit. Only the last may appear in the story, which also shows that the status does
    /// work and that the silence of the others is resistance.
    /// </summary>
    [Theory]
    [InlineData(Slow, "Slow_resistance")]
    [InlineData(Dazed, "Stun_resistance")]
    [InlineData(Poison, "Poison_resistance")]
    [InlineData(MindControl, "Mind_control_resistance")]
    public void Perks_resist_statuses(UnitStatuses status, string perk)
    {
        var battle = new LaneBattle();
        battle.Lookup.StatusManager.AddStatus(battle.Unit("resistant", CombatSide.Enemy, 5, stats => stats.Perks = [perk]), status, 9000, 0, 0);
        battle.Lookup.StatusManager.AddStatus(battle.Unit("wall", CombatSide.Enemy, 5, stats => stats.Structure = true), status, 9000, 0, 0);
        battle.Lookup.StatusManager.AddStatus(battle.Theirs, status, 9000, 0, 0);
        battle.Lookup.StatusManager.AddStatus(battle.Unit("other", CombatSide.Enemy, 5), status, 9000, 0, 0);
        Assert.Equal($"other gets {status}", battle.Story);
    }

    [Fact]
    public void Running_status_is_neither_extended_nor_shortened()
    {
        var battle = new LaneBattle();
        var manager = battle.Lookup.StatusManager;
        var unit = battle.Unit("unit", CombatSide.Enemy, 5);
        // Arguments are duration, start and power. The first Slow ends at 1000 + 2000 = 3000. The
        // second would last until 7000, but that end is kept, and only its power of 3 is taken
        // over. The Duration read back is thus the moment of the end and not a length.
        manager.AddStatus(unit, Slow, 2000, 1000, 1);
        manager.AddStatus(unit, Slow, 5000, 2000, 3);
        Assert.Equal((3000, 3), (battle.Lookup.StatusSlow[unit].Duration, battle.Lookup.StatusSlow[unit].Power));

        // An aura can hold it beyond its time, and lets go without a trace.
        manager.ToggleAuraStatus(unit, Slow, true);
        // Runs past the end at 3000. Besides the status, its effect on the unit's time has to be
        // gone, so both coefficients must be back at 1; a leftover would slow the unit for good.
        battle.Run(3100);
        Assert.True(manager.HasStatus(unit, Slow) == false && battle.Lookup.Time[unit] == new TimeComponentList.Times(1, 1));
    }

    /// <summary>
    /// The side changes within AddStatus, before any step is run, so code that looks at Team right
    /// afterwards already sees the new one. The way back needs the clock: it happens in a step
    /// after the 500 ms are over.
    /// </summary>
    [Fact]
    public void Mind_controlled_unit_fights_for_the_other_side_for_a_while()
    {
        var battle = new LaneBattle();
        var unit = battle.Unit("unit", CombatSide.Enemy, 5);
        battle.Lookup.StatusManager.AddStatus(unit, MindControl, 500, 0, 0);
        Assert.Equal(CombatSide.Player, battle.Lookup.Team[unit]);
        battle.Run(600);
        Assert.Equal(CombatSide.Enemy, battle.Lookup.Team[unit]);
    }

    /// <summary>
    /// Death goes in two stages. The unit loses its health at once but keeps its entity and Stats
    /// as a corpse; a soul becomes available only when the corpse has gone. After 2950 ms it still
    /// lies there, and 100 ms later it is removed.
    /// </summary>
    [Fact]
    public void Killed_unit_leaves_a_corpse_and_then_a_soul()
    {
        var battle = new LaneBattle();
        var unit = battle.Unit("unit", CombatSide.Enemy, 5, stats => stats.StunDuration = 1000);
        battle.Run(33);
        battle.Damage.ReduceHealth(battle.Now, -1, unit, 100, false, false);
        // Given to a corpse on purpose: the status has to be refused or dropped.
        battle.Lookup.StatusManager.AddStatus(unit, Fear, 9000, 0, 0);
        battle.Run(2950);
        Assert.False(battle.Lookup.StatusFear.Has(unit), "Nothing frightens the dead.");
        Assert.True(battle.Lookup.Position[unit] > 5, "A dying unit is thrown back.");
        Assert.False(battle.Lookup.DeathRecorder.IsSoulAvailable(CombatSide.Enemy));
        battle.Run(100);
        Assert.False(battle.Lookup.Stats.Has(unit));
        Assert.True(battle.Lookup.DeathRecorder.IsSoulAvailable(CombatSide.Enemy));
    }

    /// <summary>
    /// At 0.01 per ms a step of 33 ms covers 0.33, so the unit comes by 9.33 and 9.66 to 9.99 and
    /// must be set back to exactly 9.98. A range of 0 keeps it walking instead of fighting the
    /// character. The leaver has the same speed and start, but goes over the edge and is removed.
    /// </summary>
    [Fact]
    public void Walking_units_stop_at_the_ends_of_the_lane()
    {
        var battle = new LaneBattle();
        battle.Damage.ReduceHealth(battle.Now, -1, battle.Theirs, 0, false, false);
        var unit = battle.Unit("unit", CombatSide.Player, 9, stats => { stats.Speed = 0.01f; stats.Range = 0; });
        var leaver = battle.Unit("leaver", CombatSide.Player, 9, stats => { stats.Speed = 0.01f; stats.Range = 0; stats.CanLeaveBattlefield = true; });
        battle.Run(1000);
        Assert.Equal(9.98f, battle.Lookup.Position[unit]);
        battle.Run(5000);
        Assert.False(battle.Lookup.Stats.Has(leaver));
    }

    /// <summary>
    /// A push of 2 is over within 198 ms. It is faster at first: after half that time the unit is
    /// beyond 6.1, where an even pace would have brought it to 6.
    /// </summary>
    [Fact]
    public void Knockback_lasts_by_its_distance_and_is_followed_by_immunity()
    {
        var battle = new LaneBattle();
        var unit = battle.Unit("unit", CombatSide.Enemy, 5);
        battle.Run(33);
        battle.Damage.AddKnockback(unit, battle.Now, 2);
        battle.Run(99);
        Assert.InRange(battle.Lookup.Position[unit], 6.1f, 6.2f);
        battle.Run(99);
        Assert.Equal(7, battle.Lookup.Position[unit], 0.001);
        // Refused, because it comes right after the first push; the story has no line for it. The
        // one 2000 ms later is accepted.
        battle.Damage.AddKnockback(unit, battle.Now, 2);
        battle.Run(2000);
        battle.Damage.AddKnockback(unit, battle.Now, 1);
        Assert.Equal("unit pushed 2, unit pushed 1", battle.Story);
    }

    [Theory]
    [InlineData(false, "me shoots at near, near -10")]
    [InlineData(true, "me shoots at near, near -10, middle -10, far -10, far -10, middle -10, near -10")]
    public void Projectiles_hit_what_they_are_made_for(bool boomerang, string story)
    {
        var battle = new LaneBattle();
        // An attack of 0 keeps the blows of these three out of the story, so it holds only what
        // the projectile does.
        foreach (var (name, position) in new[] { ("near", 0.5f), ("middle", 1.5f), ("far", 2.5f) })
            battle.Unit(name, CombatSide.Enemy, position, stats => stats.Attack = 0);
        battle.Unit("me", CombatSide.Player, 0, stats =>
        {
            stats.Ranged = true;
            stats.ProjectileLooping = stats.ProjectilePenetrating = boomerang;
        });
        // Long enough for the way out and back. The plain projectile ends at the first unit it
        // meets; the other passes through, turns, and hits each a second time in reverse order.
        battle.Run(2000);
        Assert.Equal(story, battle.Story);
    }

    /// <summary>
    /// Five questions with different rules about who counts. The unit at the same position is not a
    /// target ahead, yet it is the first of its side and lies within a stretch that begins at 3.
    /// The stealthy unit at 4 is passed over unless targetableOnly is false.
    /// </summary>
    [Fact]
    public void Targets_are_those_ahead_that_can_be_seen()
    {
        var battle = new LaneBattle();
        var me = battle.Unit("me", CombatSide.Player, 3, stats => stats.Range = 0);
        var level = battle.Unit("level", CombatSide.Enemy, 3, stats => stats.Range = 0);
        var hidden = battle.Unit("hidden", CombatSide.Enemy, 4, stats => stats.Range = 0);
        var ahead = battle.Unit("ahead", CombatSide.Enemy, 5, stats => stats.Range = 0);
        battle.Lookup.StatusManager.AddStatus(hidden, Stealth, 1, 0, 0);
        battle.Run(33);

        var memory = battle.Lookup.TargetMemory;
        Assert.Equal(ahead, memory.GetTarget(me, battle.Now));
        Assert.Equal(hidden, memory.NearestTargetFor(CombatSide.Player, 3, targetableOnly: false));
        Assert.Equal(level, memory.FirstUnit(CombatSide.Enemy));
        Assert.Equal(me, memory.FirstUnit(CombatSide.Player));
        // From 3 with a range of 4 the search reaches 7: far enough for the unit at 5, but not for
        // the character at the end.
        Assert.Equal(ahead, memory.GetFarthestTargetInRangeFor(CombatSide.Player, 3, 4, null));
        List<int> found = [];
        // The numbers are the two ends of a stretch, the lower included and the upper not: the
        // unit at 3 is found, the one at 5 is left out.
        memory.GetAllTargets(CombatSide.Player, 3, 5, null, found);
        Assert.Equal([level], found);
        // The same list is handed in again and must not keep its old content, or the level unit
        // would be in it twice. Without a side both teams are returned, ordered by position from
        // left to right.
        memory.GetAllTargets(-20, 20, null, found);
        Assert.Equal([battle.Ours, me, level, ahead, battle.Theirs], found);
    }

    /// <summary>Whom a side strikes first must not depend on the end of the lane from which it comes.</summary>
    [Theory]
    [InlineData(CombatSide.Player)]
    [InlineData(CombatSide.Enemy)]
    public void Of_opponents_that_stand_level_both_sides_meet_the_same_first(CombatSide side)
    {
        var battle = new LaneBattle();
        // Two opponents share one position, so only the tie decides. The one made first has to win
        // for either side, and in all three searches below; one that simply ran through the units
        // backwards for one side would find the second.
        var first = battle.Unit("first", Tools.FlipSide(side), 0, stats => stats.ProjectileBlocker = true);
        battle.Unit("second", Tools.FlipSide(side), 0, stats => stats.ProjectileBlocker = true);
        var me = battle.Unit("me", side, side == CombatSide.Player ? -3 : 3);
        battle.Run(33);

        var memory = battle.Lookup.TargetMemory;
        var character = battle.Lookup.GetPlayer(Tools.FlipSide(side));
        Assert.Equal(first, memory.GetTarget(me, battle.Now));
        Assert.Equal(first, memory.FirstUnit(Tools.FlipSide(side)));
        Assert.Equal(first, memory.DetectProjectileBlocker(side, me, character));
    }

    /// <summary>
    /// With a coefficient of 2 the charge speed goes from 0.5 to 1 between 330 and 660 ms and back.
    /// Each reading falls on a boundary and still shows the phase that is ending: 0.5 at 330, 1 at
    /// 660. For the same reason the end due at 990 is told only during the fourth run.
    /// </summary>
    [Fact]
    public void Timed_battle_goes_through_its_phases()
    {
        var battle = new LaneBattle(parameters: new GlobalBattleParams
        {
            TimeLimits = new() { Enabled = true, BoostStartMs = 330, BoostDurationMs = 330, MatchDuration = 990, BoostCoef = 2 },
        });
        battle.Lookup.Charging.SetChargeSpeedMs(battle.Theirs, 0.5f);
        battle.Events.OnLoss += _ => battle.Tell("over");
        for (var step = 0; step < 4; step++)
        {
            battle.Run(330);
            battle.Tell($"{battle.Lookup.Charging[battle.Theirs].ChargeSpeedMs}");
        }
        Assert.Equal("0.5, 1, 0.5, over, 0.5", battle.Story);
    }

    /// <summary>
    /// The carriers at -2 and 2 both reach 2 far, so the unit at 0 is held by both. At -1 the right
    /// one is 3 away and lets go, but the left one still holds it, and the status must survive. At
    /// -5 the left one is 3 away too.
    /// </summary>
    [Fact]
    public void Overlapping_auras_hold_a_status_until_the_last_one_is_left()
    {
        var battle = new LaneBattle();
        var unit = battle.Unit("unit", CombatSide.Player, 0, stats => stats.Range = 0);
        foreach (var position in new[] { -2f, 2f })
        {
            var carrier = battle.Unit($"carrier at {position}", CombatSide.Player, position, stats => stats.Range = 0);
            battle.Lookup.Aura.AddAura(carrier, new(AuraTypes.StatusAura, 2, 0, Haste));
        }
        battle.Run(500);
        battle.Lookup.Position[unit] = -1;
        battle.Run(1000);
        Assert.True(battle.Lookup.StatusHaste.Has(unit));
        battle.Lookup.Position[unit] = -5;
        battle.Run(1000);
        Assert.False(battle.Lookup.StatusHaste.Has(unit));
    }

    [Fact]
    public void Builder_builds_where_it_arrives_and_runs_home()
    {
        var battle = new LaneBattle();
        battle.Unit("foe", CombatSide.Enemy, 0, stats => stats.Range = 0);
        // Only the stats are made here. CreateUnit sees the builder range and sends a Builder from
        // the character's end instead of the tower; it walks until the foe at 0 is within 2, puts
        // the tower up at -1.88, and is then given Fear, which drives it back.
        var tower = battle.Stats("tower", stats => { stats.BuilderRange = 2; stats.Range = 0; });
        battle.Run(33);
        battle.Factory.CreateUnit(battle.Ours, tower);
        battle.Run(3500);
        Assert.Equal("Builder joins Player at -9.9, tower joins Player at -1.88, Builder gets Fear", battle.Story);
    }

    /// <summary>
    /// Each definition fails in its own way: an unknown type, a missing ratio, an unknown event or
    /// faction. In "Half" the second part is readable and would push the foe, but it must not work
    /// alone. The unit itself still strikes for its normal 10.
    /// </summary>
    [Fact]
    public void Perks_of_which_anything_is_unreadable_are_left_out_whole()
    {
        var battle = new LaneBattle(new()
        {
            ["Unknown"] = "{'Type':'Nonsense','Event':'OnHitting'}",
            ["No ratio"] = "{'Type':'LifeLeech','Event':'OnHitting'}",
            ["Wrong event"] = "{'Type':'LifeLeech','Event':'OnLunch','Ratio':1}",
            ["Wrong faction"] = "{'Type':'FactionKiller','Event':'OnHitting','Faction':'Nobody','Bonus':1}",
            ["No time"] = "{'Type':'TimedScheduling','Event':'OnMinionThinking','MinTime':2,'MaxTime':1}",
            ["Half"] = "{'Composition':[{'Type':'Nonsense'},{'Type':'KnockbackOnAttack','Event':'OnHitting','Distance':1}]}",
        });
        battle.Unit("me", CombatSide.Player, 0, stats => stats.Perks = ["Unknown", "No ratio", "Wrong event", "Wrong faction", "Half"]);
        battle.Unit("foe", CombatSide.Enemy, 0.5f, stats => stats.Attack = 0);
        battle.Run(300);
        Assert.Equal("foe -10", battle.Story);
    }

    [Fact]
    public void Battle_of_plain_units_allocates_nothing()
    {
        // Silent, because writing the story would itself allocate strings.
        var battle = new LaneBattle(silent: true);
        for (var i = 0; i < 40; i++)
        {
            battle.Unit("unit", i % 2 == 0 ? CombatSide.Player : CombatSide.Enemy, i % 2 == 0 ? -i * 0.2f : i * 0.2f, stats =>
            {
                stats.Speed = 0.001f;
                // Enough health that none falls: deaths are not part of what is measured, and the
                // fight has to go on through both runs.
                stats.Health = 1000000;
                stats.AttackCooldown = 200;
            });
        }
        // A first run lets lists grow to their full size and code be compiled, so that the second
        // one measures only the steady state. The counter covers this thread alone.
        battle.Run(5000);
        var before = GC.GetAllocatedBytesForCurrentThread();
        battle.Run(5000);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }
}
