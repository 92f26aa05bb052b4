/*
 * Checks the shortcuts that end or empty a battle, on a campaign battle that plays itself. The
 * first test lets it run, wins it at once and reads the blows back from the recording; the second
 * kills units side by side and counts the living through the component filter.
 */
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Logic.Tests.Battle.Engine;

public sealed class BattleCheatTests
{
    [Fact]
    public void A_battle_is_won_by_blows_that_could_have_been_struck()
    {
        var battle = TestBattle.Campaign("l01_t01_pve02", autoPlay: true);
        battle.Update(8000);
        // Read before WinGame, because the recorded blows must add up to at least what the enemy
        // had left at this moment, each of them below 100.
        var health = battle.Lookup.Health[battle.EnemyId];
        battle.WinGame();
        Assert.True(battle is { GameOver: true, Recording.IsPlayerVictory: true });
        var blows = battle.Recording.Record.Events.Where(happened => happened.EventType == MissionRecordEventTypes.HealthDamage && happened.Entity == battle.EnemyId).Select(static blow => int.Parse(blow.Value)).ToList();
        Assert.True(blows.Sum() >= health);
        Assert.True(blows.Max() < 100);
    }

    [Fact]
    public void One_side_loses_all_its_units()
    {
        var battle = TestBattle.Campaign("l01_t01_pve02", autoPlay: true);
        // Plays on in slices of 300 ms, 30 seconds at most, until both sides have units; otherwise
        // the counts of zero below would prove nothing.
        for (var i = 0; i < 100 && (CountUnits(CombatSide.Player) == 0 || CountUnits(CombatSide.Enemy) == 0); i++) battle.Update(300);
        battle.KillAllTeamUnits(player: false);
        Assert.Equal(0, CountUnits(CombatSide.Enemy));
        Assert.NotEqual(0, CountUnits(CombatSide.Player));
        battle.KillAllUnits();
        Assert.Equal(0, CountUnits(CombatSide.Player));
        // Units alone do not decide a battle, so with both sides empty it still goes on.
        Assert.False(battle.GameOver);

        int CountUnits(CombatSide side)
        {
            var count = 0;
            battle.Manager.RunOn(battle.Lookup.Stats.Id | battle.Lookup.Health.Id | battle.Lookup.Visual.Id, 0, unit => count += battle.Lookup.IsUnit(unit) && battle.Lookup.Team[unit] == side ? 1 : 0);
            return count;
        }
    }
}
