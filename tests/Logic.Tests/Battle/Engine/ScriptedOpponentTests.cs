/*
 * Plays battles against an opponent driven by a ScriptedAIPattern, whose states are joined by
 * transitions that wait for events. Some tests play campaign missions as they are. The others
 * replace the enemy's AISetup before the battle is built, through Start or a config change, then
 * listen to OnAIStateMachineChanged or read the recorded spawns. Expected play times fall on
 * multiples of 33 ms.
 */
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Definitions.Ai;
using static Ostrel.Logic.Definitions.Ai.ScriptedAIEvent;

namespace Ostrel.Logic.Tests.Battle.Engine;

public class ScriptedOpponentTests
{
    private const string Mission = "l01_t01_pve01";

    public static TheoryData<string> CampaignMissions => [.. TestBattle.Data.Missions.Values.Where(mission => mission.EnemyTeam is not null).Take(12).Select(mission => mission.Id)];

    [Theory]
    [MemberData(nameof(CampaignMissions))]
    public void Campaign_battles_come_to_a_result(string mission)
    {
        var battle = TestBattle.Campaign(mission, autoPlay: true);
        battle.PlayToTheEnd();
        Assert.True(battle.GameOver);
    }

    /// <summary>Whoever still looks for the buttons must not lose.</summary>
    [Theory]
    [InlineData("l01_t01_pve01", 20)]
    [InlineData("l01_t01_pve02", 12)]
    public void The_first_battles_are_won_with_a_card_now_and_then(string mission, int secondsBetweenCards)
    {
        // Gear whose id is not in Data.Units is dropped, because only units can be put in the
        // deck. The length that remains is also the number of battles that must be won.
        string[] deck = [.. TestBattle.Data.StartingGear.Select(item => item.Value).Where(TestBattle.Data.Units.ContainsKey)];
        var victories = 0;
        for (var first = 0; first < deck.Length; first++)
        {
            // Rotates the deck so that a different card leads in each battle: first = 1 puts card
            // 1 in front and card 0 at the end.
            var battle = TestBattle.Campaign(mission, autoPlay: false, level: 1, [.. deck[first..], .. deck[..first]]);
            battle.Events.OnVictory += _ => victories++;
            for (var i = 0; !battle.GameOver; i++)
            {
                battle.Update(secondsBetweenCards * 1000);
                battle.GetBattleModel(battle.PlayerId)!.UnitButtons[i % deck.Length].Use();
            }
        }

        Assert.Equal(deck.Length, victories);
    }

    /// <summary>
    /// Param is in seconds for the two time events, a count for kills and a fraction for reach and
    /// damage. "Enemy" is seen from the opponent, so it means the player's side. An expected -1
    /// says that the state never changed.
    /// </summary>
    [Theory]
    [InlineData(TimeElapsed, 2, 2046)]
    [InlineData(TotalTimeElapsed, 3, 3003)]
    [InlineData(FirstEnemyUnitSpawned, 0, 1023)]
    [InlineData(EnemyUnitKilled, 1, 3993)]
    [InlineData(EnemyUnitKilled, 2, -1)]
    [InlineData(EnemyUnitReached, 0.06f, 2409)]
    [InlineData(AIUnitReached, 0.06f, -1)]
    [InlineData(EnemyDamaged, 0.5f, 5016)]
    [InlineData(EnemyDamaged, 0.2f, -1)]
    [InlineData(AIDamaged, 0.5f, -1)]
    public void Transitions_are_taken_when_their_event_happens(ScriptedAIEvent what, float param, int expectedTime)
    {
        var battle = Start(what, param, next: 1);
        var changedAt = -1;
        // A change to any state but 1 gives -2, which matches no expected time and so fails the
        // case.
        battle.Events.OnAIStateMachineChanged += (_, state) => changedAt = state == 1 ? battle.PlayTime : -2;

        battle.Update(1000);
        battle.Card(battle.PlayerId, "Goblin1").Use();
        battle.Update(3000);
        // The kill is noticed at once, between two steps: 3993 is the last multiple of 33 within
        // the 4000 ms advanced so far. One kill does not satisfy a Param of 2.
        battle.Manager.RunOn(battle.Lookup.Health.Id | battle.Lookup.Stats.Id, battle.Lookup.Character.Id, battle.TutorialAccess.RemoveUnit);
        battle.Step();
        battle.Update(967);
        // A third of full health lies below 0.5 but above 0.2, so just one of the EnemyDamaged
        // cases is taken, at 5016, the first multiple of 33 after 5000.
        battle.Lookup.Health[battle.PlayerId] = battle.Lookup.Character[battle.PlayerId].Health / 3;
        battle.Update(3000);

        Assert.Equal(expectedTime, changedAt);
    }

    [Fact]
    public void A_transition_to_a_state_that_does_not_exist_is_not_taken()
    {
        // The condition is met after one second, but Start defines only the states 0 to 2.
        var battle = Start(TimeElapsed, 1, next: 7);
        var changes = 0;
        battle.Events.OnAIStateMachineChanged += (_, _) => changes++;
        battle.Update(5000);
        Assert.Equal(0, changes);
    }

    [Fact]
    public void One_death_takes_one_transition()
    {
        // Both transitions wait for the same kill. The first in the list wins, and the second must
        // not follow from the state that was just left.
        var battle = Start([new() { Event = EnemyUnitKilled, Param = 1, NextState = 1 }, new() { Event = EnemyUnitKilled, Param = 1, NextState = 2 }]);
        List<int> states = [];
        battle.Events.OnAIStateMachineChanged += (_, state) => states.Add(state);
        battle.Card(battle.PlayerId, "Goblin1").Use();
        battle.Step(2);

        battle.Manager.RunOn(battle.Lookup.Health.Id | battle.Lookup.Stats.Id, battle.Lookup.Character.Id, battle.TutorialAccess.RemoveUnit);

        Assert.Equal([1], states);
    }

    [Fact]
    public void Cards_come_by_pressure_ratio_and_power()
    {
        var battle = TestBattle.Campaign(Mission, autoPlay: false, config =>
        {
            // Ratios and ImmediateSpawns are matched to the team by index, so the team is brought
            // to exactly three cards, whatever the mission gives it.
            var team = config.Enemy.Team;
            while (team.Count < 3)
                team.Add(config.UnitStatsFactory.CreateUnitFromDefinition(TestBattle.Data.Units["Orc1"], [], 1));
            team.RemoveRange(3, team.Count - 3);
            foreach (var unit in team)
                unit.AICooldown = 6000;
            config.Enemy.AISetup = new ScriptedAIPattern
            {
                States = new() { [0] = new AIState { Pressure = 2, Ratios = [1, 4, 0], ImmediateSpawns = [true, false, false] } },
            };
        });

        battle.Update(4000);

        // Shares of 1/5 and 4/5, times 5: every 3000 ms and every 750 ms.
        var spawns = battle.Recording.Record.Events.Where(e => e.EventType == MissionRecordEventTypes.UnitSpawn).Select(e => e.Time);
        // The first card comes at once, at 33, and again at 3036. The second waits 750 ms from its
        // previous play, which takes 759 ms in steps of 33. That is why its fourth play is at 3036
        // and not at 3003, the first step after 4 * 750. The third card has ratio 0 and stays
        // away.
        Assert.Equal([33, 759, 1518, 2277, 3036, 3036, 3795], spawns);
    }

    private static BattleLogic Start(ScriptedAIEvent what, float param, int next) => Start([new() { Event = what, Param = param, NextState = next }]);

    private static BattleLogic Start(List<ScriptedAITransition> transitions) => TestBattle.Campaign(Mission, autoPlay: false, config =>
        config.Enemy.AISetup = new ScriptedAIPattern
        {
            States = new()
            {
                [0] = new AIState { Id = 0, Transitions = transitions },
                [1] = new AIState { Id = 1 },
                [2] = new AIState { Id = 2 },
            },
        });
}
