/*
 * Checks perks by playing a short battle for each case and comparing the story it writes with an
 * expected line of text. The table Cases pairs a name with a perk in JSON, a script and that line;
 * Perk_acts looks a case up by name, builds a fresh LaneBattle that knows the definition as
 * "Perk", and plays the script. Helpers below put up the units and run the usual scenes: one
 * strike, a death, a timed ability, four blows. Two further tests read the game's own perk
 * definitions and measure the odds of the alchemist's potions.
 */
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Rules;
using Ostrel.Logic.Battle.Rules.Skills.Kinds;
using Ostrel.Logic.Tests.Battle.Engine;

namespace Ostrel.Logic.Tests.Battle.Rules;

/// <summary>Every kind of perk in one small battle. "me" has the perk and stands at 0; enemies stand on the right.</summary>
public class PerkKindTests
{
    /// <summary>
    /// Perk is JSON with apostrophes for quotation marks, Play sets the scene and runs the time,
    /// and Story is compared letter by letter, so order, signs and rounding all count.
    /// </summary>
    public sealed record PerkCase(string Perk, Action<LaneBattle> Play, string Story);

    [Theory]
    [MemberData(nameof(Names))]
    public void Perk_acts(string name)
    {
        // xunit gets just the names as test data, as strings can be listed and run one by one
        // while the scripts cannot be serialized.
        var (perk, play, story) = Cases[name];
        // The id must stay "Perk", since Me and a few scripts hand it to units under that name.
        var battle = new LaneBattle(new() { ["Perk"] = perk });
        play(battle);
        Assert.True(story == battle.Story, $"expected {story}\nbut was  {battle.Story}");
    }

    [Fact]
    public void Perks_of_the_game_can_be_read_and_leave_no_kind_out()
    {
        var battle = new LaneBattle();
        var kinds = new PerkKinds(new SkillComponentFactory(battle.Hits, battle.Factory, new BattleRandom(1)));
        // Starts with the names of the known kinds. A kind is crossed off when a perk uses it, so
        // what is left at the end is a kind that no game data reaches.
        var idle = kinds.Names.ToHashSet();
        foreach (var (id, json) in TestBattle.Data.PerkConstructs)
        {
            var perk = new PerkRecord(json);
            // A perk is either a composition of parts or a single part itself; both are walked the
            // same way.
            foreach (var part in perk.Has("Composition") ? perk.Members("Composition") : [perk])
            {
                // What describes a unit's own effect is no perk.
                if (!part.Has("Type")) continue;
                // The exception is caught so that the failure can name the perk it came from.
                var error = Record.Exception(() =>
                {
                    // The result is thrown away; the call is here to fail on an event that cannot
                    // be read.
                    part.Event("Event");
                    return part.Has("Counter") ? kinds.CreateWithCounter(part) : kinds.Create(part);
                });
                Assert.True(error is null, $"{id}: {error?.Message}");
                idle.Remove(part.Text("Type"));
            }
        }

        Assert.Empty(idle);
    }

    [Fact]
    public void Alchemist_drinks_each_potion_twice_as_often_as_it_blows_up()
    {
        var battle = new LaneBattle(new() { ["Perk"] = Timed(
            "'Type':'TimedAlchemist','Explodes':true,'FireWeight':0,'FireRatio':0,'HealWeight':0,'HealRatio':0,'SlowWeight':0") });
        // A wind-up of 1 ms and no cooldown bring many draws into the run, which the ratios below
        // need to be steady.
        var me = Me(battle, stats => { stats.AttackTiming = 1; stats.AttackCooldown = 0; });
        // Outlasts the run of 100000 ms, so that an explosion does not end "me" after a few draws.
        battle.Lookup.StatusManager.AddStatus(me, UnitStatuses.Invulnerable, 900000, 0, 0);
        var (draws, blasts) = (0, 0);
        battle.Effects.OnUnitCast += (effect, _, _) =>
        {
            if (effect == "CastUsePotion") draws++;
            if (effect == "CastAlchemistSuicide") blasts++;
        };
        battle.Run(100000);
        Assert.InRange(draws, 700, 3000);
        // Three potions with 2 shares each and the explosion with 1 make 7 shares, so about 1/7 =
        // 0.143 of the draws should explode.
        Assert.InRange(blasts / (float)draws, 0.12f, 0.17f);
        // Each potion should have 2 of the 7 shares, about 0.286. Exploding draws count as draws
        // too; without them the share would be 1/3, above the range. The auras are counted after
        // the run, so this relies on earlier ones staying in the list.
        foreach (var aura in new[] { AuraTypes.HealingAura, AuraTypes.FireAura, AuraTypes.StatusAura })
            Assert.InRange(battle.Lookup.Aura[me].Count(info => info.AuraType == aura) / (float)draws, 0.25f, 0.32f);
    }

    public static TheoryData<string> Names => [.. Cases.Keys];

    private static int Me(LaneBattle battle, Action<UnitStats>? change = null) => battle.Unit("me", CombatSide.Player, 0, stats =>
    {
        // The perk is set first, so a change can add to the list, as the champion's does, or
        // replace it.
        stats.Perks = ["Perk"];
        change?.Invoke(stats);
    });

    /// <summary>An enemy that does nothing.</summary>
    private static int Foe(LaneBattle battle, float position = 0.5f, string name = "foe", Action<UnitStats>? change = null) =>
        battle.Unit(name, CombatSide.Enemy, position, stats =>
        {
            // With no attack its blows leave nothing in the story. The change runs afterwards and
            // may set another value.
            stats.Attack = 0;
            change?.Invoke(stats);
        });

    /// <summary>One strike of "me" at "foe".</summary>
    private static Action<LaneBattle> Duel(Action<UnitStats>? me = null, Action<UnitStats>? foe = null) => battle =>
    {
        // One strike falls within the 300 ms: 100 ms of wind-up, then a cooldown of a minute
        // unless a change shortens it.
        Me(battle, me);
        Foe(battle, change: foe);
        battle.Run(300);
    };

    /// <summary>The ability after no wait, as soon as the wind-up of 100 ms is over.</summary>
    private static string Timed(string ability, string trigger = "{'Type':'TimedSelfTrigger','Event':'OnMinionThinking'}") =>
        "{'Composition':[{'Type':'TimedScheduling','Event':'OnMinionThinking','MinTime':0,'MaxTime':0}," +
        $"{trigger},{{'Event':'OnMinionThinking',{ability}}}]}}";

    /// <summary>
    /// The indexer form assigns, so a repeated name would replace the earlier case without an
    /// error. In the stories a killer's bonus above 1 shows as critical (!), while a factor of 0.5
    /// gives a plain -5. Fractions are dropped after each perk: 10 x 1.55 is told as 15, and 7 x
    /// 1.5 gives 10 before x 2 makes 20, not 21. Perks on OnApplyingDamage and OnHitting run before
    /// the health is taken, so a healing, a status or a push stands ahead of the -10.
    /// </summary>
    private static readonly Dictionary<string, PerkCase> Cases = new()
    {
        ["FactionKiller"] = new("{'Type':'FactionKiller','Event':'OnApplyingDamage','Faction':'Horde','Bonus':1.55}",
            Duel(foe: stats => stats.TraitMask |= TraitDecoder.GetTraitForFaction("horde")), "foe -15!"),
        ["SizeKiller, other size"] = new("{'Type':'SizeKiller','Event':'OnApplyingDamage','Size':'Large','Bonus':2}",
            Duel(), "foe -10"),
        ["RarityKiller"] = new("{'Type':'RarityKiller','Event':'OnApplyingDamage','Rarity':'Rare','Bonus':0.5}", Duel(), "foe -5"),
        ["CharacterKiller"] = new("{'Type':'CharacterKiller','Event':'OnApplyingDamage','Bonus':2}",
            battle => { battle.Lookup.Position[Me(battle)] = 9.5f; battle.Run(300); }, "theirs -20!"),
        ["StatusKiller"] = new("{'Type':'StatusKiller','Event':'OnApplyingDamage','Status':'Slow','Bonus':3}", battle =>
        {
            Me(battle);
            // Added before the first step, so the story opens with it. 9000 lies far beyond the
            // 300 ms, so no loss is told. The bonus makes 10 x 3 = 30.
            battle.Lookup.StatusManager.AddStatus(Foe(battle), UnitStatuses.Slow, 9000, 0, 0);
            battle.Run(300);
        }, "foe gets Slow, foe -30!"),
        ["Killers, one on the result of the other"] = new(
            "{'Composition':[{'Type':'RarityKiller','Event':'OnApplyingDamage','Rarity':'Rare','Bonus':1.5}," +
            "{'Type':'SizeKiller','Event':'OnApplyingDamage','Size':'Normal','Bonus':2}]}",
            Duel(me: stats => stats.Attack = 7), "foe -20!"),
        ["CharacterFlayer"] = new("{'Type':'CharacterFlayer','Event':'OnApplyingDamage','Ratio':0.1,'FromMax':true}",
            battle =>
            {
                // Less than full health, to tell the two readings of Ratio apart: from the maximum
                // it is 1000 x 0.1 = 100, from what is left it would be 45.
                battle.Lookup.Health[battle.Theirs] = 455;
                battle.Lookup.Position[Me(battle)] = 9.5f;
                battle.Run(300);
            }, "theirs -100!"),
        ["CharacterFlayer, of what is left"] = new("{'Type':'CharacterFlayer','Event':'OnApplyingDamage','Ratio':0.1,'FromMax':false}",
            battle =>
            {
                battle.Lookup.Health[battle.Theirs] = 455;
                battle.Lookup.Position[Me(battle)] = 9.5f;
                battle.Run(300);
            }, "theirs -45!"),
        ["CriticalDamage"] = new("{'Type':'CriticalDamage','Event':'OnApplyingDamage','Chance':1,'BonusDamageRatio':1.5}",
            Duel(me: stats => stats.Attack = 9), "foe -13!"),
        ["LifeLeech"] = new("{'Type':'LifeLeech','Event':'OnApplyingDamage','Ratio':0.25}", battle =>
        {
            // Leaves room to heal. A quarter of 10 is 2.5, of which 2 arrive.
            battle.Lookup.Health[Me(battle)] = 50;
            Foe(battle);
            battle.Run(300);
        }, "me healed to 52, foe -10"),
        ["RangedReduction"] = new("{'Type':'RangedReduction','Event':'OnApplyingDamage','Ratio':0.5}", battle =>
        {
            Me(battle, stats => stats.Attack = 0);
            // The projectile is shot first but needs time to fly, so the brute's full 10 lands
            // before it. The shot is then halved to 5, while the blow from close by was not.
            battle.Unit("archer", CombatSide.Enemy, 0.9f, stats => stats.Ranged = true);
            battle.Unit("brute", CombatSide.Enemy, 0.8f);
            battle.Run(300);
        }, "archer shoots at me, me -10, me -5"),
        ["Revenge"] = new("{'Type':'Revenge','Event':'OnApplyingDamage','Ratio':0.5}", battle =>
        {
            Me(battle, stats => stats.Attack = 0);
            // Both sides have the perk. "me" takes 9 and gives back 4.5, cut to 4; those 4 are not
            // thrown back once more, or "me -2" would follow.
            battle.Unit("foe", CombatSide.Enemy, 0.5f, stats => { stats.Attack = 9; stats.Perks = ["Perk"]; });
            battle.Run(300);
        }, "foe -4, me -9"),

        ["StatusAttack"] = new("{'Type':'StatusAttack','Event':'OnHitting','Status':'Poison','Duration':0.5}", battle =>
        {
            Me(battle);
            Foe(battle);
            battle.Run(700);
        }, "foe gets Poison, me casts StatusHitPoison on foe, foe -10, foe loses Poison"),
        ["KnockbackOnAttack"] = new("{'Type':'KnockbackOnAttack','Event':'OnHitting','Distance':1.5}", battle =>
        {
            Me(battle);
            var foe = Foe(battle);
            // Leaves about 500 ms after the strike for the push: 0.5 + 1.5 = 2.
            battle.Run(600).TellPosition(foe);
        }, "foe pushed 1.5, foe -10, foe at 2"),
        ["Multishot"] = new("{'Type':'Multishot','Event':'OnAttacking','Shots':3,'BonusRange':2}", battle =>
        {
            Me(battle, stats => stats.Ranged = true);
            // Foes at 0.7, 1.4, 2.1 and 2.8. The range of 1 reaches foe1 alone; with 2 more the
            // others come into reach, but three shots in all leave foe4 out. The extra shots are
            // told before the ordinary one at foe1.
            for (var i = 1; i < 5; i++) Foe(battle, i * 0.7f, $"foe{i}");
            battle.Run(200);
        }, "me shoots at foe2, me shoots at foe3, me casts MultiShot on [], me shoots at foe1, foe2 -10, foe3 -10, foe1 -10"),
        ["BombOnAttack"] = new("{'Type':'BombOnAttack','Event':'OnAttacking','Range':2,'Ratio':3}", battle =>
        {
            Me(battle);
            Foe(battle);
            // 1.9 lies inside the blast of 2, and 2.1 below lies outside. The foes take 10 x 3 =
            // 30 each. "me" loses its 100 health before the blast, so no ordinary strike follows.
            Foe(battle, 1.9f, "other");
            Foe(battle, 2.1f, "far");
            battle.Run(300);
        }, "me falls, me -100, me casts CastBomb on [foe other], foe -30, other -30"),
        ["BombOnAttack, invulnerable"] = new("{'Type':'BombOnAttack','Event':'OnAttacking','Range':2,'Ratio':3,'EffectName':'Bang'}", battle =>
        {
            // Kept alive by the status, "me" goes on to its ordinary strike, hence the extra -10
            // after the blast of 30.
            battle.Lookup.StatusManager.AddStatus(Me(battle), UnitStatuses.Invulnerable, 9000, 0, 0);
            Foe(battle);
            battle.Run(300);
        }, "me gets Invulnerable, me casts Bang on [foe], foe -30, foe -10"),
        ["ChanceAoEDamage"] = new("{'Type':'ChanceAoEDamage','Event':'OnHitting','Chance':1,'Range':1,'SkillName':'Boom'}", battle =>
        {
            Me(battle);
            Foe(battle);
            // 1.4 from "me" but 0.9 from foe, so the range of 1 is measured from the one struck.
            // foe itself is hurt once, not by strike and blast both.
            Foe(battle, 1.4f, "other");
            battle.Run(300);
        }, "me casts Boom on [foe other], foe -10, other -10"),
        ["BouncingProjectile"] = new("{'Type':'BouncingProjectile','Event':'OnHitting','Bounces':2}", battle =>
        {
            Me(battle, stats => stats.Ranged = true);
            // Of four foes in a row two are hit, the first shot included. The bounce is no new
            // shot, as no second "shoots at" is told.
            for (var i = 1; i < 5; i++) Foe(battle, i * 0.7f, $"foe{i}");
            battle.Run(900);
        }, "me shoots at foe1, foe1 -10, foe2 -10"),
        ["AttackCounter"] = new(
            "{'Composition':[{'Type':'AttackCounter','Event':'OnAttacking','Count':2}," +
            "{'Type':'TimedSelfStatus','Event':'OnMinionThinking','Status':'Haste','Duration':9}]}",
            Duel(me: stats => stats.AttackCooldown = 0), "foe -10, me casts CastHaste on me, me gets Haste"),

        ["MinimumRange"] = new("{'Type':'MinimumRange','Event':'OnSearchingForTarget','MinimumRange':1}", battle =>
        {
            Me(battle, stats => stats.Range = 3);
            // Nearest, but at 0.5 it is inside the minimum of 1, so the strike goes to far.
            Foe(battle);
            Foe(battle, 2, "far");
            battle.Run(300);
        }, "far -10"),
        ["PreferredRangedTargets"] = new("{'Type':'PreferredRangedTargets','Event':'OnSearchingForTarget'}", battle =>
        {
            Me(battle, stats => stats.Range = 3);
            Foe(battle);
            Foe(battle, 2, "archer", stats => stats.Ranged = true);
            battle.Run(300);
        }, "archer -10"),
        ["PreferredRangedTargets, shielded"] = new("{'Type':'PreferredRangedTargets','Event':'OnSearchingForTarget'}", battle =>
        {
            Me(battle, stats => stats.Range = 3);
            Foe(battle);
            // A blocker of projectiles in front of the archer is struck in its place, though it is
            // not ranged itself.
            Foe(battle, 1, "shield", stats => stats.ProjectileBlocker = true);
            Foe(battle, 2, "archer", stats => stats.Ranged = true);
            battle.Run(300);
        }, "shield -10"),
        ["SniperTargetting"] = new("{'Type':'SniperTargetting','Event':'OnSearchingForTarget'}", battle =>
        {
            Me(battle, stats => stats.Range = 3);
            Foe(battle);
            // The farthest within the range of 3 is taken; the unit at 3.5 does not count.
            Foe(battle, 2.5f, "farthest");
            Foe(battle, 3.5f, "out of range");
            battle.Run(300);
        }, "farthest -10"),
        ["RandomTargetting"] = new("{'Type':'RandomTargetting','Event':'OnSearchingForTarget','FrontOnly':true,'BonusRange':0}", battle =>
        {
            // No cooldown gives eight strikes in a second. Their targets come from the battle's
            // fixed random numbers, so a change in how many are drawn before or between strikes
            // can change this story.
            Me(battle, stats => { stats.Range = 5; stats.AttackCooldown = 0; });
            for (var i = 1; i < 4; i++) Foe(battle, i, $"foe{i}");
            battle.Run(1000);
        }, "foe1 -10, foe3 -10, foe2 -10, foe3 -10, foe2 -10, foe1 -10, foe3 -10, foe2 -10"),
        ["IgnoreUnits"] = new("{'Type':'IgnoreUnits','Event':'OnSearchingForTarget'}", battle =>
        {
            // Reaches from 0 to the character at 10; the unit at 0.5 in between is passed over.
            Me(battle, stats => stats.Range = 10);
            Foe(battle);
            battle.Run(300);
        }, "theirs -10"),

        ["SelfRessurection"] = new("{'Type':'SelfRessurection','Event':'OnMinionDying','Ratio':0.3}", battle =>
        {
            var me = Me(battle);
            battle.Run(33);
            // More than the 100 health, from nobody (-1). The perk cancels this death, no damage
            // is told, and 100 x 0.3 = 30 is left.
            battle.Damage.ReduceHealth(battle.Now, -1, me, 200, false, false);
            battle.TellHealth(me);
            // The second blow kills, so the perk helps once. The story gives the size of the blow,
            // 200, not the 30 that were there to lose.
            battle.Damage.ReduceHealth(battle.Now, -1, me, 200, false, false);
        }, "me has 30, me falls, me -200"),
        ["SelfRessurection of a champion"] = new("{'Type':'SelfRessurection','Event':'OnMinionDying','Ratio':0.3}", battle =>
        {
            // Added to the perk under test, not in place of it: with both, a deadly blow brings
            // invulnerability.
            var me = Me(battle, stats => stats.Perks.Add("Champion"));
            battle.Run(33);
            battle.Damage.ReduceHealth(battle.Now, -1, me, 200, false, false);
            // Stops about 100 ms short of six seconds after the blow and leaves a mark; the next
            // 150 ms cross that point. Together they pin the duration from both sides.
            battle.Run(5900).Tell("6 seconds");
            battle.Run(150);
        }, "me gets Invulnerable, 6 seconds, me loses Invulnerable"),
        ["BombOnDeath"] = new("{'Type':'BombOnDeath','Event':'OnMinionDying','Range':1,'Ratio':2,'EffectName':'Boom','Filter':'Aggressive'}",
            Dies(battle => battle.Unit("fighter", CombatSide.Enemy, 0.9f, stats => stats.Range = 0)),
            "fighter -20, me casts Boom on me, me falls, me -100"),
        ["BombOnDeath, own side"] = new("{'Type':'BombOnDeath','Event':'OnMinionDying','Range':1,'Ratio':2,'Side':'Same'}",
            Dies(battle => battle.Unit("friend", CombatSide.Player, -0.5f, stats => stats.Range = 0)),
            "friend -20, me -20, me casts  on me, me falls, me -100"),
        ["AoEStatusOnDeath"] = new(
            "{'Type':'AoEStatusOnDeath','Event':'OnMinionDying','Range':1,'Status':'Frozen','Duration':1,'Param':2}",
            Dies(), "foe gets Frozen, me casts CastAoEFrozen on [foe], me falls, me -100"),
        ["AoEKnockbackOnDeath"] = new("{'Type':'AoEKnockbackOnDeath','Event':'OnMinionDying','Range':1,'KnockbackDistance':2}",
            Dies(), "foe pushed 2, me casts CastAoEKnockback on [foe], me falls, me -100"),
        ["EnergyBackfire"] = new("{'Type':'EnergyBackfire','Event':'OnMinionDying','LostEnergy':2}",
            Dies(after: battle => battle.TellEnergy()), "me casts CastEnergyBackfire on me, me falls, me -100, energy 3 to 5"),
        ["EnergyBackfire under mind control"] = new("{'Type':'EnergyBackfire','Event':'OnMinionDying','LostEnergy':2}", battle =>
        {
            var me = Me(battle, stats => stats.Range = 0);
            // Mind control does not shift the cost to the other side: ours goes from 5 to 3 and
            // theirs stays at 5.
            battle.Lookup.StatusManager.AddStatus(me, UnitStatuses.MindControl, 9000, 0, 0);
            battle.Damage.ReduceHealth(battle.Now, -1, me, 100, false, false);
            battle.TellEnergy();
        }, "me gets MindControl, me casts CastEnergyBackfire on me, me falls, me -100, me loses MindControl, energy 3 to 5"),
        ["EnergyOnDeath"] = new("{'Type':'EnergyOnDeath','Event':'OnMinionDying','Energy':3}",
            Dies(after: battle => battle.TellEnergy()), "me casts CastEnergyPump on me, me falls, me -100, energy 8 to 5"),
        ["HalfHealthBerserk"] = new("{'Type':'HalfHealthBerserk','Event':'OnMinionStunned'}", battle =>
        {
            var me = Me(battle);
            battle.Run(33);
            // The stun itself sets the perk off, as "me" has all its health. Berserk is told
            // first, so the perk acts before OnStunned is raised.
            battle.Damage.Stun(battle.Now, me);
        }, "me gets Berserk, me stunned"),
        ["SelfStatusOnHealthLoss"] = new(
            "{'Type':'SelfStatusOnHealthLoss','Event':'OnMinionThinking','HealthRatio':0.5,'Duration':9,'Status':'Haste'}", battle =>
            {
                var me = Me(battle);
                // Just above half of 100, so a step passes without effect; the 50 below shows that
                // half itself counts.
                battle.Lookup.Health[me] = 51;
                battle.Run(33).Tell("half");
                battle.Lookup.Health[me] = 50;
                battle.Run(33);
            }, "half, me gets Haste"),
        ["SelfStatusOnHealthLoss once"] = new(
            "{'Type':'SelfStatusOnHealthLoss','Event':'OnMinionThinking','HealthRatio':0.5,'Duration':1,'Status':'Invulnerable','Once':true}", battle =>
            {
                battle.Lookup.Health[Me(battle)] = 50;
                // Health stays at half for all 5 seconds while the status lasts one. A single gain
                // and loss show that Once keeps it from coming back.
                battle.Run(5000);
            }, "me gets Invulnerable, me loses Invulnerable"),

        ["FrenzyStep and FrenzyReset"] = new(
            "{'Composition':[{'Type':'FrenzyStep','Event':'OnHitting','Maximum':3,'Increment':0.5}," +
            "{'Type':'FrenzyReset','Event':'OnMinionStunned','Decrement':0.5}]}", battle =>
            {
                var me = Me(battle, stats => stats.AttackCooldown = 0);
                Foe(battle);
                // At an even pace two strikes fit into 300 ms, as under AssassinStrike; the
                // growing pace makes room for a third.
                battle.Run(300).Tell($"pace {battle.Lookup.Time[me].Attack}");
                battle.Damage.Stun(battle.Now, me);
                // One stun takes the pace from 2 back to the 1 it began with.
                battle.Tell($"pace {battle.Lookup.Time[me].Attack}");
            }, "foe -10, foe -10, foe -10, pace 2, me stunned, pace 1"),
        ["ReloadPeriod"] = new("{'Type':'ReloadPeriod','Event':'OnHitting','Attacks':2,'DelayScale':1,'Duration':1000,'OptionalStatus':'Dazed'}",
            battle =>
            {
                // The second hit starts a pause of 1000 ms, shown as Dazed, and 1500 ms are enough
                // for a third hit after it. With no cooldown, it is the perk that spaces the hits.
                Me(battle, stats => stats.AttackCooldown = 0);
                Foe(battle);
                battle.Run(1500);
            }, "foe -10, me gets Dazed, foe -10, me loses Dazed, foe -10"),
        ["ReloadPeriod, the last attack before the pause still lands"] = new(
            "{'Type':'ReloadPeriod','Event':'OnAttacking','Attacks':2,'DelayScale':0,'Duration':1000}", battle =>
            {
                // The pause starts with the second attack, before its damage is dealt, and that
                // damage still comes through. The run ends before a third.
                Me(battle, stats => stats.AttackCooldown = 0);
                Foe(battle);
                battle.Run(1000);
            }, "foe -10, foe -10"),
        ["PulsingAura, damage"] = new("{'Type':'PulsingAura','Event':'OnMinionThinking','Aura':'Damage','Range':2,'Ratio':0.5}", battle =>
        {
            // Both foes are beyond the strike range of 1, so the damage is the aura's: 10 x 0.5 =
            // 5 a pulse, felt at 1.9 but not at 2.1.
            Me(battle, stats => stats.AttackTiming = stats.AttackCooldown = 0);
            Foe(battle, 1.9f);
            Foe(battle, 2.1f, "far");
            battle.Run(2100);
        }, "foe -5, foe -5, foe -5"),
        ["PulsingAura, healing"] = new("{'Type':'PulsingAura','Event':'OnMinionThinking','Aura':'Heal','Range':2,'Ratio':0.5}", battle =>
        {
            Me(battle);
            // Two pulses of 5 fill it from 90 to 100. "me" is at full health and is not told as
            // healed.
            battle.Lookup.Health[battle.Unit("friend", CombatSide.Player, -1)] = 90;
            battle.Run(2100);
        }, "friend healed to 95, friend healed to 100"),
        ["StatusAura"] = new("{'Type':'StatusAura','Event':'OnMinionThinking','Status':'Slow','Range':1,'Ratio':1}", battle =>
        {
            // Range 0 keeps strikes out of the story. The friend at 0.4 stands inside the aura to
            // show that its own side is spared.
            Me(battle, stats => stats.Range = 0);
            var foe = Foe(battle);
            battle.Unit("friend", CombatSide.Player, 0.4f, stats => stats.Range = 0);
            battle.Run(500);
            battle.Lookup.Position[foe] = 3;
            battle.Run(1000);
        }, "foe gets Slow, foe loses Slow"),
        ["AuraPulse, damage"] = new("{'Type':'AuraPulse','Event':'OnAuraPulse','Aura':'Damage','Range':1,'Ratio':0.5}", battle =>
        {
            // The perk listens to OnAuraPulse, and this aura in the stats is what supplies the
            // pulses.
            Me(battle, stats => { stats.Aura = AuraTypes.CustomPulsingAura; stats.Range = 0; });
            Foe(battle);
            battle.Run(500);
        }, "foe -5"),
        ["AuraPulse, healing"] = new("{'Type':'AuraPulse','Event':'OnAuraPulse','Aura':'Heal','Range':1,'Ratio':0.5}", battle =>
        {
            // The aura heals its own bearer: 50 + 10 x 0.5 = 55. The friend is in range but
            // unhurt, so nothing is told of it.
            battle.Lookup.Health[Me(battle, stats => stats.Aura = AuraTypes.CustomPulsingAura)] = 50;
            battle.Unit("healthy friend", CombatSide.Player, 0.4f);
            battle.Run(500);
        }, "me healed to 55"),
        ["AoEStatusOnSpawn"] = new("{'Type':'AoEStatusOnSpawn','Event':'OnMinionCreating','Status':'Haste','Range':1,'Duration':0.5}", battle =>
        {
            battle.Unit("friend", CombatSide.Player, -9);
            // One step first, or the joining below would not be told, as LaneBattle is silent
            // about units placed at time 0.
            battle.Run(33);
            // CreateUnit, unlike Unit, takes no position and puts "me" at -9.9, which is 0.9 from
            // the friend. The perk acts before the visual is made, so Haste is told ahead of the
            // joining.
            battle.Factory.CreateUnit(battle.Ours, battle.Stats("me", stats => stats.Perks = ["Perk"]));
            battle.Run(600);
        }, "friend gets Haste, me joins Player at -9.9, friend loses Haste"),
        ["OneTimeStatus"] = new("{'Type':'OneTimeStatus','Event':'OnAttacking','Status':'Stealth','Duration':1,'StatusParam':0}",
            Duel(), "me gets Stealth, foe -10"),

        ["Interrupt"] = new("{'Type':'Interrupt','Event':'OnAttacking'}", Duel(), ""),
        ["MovingFront"] = new("{'Type':'MovingFront','Event':'OnMinionThinking','Range':1}", battle =>
        {
            Me(battle, stats => { stats.Speed = 0.001f; stats.Range = 0; });
            var foe = Foe(battle);
            battle.Run(66).TellPosition(foe);
        }, "foe -10, foe -10, foe -10, foe at 0.13"),
        ["MovingFront, unmovable"] = new("{'Type':'MovingFront','Event':'OnMinionThinking','Range':1}", battle =>
        {
            Me(battle, stats => stats.Range = 0);
            var foe = Foe(battle);
            // Stands within the range of 1 and cannot be moved; with it there, foe keeps its place
            // and nobody is hurt.
            Foe(battle, 0.8f, "rock", stats => stats.Perks = ["#Unmovable"]);
            battle.Run(66).TellPosition(foe);
        }, "foe at 0.5"),
        ["ProtectorPush"] = new("{'Type':'ProtectorPush','Event':'OnMinionThinking','WalkDistance':10,'Range':1}", battle =>
        {
            Me(battle, stats => { stats.Speed = 0.001f; stats.Range = 0; });
            var foe = Foe(battle);
            // The first 33 ms move foe from 0.5 to the edge of the range, 1. The second reading
            // shows that it is not driven on from there.
            battle.Run(33).TellPosition(foe);
            battle.Run(66).TellPosition(foe);
        }, "foe at 1, foe at 1"),
        ["ProtectorAttack"] = new("{'Type':'ProtectorAttack','Event':'OnAttacking','WalkDistance':10}", battle =>
        {
            Me(battle);
            Foe(battle);
            // At 0 it stands exactly 10 from its own character, not yet past WalkDistance, so it
            // makes no strike. The next one, at 0.1, is past it and strikes.
            battle.Run(300).Tell("farther out");
            battle.Unit("me", CombatSide.Player, 0.1f, stats => stats.Perks = ["Perk"]);
            battle.Run(300);
        }, "farther out, me joins Player at 0.1, foe -10"),
        ["JumpForward"] = new("{'Type':'JumpForward','Event':'OnMinionThinking','TriggerRange':1,'Distance':3}", battle =>
        {
            var me = Me(battle);
            Foe(battle, 1.9f);
            battle.Run(300).TellPosition(me);
        }, "me casts CastTeleportStart on [], me casts CastTeleportEnd on me, me at 3"),
        ["JumpForward, before the enemy character"] = new("{'Type':'JumpForward','Event':'OnMinionThinking','TriggerRange':3,'Distance':10}", battle =>
        {
            var me = Me(battle);
            // A full jump of 10 would end at 16.5, beyond the character at 10; it stops 1 before
            // the character, at 9.
            battle.Lookup.Position[me] = 6.5f;
            battle.Run(33).TellPosition(me);
        }, "me casts CastTeleportStart on [], me casts CastTeleportEnd on me, me at 9"),
        ["ChargeMove and ChargeStrike"] = new(
            "{'Composition':[{'Type':'ChargeMove','Event':'OnMinionThinking','MinDistance':2}," +
            "{'Type':'ChargeStrike','Event':'OnHitting','KnockbackDistance':1,'BonusRange':1}]}", battle =>
            {
                Me(battle, stats => { stats.Speed = 0.005f; stats.AttackCooldown = 0; });
                Foe(battle, 4);
                // Pushed along with foe by the bonus range, though the 10 damage goes to foe
                // alone.
                Foe(battle, 4.5f, "other");
                battle.Run(900);
            }, "me gets Haste, me loses Haste, foe pushed 1, other pushed 1, foe -10"),
        ["AssassinLurk"] = new("{'Type':'AssassinLurk','Event':'OnSearchingForTarget'}", battle =>
        {
            var me = Me(battle, stats => stats.Speed = 0.01f);
            battle.Lookup.StatusManager.AddStatus(me, UnitStatuses.Stealth, 1, 0, 0);
            Foe(battle);
            // foe is already in reach, but the lurking unit goes for the farthest. At 0.01 per ms
            // it needs about 300 ms to come within 1 of it, and the wind-up follows, which the 700
            // ms cover.
            Foe(battle, 4, "farthest");
            battle.Run(700);
        }, "me gets Stealth, farthest -10"),
        ["AssassinStrike"] = new("{'Type':'AssassinStrike','Event':'OnApplyingDamage','DamageRatio':3}", battle =>
        {
            // The first strike comes out of stealth: 10 x 3 = 30, with the status lost before the
            // blow is told. The second has no stealth left and is a plain 10.
            battle.Lookup.StatusManager.AddStatus(Me(battle, stats => stats.AttackCooldown = 0), UnitStatuses.Stealth, 1, 0, 0);
            Foe(battle);
            battle.Run(300);
        }, "me gets Stealth, me loses Stealth, foe -30!, foe -10"),

        ["CloneMinion"] = new("{'Type':'CloneMinion','Event':'OnMinionCreating','Count':2,'Offset':0.5}", battle =>
        {
            battle.Run(33);
            // The copies stand 0.5 and 1 ahead of the first at -9.9. They are told before it,
            // because they are made while it is still being created, and they are not copied in
            // turn.
            battle.Factory.CreateUnit(battle.Ours, battle.Stats("me", stats => stats.Perks = ["Perk"]));
        }, "me joins Player at -9.4, me joins Player at -8.9, me joins Player at -9.9"),
        ["SpawnUnit"] = new("{'Type':'SpawnUnit','Event':'OnHitting','UnitId':'wolf','PositionOffset':1,'Count':2}",
            battle => { Summoner(battle); Foe(battle); battle.Run(300); }, "wolf joins Player at 1.1, wolf joins Player at 0.6, foe -10"),
        ["TransformUnit"] = new("{'Type':'TransformUnit','Event':'OnHitting','UnitId':'wolf','RarityBonus':0,'FlipSides':true,'EffectName':'Puff'}",
            battle => { Summoner(battle); Foe(battle); battle.Run(300); }, "me casts Puff on foe, foe falls, wolf joins Player at 0.49"),
        ["TransformUnitAoE"] = new(
            "{'Type':'TransformUnitAoE','Event':'OnHitting','UnitId':'wolf','RarityBonus':0,'FlipSides':false,'EffectName':'Puff'," +
            "'Range':1,'Count':1,'Random':false,'Friendly':false,'CenterAroundTarget':true}", battle =>
            {
                Summoner(battle);
                Foe(battle);
                Foe(battle, 1.4f, "other");
                // The epic unit is on the list of the cast, yet is not turned into the wolf. With
                // Count at 1, foe as the one struck and other as one more are changed, each where
                // it stood, and the wolves stay on the enemy's side.
                Foe(battle, 1.3f, "epic", stats => stats.TraitMask = TraitDecoder.GetTraitForRarity("epic"));
                battle.Run(300);
            }, "me casts Puff on [foe epic other], foe falls, wolf joins Enemy at 0.5, other falls, wolf joins Enemy at 1.4"),
        ["CastSpell"] = new("{'Type':'CastSpell','Event':'OnAttacking','SpellType':'Meteor1'}", battle =>
        {
            // The perk finds its spell by SpellType among the effects the unit carries, so the Id
            // has to match. The meteor's 30 follow the ordinary 10.
            Me(battle, stats => stats.CastableEffects = [Meteor()]);
            Foe(battle);
            battle.Run(150);
        }, "foe -10, foe -30"),
        ["Molerider"] = new("{'Type':'Molerider','Event':'OnMinionThinking','KnockbackRange':1,'DamageRatio':1,'StunDuration':0.5}", battle =>
        {
            // At 0.01 per ms it covers 14 in 1400 ms, past the end of the lane, so it is allowed
            // to leave. It hits each foe once on the way, and theirs goes unhurt, as
            // IgnoreCharacter is not given.
            Me(battle, stats => { stats.Speed = 0.01f; stats.Range = 0; stats.CanLeaveBattlefield = true; });
            Foe(battle, 2);
            Foe(battle, 3, "other");
            battle.Run(1400);
        }, "foe -10, foe pushed 1, foe gets Slow, other -10, other pushed 1, other gets Slow, foe loses Slow, other loses Slow"),
        ["Molerider, through the enemy character"] = new(
            "{'Type':'Molerider','Event':'OnMinionThinking','KnockbackRange':1,'StunDuration':0.5,'IgnoreCharacter':false}", battle =>
            {
                // Starts 1 short of the character. With IgnoreCharacter set to false the ride
                // hurts it, for a full 10 though no DamageRatio is given.
                battle.Lookup.Position[Me(battle, stats => { stats.Speed = 0.01f; stats.Range = 0; stats.CanLeaveBattlefield = true; })] = 9;
                battle.Run(400);
            }, "theirs -10"),
        ["DamageZone"] = new(
            "{'Type':'DamageZone','Event':'OnMinionDying','EffectName':'Pool','Range':1,'Duration':0.5,'DamageCoef':0.55,'Delay':0.1}",
            Dies(after: battle => battle.Run(900)), "me falls, me -100, foe -5, foe -5"),
        ["DamageZone, left behind"] = new(
            "{'Type':'DamageZone','Event':'OnMinionStunned','EffectName':'Pool','Range':1,'Duration':0.5,'DamageCoef':0.5,'Delay':0}", battle =>
            {
                var me = Me(battle, stats => stats.Range = 0);
                Foe(battle);
                Foe(battle, 5, "far");
                battle.Run(33);
                battle.Damage.Stun(battle.Now, me);
                // The zone stays where the stun happened: foe at 0.5 keeps losing 5, while far,
                // now beside "me", loses nothing.
                battle.Lookup.Position[me] = 5;
                battle.Run(900);
            }, "me stunned, foe -5, foe -5, foe -5"),

        ["TimedRangedTrigger, TimedHeal"] = new(Timed("'Type':'TimedHeal','Number':2,'Range':4,'PowerRatio':1.5",
            "{'Type':'TimedRangedTrigger','Event':'OnMinionThinking','Range':4,'Friendly':true,'IgnoreSelf':false,'Filter':'Wounded'}"),
            battle =>
            {
                Me(battle);
                var friend = battle.Unit("friend", CombatSide.Player, -1);
                // With nobody wounded the ability holds back, though its wind-up is long over.
                // After this mark the heal gives 50 + 10 x 1.5 = 65.
                battle.Run(300).Tell("hurt");
                battle.Lookup.Health[friend] = 50;
                battle.Run(300);
            }, "hurt, me casts CastHeal on [friend], friend healed to 65"),
        ["TimedAvailableSoul, TimedResurrection"] = new(Timed("'Type':'TimedResurrection','HpRatio':0.5,'Count':2",
            "{'Type':'TimedAvailableSoul','Event':'OnMinionThinking'}"),
            battle =>
            {
                Me(battle);
                battle.Run(33);
                // Souls are handed to the recorder directly, without a death in battle, and after
                // a first step so that the joinings are told. Both units appear where "me" stands,
                // and the champion becomes invulnerable.
                battle.Lookup.DeathRecorder.AddSoul(CombatSide.Player, battle.Stats("champion", stats => stats.Perks = ["Champion"]));
                battle.Lookup.DeathRecorder.AddSoul(CombatSide.Player, battle.Stats("other"));
                battle.Run(200);
            }, "champion joins Player at 0, other joins Player at 0, me casts CastRessurection on [champion other], champion gets Invulnerable"),
        ["TimedExecuteSelection, TimedExecute"] = new(Timed("'Type':'TimedExecute'",
            "{'Type':'TimedExecuteSelection','Event':'OnMinionThinking','HpTreshold':0.3,'Range':4}"),
            battle =>
            {
                Me(battle);
                Foe(battle, 2);
                // Exactly the threshold, 30 of 100, which counts. The blow takes all that is left,
                // and foe is passed over at full health, though nearer.
                battle.Lookup.Health[Foe(battle, 3, "weak")] = 30;
                battle.Run(200);
            }, "weak falls, weak -30, me casts Execute on weak"),
        ["TimedExecute without a target"] = new(Timed("'Type':'TimedExecute'"), AbilityWith(_ => { }), ""),
        ["TimedOneTimeTrigger"] = new(Timed("'Type':'TimedSelfStatus','Status':'Haste','Duration':0.1",
            "{'Type':'TimedOneTimeTrigger','Event':'OnMinionThinking'}"),
            battle => { Me(battle, stats => stats.AttackCooldown = 0); battle.Run(900); }, "me casts CastHaste on me, me gets Haste, me loses Haste"),
        ["TimedSpawnUnit"] = new(
            "{'Composition':[{'Type':'TimedScheduling','Event':'OnMinionThinking','MinTime':0.5,'MaxTime':0.5}," +
            "{'Type':'TimedSpawnUnit','Event':'OnMinionThinking','UnitId':'wolf','PositionOffset':0,'Count':2}]}",
            battle => { Summoner(battle); battle.Run(600); }, "wolf joins Player at 0.1, wolf joins Player at -0.4"),
        ["TimedCastSpell"] = new(Timed("'Type':'TimedCastSpell','SpellType':'Battlerage1'"), battle =>
        {
            Me(battle, stats => stats.CastableEffects = [new EffectStats { Id = "Battlerage1", Type = "Battlerage", Duration = 9000, Range = 1 }]);
            battle.Run(700);
        }, "me gets Berserk"),
        ["TimedPolymorph"] = new(Timed("'Type':'TimedPolymorph','Range':3,'Duration':2,'EffectRange':0"),
            AbilityWith(battle => Foe(battle, 2)), "me casts CastChicken on foe, foe gets Chicken"),
        ["HealFirst"] = new(Timed("'Type':'HealFirst','HealedHPRatio':0.25"), AbilityWith(battle =>
            battle.Lookup.Health[battle.Unit("friend", CombatSide.Player, 2, stats => stats.Health = 130)] = 50),
            "me casts CastHeal on friend, friend healed to 82"),
        ["HealFirst, itself in front"] = new(Timed("'Type':'HealFirst','HealedHPRatio':0.25"), AbilityWith(battle =>
            battle.Lookup.Health[battle.Unit("friend", CombatSide.Player, -2)] = 50), ""),
        ["TimedWhack"] = new(Timed("'Type':'TimedWhack','Status':'Slow','Duration':2,'Range':3,'DamageRatio':1.5,'KnockbackDistance':1"),
            AbilityWith(battle => Foe(battle, 2)), "foe gets Slow, foe -15, foe pushed 1"),
        ["TimedStatus"] = new(Timed("'Type':'TimedStatus','Range':3,'Friendly':true,'IgnoreSelf':true,'Status':'Haste','Duration':2,'EffectName':'Go'"),
            AbilityWith(battle => battle.Unit("friend", CombatSide.Player, -2)), "me casts Go on friend, friend gets Haste"),
        ["TimedAoEStatus"] = new(
            Timed("'Type':'TimedAoEStatus','Range':3,'Friendly':false,'IgnoreSelf':true,'Status':'Fear','Duration':2,'EffectSplashRange':1"),
            AbilityWith(battle =>
            {
                // fighter and other have an attack of 10. foe stands at the same 2 as fighter but
                // has none, and is left out of the cast.
                battle.Unit("fighter", CombatSide.Enemy, 2, stats => stats.AttackTiming = stats.AttackCooldown = 0);
                battle.Unit("other", CombatSide.Enemy, 4, stats => stats.AttackTiming = stats.AttackCooldown = 0);
                Foe(battle, 2);
            }), "me casts CastFear on [fighter other], fighter gets Fear, other gets Fear"),
        ["AoEDamage"] = new(Timed("'Type':'AoEDamage','Range':3,'Ratio':1.55,'SkillName':'Quake'"), AbilityWith(battle =>
        {
            Foe(battle, 2);
            Foe(battle, 2.5f, "other");
        }), "foe -15, other -15, me casts Quake on [foe other]"),
        ["ChillWave"] = new(Timed("'Type':'ChillWave','Range':3,'Duration':2,'KnockbackDistance':1"),
            AbilityWith(battle => Foe(battle, 2)), "foe pushed 1, foe gets Slow, me casts CastWaveOfIce on [foe], foe -10"),
        ["TimedEnergyPump"] = new(Timed("'Type':'TimedEnergyPump','EnergyGain':2"),
            battle => { AbilityWith(_ => { })(battle); battle.TellEnergy(); }, "me casts CastEnergyPump on me, energy 7 to 5"),
        ["TimedCatapult"] = new(Timed("'Type':'TimedCatapult','Range':3,'TeleportRange':5"), battle =>
        {
            Me(battle);
            // A trace of speed makes the friend one that can be thrown; the tower in the next case
            // has none set and stays. In 150 ms it would walk 0.0015, too little to show, so the 5
            // is the TeleportRange counted from "me" at 0.
            var friend = battle.Unit("friend", CombatSide.Player, -2, stats => stats.Speed = 0.00001f);
            battle.Run(150).TellPosition(friend);
        }, "me casts CastTeleportEnd on friend, friend at 5"),
        ["TimedCatapult with nobody to throw"] = new(Timed("'Type':'TimedCatapult','Range':3,'TeleportRange':5"),
            AbilityWith(battle => battle.Unit("tower", CombatSide.Player, -2)), ""),
        ["TimedAlchemist"] = new(Timed(
            "'Type':'TimedAlchemist','Explodes':true,'FireWeight':3,'FireRatio':1,'HealWeight':3,'HealRatio':1,'SlowWeight':3"), battle =>
            {
                // LaneBattle writes nothing of new auras, so the script listens itself. Which
                // potion comes first is settled by the fixed random numbers.
                battle.Lookup.Aura.OnAuraAdded += (me, index) => battle.Tell($"{battle.Lookup.Aura[me][index].AuraType}");
                AbilityWith(_ => { })(battle);
            }, "me casts CastUsePotion on me, HealingAura"),
        ["TimedTransformUnit"] = new(
            Timed("'Type':'TimedTransformUnit','UnitId':'wolf','RarityBonus':0,'FlipSides':false",
                "{'Type':'TimedExecuteSelection','Event':'OnMinionThinking','HpTreshold':1,'Range':4}"),
            battle => { Summoner(battle); Foe(battle, 2); battle.Run(150); }, "me casts  on foe, foe falls, wolf joins Enemy at 2"),
        ["TimedTransformUnitAoE"] = new(
            Timed("'Type':'TimedTransformUnitAoE','UnitId':'wolf','RarityBonus':0,'FlipSides':false,'EffectName':'Puff'," +
                "'Range':4,'Count':1,'Random':false,'Friendly':false,'CenterAroundTarget':false"),
            battle =>
            {
                Summoner(battle);
                Foe(battle, 2);
                // With Count at 1 and Random off, this one is changed and the nearer foe at 2 is
                // not.
                Foe(battle, 3, "rear");
                battle.Run(150);
            }, "me casts Puff on [rear], rear falls, wolf joins Enemy at 3"),

        ["UnitSpell and CastEffect"] = new(
            "{'Composition':[{'Type':'UnitSpell','Event':'OnHitting'},{'Type':'CastEffect','Event':'OnHitting','SkillName':'X'}]}",
            Duel(), "foe -10"),

        ["every 2nd CriticalDamage"] = new("{'Type':'CriticalDamage','Event':'OnApplyingDamage','Counter':2,'Ratio':3}",
            ManyBlows, "foe -10, foe -30!, foe -10, foe -30!"),
        ["StatusAttack, once on the 2nd"] = new("{'Type':'StatusAttack','Event':'OnHitting','Counter':2,'Once':true,'Status':'Slow','Duration':0.05}",
            ManyBlows, "foe -10, foe gets Slow, me casts StatusHitSlow on foe, foe -10, foe loses Slow, foe -10, foe -10"),
        ["every 3rd AoEStatusAttack"] = new("{'Type':'AoEStatusAttack','Event':'OnHitting','Counter':3,'Status':'Slow','Duration':9,'BonusRange':1}",
            ManyBlows, "foe -10, foe -10, foe gets Slow, me casts StatusHitSlow on [foe], foe -10, foe -10"),
        ["every 2nd KnockbackOnAttack"] = new("{'Type':'KnockbackOnAttack','Event':'OnHitting','Counter':2,'Distance':0.1}",
            ManyBlows, "foe -10, foe pushed 0.1, foe -10, foe -10, foe -10"),
        ["every 2nd SpawnUnit"] = new("{'Type':'SpawnUnit','Event':'OnHitting','Counter':2,'Once':true,'UnitId':'wolf','PositionOffset':-2}",
            ManyBlows, "foe -10, wolf joins Player at -1.9, foe -10, foe -10, foe -10"),
        ["every 3rd CastSpell"] = new("{'Type':'CastSpell','Event':'OnHitting','Counter':3,'SpellType':'Meteor1'}",
            ManyBlows, "foe -10, foe -10, foe -10, foe -10, foe -30"),
        ["every 2nd TransformUnit"] = new(
            "{'Type':'TransformUnit','Event':'OnHitting','Counter':2,'UnitId':'wolf','RarityBonus':0,'FlipSides':false}",
            ManyBlows, "foe -10, me casts  on foe, foe falls, wolf joins Enemy at 0.5, wolf -10, wolf -10"),
        ["every 2nd TransformUnitAoE"] = new(
            "{'Type':'TransformUnitAoE','Event':'OnHitting','Counter':2,'UnitId':'wolf','RarityBonus':0,'FlipSides':false,'EffectName':'Puff'," +
            "'Range':1,'Count':0,'Random':false,'Friendly':false,'CenterAroundTarget':false}",
            ManyBlows, "foe -10, me casts Puff on [foe], foe falls, wolf joins Enemy at 0.5, wolf -10, me casts Puff on [], wolf -10"),
    };

    /// <summary>"me" dies of a blow by nobody, with "foe" beside it.</summary>
    private static Action<LaneBattle> Dies(Action<LaneBattle>? setUp = null, Action<LaneBattle>? after = null) => battle =>
    {
        var me = Me(battle, stats => stats.Range = 0);
        Foe(battle);
        // Extra units stand ready before the first step. The fighter of BombOnDeath, for one, has
        // an attack and passes the Aggressive filter, while foe, with none, does not.
        setUp?.Invoke(battle);
        battle.Run(33);
        // Exactly its full health, from nobody. OnMinionDying comes before the death is told, so
        // what the perk does at once precedes "falls" and "-100".
        battle.Damage.ReduceHealth(battle.Now, -1, me, 100, false, false);
        // No step follows the blow by itself; effects that need time, such as the damage zone,
        // have to run on here.
        after?.Invoke(battle);
    };

    private static Action<LaneBattle> AbilityWith(Action<LaneBattle> others) => battle =>
    {
        Me(battle);
        others(battle);
        // Just past the wind-up of 100 ms, so the ability acts once; the cooldown of a minute
        // rules out a second time.
        battle.Run(150);
    };

    /// <summary>
    /// A perk names the unit it summons by UnitId, which has to be found among these stats.
    /// </summary>
    private static void Summoner(LaneBattle battle) => Me(battle, stats => stats.SummonableUnits = [Wolf(battle)]);

    private static UnitStats Wolf(LaneBattle battle) => battle.Stats("wolf", stats => stats.Attack = 0);

    /// <summary>
    /// The Id answers to the SpellType Meteor1, and Power is the 30 seen in the stories.
    /// </summary>
    private static EffectStats Meteor() => new() { Id = "Meteor1", Type = "Meteor", Power = 30, Range = 1 };

    /// <summary>Four strikes of a unit that could also summon and cast.</summary>
    private static void ManyBlows(LaneBattle battle)
    {
        Me(battle, stats =>
        {
            // With a wind-up of 100 ms and no cooldown four strikes fit into the 500 ms, so a
            // counter of 2 can come round twice and one of 3 once.
            stats.AttackCooldown = 0;
            // Perks that neither summon nor cast leave these two unused, so one scene serves all
            // the counters.
            stats.SummonableUnits = [Wolf(battle)];
            stats.CastableEffects = [Meteor()];
        });
        Foe(battle);
        // The stories show which blow sets the perk off: a critical counter of 2 raises blows 2
        // and 4 to 30, while the status with Once comes on the 2nd alone.
        battle.Run(500);
    }
}
