using Ostrel.Logic.Battle.Engine;
using Ostrel.Server.Content;
using Ostrel.Server.Handlers;
using Ostrel.Server.Rules;
using Ostrel.Server.Store;

namespace Ostrel.Server.Live;

/// <summary>Gives and takes what a live battle is about: the same as after any battle in the arena.</summary>
internal sealed class Settlement(GameStore store, World world, TimeProvider clock)
{
    /// <summary>For both players at once, or for neither.</summary>
    /// <param name="battle">Its key.</param>
    /// <param name="length">Of the battle, in its milliseconds.</param>
    /// <param name="ends">How it ended for each.</param>
    /// <returns>What each gets, by player; nothing for one whom the server plays.</returns>
    public async Task<Dictionary<string, FinishPvpMissionResponse>> Settle(string battle, int length, params (UserInfo Player, Verdict Verdict)[] ends) => (await store.Transact(connection =>
    {
        var answers = new Dictionary<string, FinishPvpMissionResponse>();
        var society = new Society(connection, world, clock.GetUtcNow());
        foreach (var (player, seen) in ends)
        {
            society.Change(player.Key, visit =>
            {
                visit.Reason = "live_battle";
                // However fast friends run away, victories take their time.
                var time = (long)(seen.Won ? Math.Max(length, MissionRecordData.ShortestVictory) : length);
                var verdict = visit.TakeTime(visit.Now - time / visit.BattleSpeed, time) || !seen.Won ? seen : seen with { Won = false, Drawn = true };
                visit.Count(verdict, player.Units.ConvertAll(card => card.Id));
                answers[player.Key] = BattleMethods.SettleArenaBattle(visit, society, visit.MainArena, verdict);
                visit.Memory.LiveBattle = new(battle, answers[player.Key]);
                society.Publish(visit);
            });
        }
        return answers;
    }))!;
}
