/*
 * Checks how a battle ends and who is told, and how Update turns elapsed time into steps. Listen
 * writes each announced result into results, so a missing, second or wrong announcement shows in
 * one comparison. Damage hurts a character through the battle's own damage code, and taking away a
 * character's Health component makes it fall. Results are checked against the recording as well,
 * since both must agree.
 */
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Ecs;
using Ostrel.Logic.Definitions;

namespace Ostrel.Logic.Tests.Battle.Engine;

public class BattleResultTests
{
    private readonly List<string> results = [];

    [Fact]
    public void The_first_result_stands_when_both_characters_fall_in_one_step()
    {
        var battle = Listen(TestBattle.Manual(["Knight1"]));

        // The enemy falls first, which decides the battle. The player's fall must then add neither
        // a result nor an event, so the last event still names the enemy.
        battle.Lookup.Health.RemoveComponent(battle.EnemyId);
        battle.Lookup.Health.RemoveComponent(battle.PlayerId);

        Assert.Equal(["victory"], results);
        Assert.True(battle.GameOver && battle.Recording.IsPlayerVictory);
        Assert.Equal((MissionRecordEventTypes.PlayerDeath, battle.EnemyId), LastEvent(battle));
    }

    [Theory]
    [InlineData(0, 0, "draw")]
    [InlineData(0.5f, 0, "victory")]
    [InlineData(0, 0.5f, "loss")]
    [InlineData(0.5f, 0.9f, "loss")]
    public void A_match_on_time_is_decided_by_crowns_though_nobody_watches(float damageToEnemy, float damageToPlayer, string result)
    {
        var battle = Listen(TestBattle.Manual(["Knight1"], rules: TestBattle.DefaultRules.Combine(new CustomSettings
        {
            BattleEggs = new() { Enabled = true },
            TimePhases = new() { Enabled = true, MatchDuration = 2, BoostStart = 1, BoostDuration = 1, BoostCoef = 2, Crowns = [0.66f, 0.33f, 0] },
            OstrelDefense = new(),
        })));
        // In the last case both are hurt, and the player, who lost 0.9 of his health against the
        // enemy's half, loses.
        Damage(battle, battle.EnemyId, damageToEnemy);
        Damage(battle, battle.PlayerId, damageToPlayer);

        // The match lasts 2 seconds: at 1900 ms nothing may be decided, and by 2100 ms it must be.
        battle.Update(1900);
        Assert.Empty(results);
        battle.Update(200);

        Assert.Equal([result], results);
        Assert.Equal(MissionRecordEventTypes.TimeOut, LastEvent(battle).Type);
        Assert.Equal(result == "victory", battle.Recording.IsPlayerVictory);
    }

    [Theory]
    [InlineData(0, "loss")]
    [InlineData(0.1f, "victory")]
    public void An_event_that_counts_damage_is_won_by_having_done_any(float damage, string result)
    {
        var rules = TestBattle.DefaultRules.Combine(new CustomSettings
        {
            DamageCounter = new() { Enabled = true, CountPlayer = true },
            OstrelDefense = new(),
        });
        // Quitting and falling are both ways out for the player, and neither may change the
        // result: only the damage done counts, so even a fallen player can win.
        foreach (var end in (Action<BattleLogic>[])[battle => battle.QuitEventBattle(), battle => battle.Lookup.Health.RemoveComponent(battle.PlayerId)])
        {
            // The list is shared by both rounds, so the result of the first must go.
            results.Clear();
            var battle = Listen(TestBattle.Manual(["Knight1"], rules: rules));
            Damage(battle, battle.EnemyId, damage);
            end(battle);
            Assert.Equal([result], results);
            Assert.Equal(result == "victory", battle.Recording.IsPlayerVictory);
        }
    }

    [Fact]
    public void A_rule_that_fails_does_not_stop_the_battle()
    {
        var battle = TestBattle.Manual(["Knight1"]);
        battle.Lookup.Charging.OnChargedUp += _ => throw new InvalidOperationException("A listener on the screen is broken.");
        battle.Events.OnUnitCreated += (_, _) => throw new InvalidOperationException("Another one too.");
        var knight = battle.Card(battle.PlayerId, "Knight1");
        battle.TutorialAccess.SetEnergy(battle.PlayerId, 10);
        knight.Use();

        battle.Update(30_000);

        // Every step of the 30 seconds must have run in spite of the listeners that throw, and the
        // knight must have been created just once, with his card unlocked again.
        Assert.Equal((30_000 / BattleLogic.FRAME_LIMIT_MS, 1), (battle.Frame, battle.CountUnits("Knight1")));
        Assert.False(knight.Lock);
    }

    [Fact]
    public void Whole_steps_are_run_and_the_rest_is_carried_over()
    {
        var battle = TestBattle.Manual(["Knight1"]);
        // A step takes 33 ms. The totals are 32, 33, 133 and 165 ms, which give 0, 1, 4 and 5
        // whole steps; 133 leaves 1 ms over, and with the next 32 that makes the fifth.
        foreach (var (elapsed, frames) in ((int, int)[])[(32, 0), (1, 1), (100, 4), (32, 5)])
        {
            battle.Update(elapsed);
            Assert.Equal(frames, battle.Frame);
        }
    }

    /// <summary>
    /// Returns the same battle, so that a new one can be wrapped where it is made, before anything
    /// in it can happen unheard.
    /// </summary>
    private BattleLogic Listen(BattleLogic battle)
    {
        battle.Events.OnVictory += _ => results.Add("victory");
        battle.Events.OnLoss += _ => results.Add("loss");
        battle.Events.OnDraw += _ => results.Add("draw");
        return battle;
    }

    /// <summary>
    /// Part is a share of the character's Health stat, so 0.5 takes half of it, cut down to a whole
    /// number. Zero returns early, so that no damage at all is reported.
    /// </summary>
    private static void Damage(BattleLogic battle, int character, float part)
    {
        if (part == 0)
            return;
        var damage = (int)(battle.Lookup.Character[character].Health * part);
        battle.Hits.DamageApplicator.ReduceHealth(new ProcessorScheduler(battle.Manager), -1, character, damage, skipSkills: true, spellSource: false);
    }

    private static (MissionRecordEventTypes Type, int Entity) LastEvent(BattleLogic battle) =>
        battle.Recording.Record.Events[^1] is var last ? (last.EventType, last.Entity) : default;

    /// <summary>Each card once, as the first lesson asks for it.</summary>
    [Fact]
    public void Whoever_plays_no_more_than_he_is_shown_wins_his_first_battle()
    {
        string[] shown = ["Peasant1", "Archer1", "Knight1"];
        var battle = Listen(TestBattle.Campaign("l00_t00_tut1001", autoPlay: false, level: 1, shown));
        // The peasant is played at 0 seconds, the archer at 9 and the knight at 20. Charge and
        // energy are given before each play, so only the timing and the cards decide.
        foreach (var (card, seconds) in shown.Zip((int[])[0, 9, 20]))
        {
            while (battle.PlayTime < seconds * 1000) battle.Step();
            battle.TutorialAccess.SetCharge(battle.Card(battle.PlayerId, card), 1);
            battle.TutorialAccess.SetEnergy(battle.PlayerId, 6);
            battle.Card(battle.PlayerId, card).Use();
            // A play takes effect in the step after it, so this one puts the unit on the field.
            battle.Step();
        }

        battle.PlayToTheEnd();
        Assert.Equal(["victory"], results);
        Assert.InRange(battle.PlayTime, 30_000, 90_000);
    }
}
