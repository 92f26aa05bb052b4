/*
 * Plays campaign and event missions to see that what is special about their villains really
 * happens. Nearly all tests work alike: build the battle with the Visitors deck and autoplay,
 * subscribe to events that collect what is seen, play to the end and check the collection. The
 * handlers must be attached before PlayToTheEnd, since past events are not repeated. The last test
 * only looks at the cards at the start of a battle.
 */
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Rules;

namespace Ostrel.Logic.Tests.Battle.Engine;

public class VillainTests
{
    /// <summary>
    /// The player's deck in the played battles. Changing it alters the course of them all, and with
    /// it whether a villain lives long enough for his trick.
    /// </summary>
    private static readonly string[] Visitors = ["Knight1", "Warrior1", "Goblin1", "Orc1", "Spike1", "Archer1"];

    /// <summary>A trick that comes too late for its unit, or never finds its reason, is none.</summary>
    [Theory]
    [InlineData("l01_t02_pve11", 7, "StatusHitDazed")]
    [InlineData("l01_t03_pve10", 8, "Freeze1")]
    [InlineData("l02_t01_pve08", 9, "Hurricane1")]
    [InlineData("l02_t02_pve08", 11, "Bellyflop")]
    [InlineData("l03_t02_pve06", 18, "CastAoEFrozen")]
    [InlineData("l04_t01_pve06", 18, "Drumbeat")]
    [InlineData("l04_t01_pve08", 16, "Enlisted")]
    [InlineData("l04_t01_camp01", 18, "BigMoment")]
    [InlineData("l04_t03_pve03", 18, "CastInvulnerable")]
    [InlineData("l04_t03_pve08", 18, "CastDazed")]
    [InlineData("l05_t02_pve07", 21, "Lullaby1")]
    [InlineData("event_bakery_08", 16, "Toasted")]
    public void A_villains_trick_is_seen_in_his_battle(string mission, int level, string trick)
    {
        HashSet<string> seen = [];
        var battle = TestBattle.Campaign(mission, autoPlay: true, level, Visitors);
        // A trick can show as a cast, as an effect on a unit or as an effect at a position, so the
        // names from all three events go into one set.
        battle.Events.OnUnitCast += (name, _, _, _) => seen.Add(name);
        battle.Events.OnEffectStarted += (_, _, effect) => seen.Add(effect.Id);
        battle.Events.OnPositionalEffectStarted += (_, _, effect) => seen.Add(effect.Id);
        battle.PlayToTheEnd();
        Assert.Contains(trick, seen);
    }

    [Theory]
    [InlineData("l04_t01_pve01", UnitStatuses.Unstoppable)]
    [InlineData("l04_t01_pve04", UnitStatuses.MindControlImmunity)]
    [InlineData("l04_t02_pve06", UnitStatuses.Decay)]
    [InlineData("l05_t01_pve07", UnitStatuses.PoisonImmunity)]
    [InlineData("l05_t01_pve08", UnitStatuses.Enraged)]
    [InlineData("l05_t02_pve06", UnitStatuses.Zombie)]
    public void Some_states_are_known_from_villains_alone(string mission, UnitStatuses status)
    {
        HashSet<UnitStatuses> seen = [];
        // The level is the same for all these missions; the battle must last long enough for the
        // status to be applied.
        var battle = TestBattle.Campaign(mission, autoPlay: true, 18, Visitors);
        battle.Events.OnStatusApplied += (_, applied, _, _) => seen.Add(applied);
        battle.PlayToTheEnd();
        Assert.Contains(status, seen);
    }

    [Fact]
    public void Whoever_falls_in_the_sock_drawer_leaves_a_ball_of_fluff()
    {
        var battle = TestBattle.Campaign("l04_t02_pve08", autoPlay: true, 18, Visitors);
        var fluff = 0;
        // Counts at the moment a Butler1 falls and keeps the highest number. A count after the
        // battle would miss fluff that has gone by then.
        battle.Events.OnUnitKilledUnit += (_, fallen, _) => fluff = fallen == "Butler1" ? Math.Max(fluff, battle.CountUnits("Fluff1")) : fluff;
        battle.PlayToTheEnd();
        Assert.NotEqual(0, fluff);
    }

    [Fact]
    public void The_baron_puts_his_cosies_over_his_own_people()
    {
        var battle = TestBattle.Campaign("l05_t01_pve01", autoPlay: true, 18, Visitors);
        HashSet<CombatSide> safe = [];
        battle.Events.OnStatusApplied += (unit, status, _, _) =>
        {
            if (status == UnitStatuses.Invulnerable) safe.Add(battle.Lookup.Team[unit.Id]);
        };
        battle.PlayToTheEnd();
        // The set must hold exactly one side. An empty one would mean that the status was never
        // given, and a second entry that the player's units got it too.
        Assert.Equal([CombatSide.Enemy], safe);
    }

    [Fact]
    public void Hunters_are_lent_the_net_of_their_hunt()
    {
        // The hunter comes from the event's own data, so the test still holds when the hunters
        // change. The tier is asked for with the same -1 that marks the battle below.
        var hunter = TestBattle.Data.LiveOpsEvents["event_hunt"].GetTierInForce(-1)!.GetHunterIds()[0];
        // The battle is marked before its entities are made, so the lent perk is already in the
        // card's stats without a single step. "Pinch1" is the counterexample and must not get it.
        var battle = TestBattle.Campaign("event_hunt_01", autoPlay: false, 5, [hunter, "Pinch1"], config => config.MarkAsEventBattle("event_hunt", -1));
        Assert.Equal([true, false], new[] { hunter, "Pinch1" }.Select(card => battle.Lookup.Stats[battle.Card(battle.PlayerId, card).Entity].Perks.Contains("Lent_Net")));
    }
}
