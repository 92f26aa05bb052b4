using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;
using Ostrel.Server.Content;
using Ostrel.Server.Handlers;
using Ostrel.Server.Rules;
using Ostrel.Server.Store;

namespace Ostrel.Server.Live;

/// <summary>Gives and takes what a live battle is about: the same as after any battle in the arena.</summary>
internal sealed class Settlement(GameStore store, World world, TimeProvider clock)
{
    /// <summary>For both players at once, or for neither.</summary>
    /// <returns>What each gets, by player; nothing for one whom the server plays.</returns>
    public async Task<Dictionary<string, FinishPvpMissionResponse>> Settle(params (UserInfo Player, Verdict Verdict)[] ends) => (await store.Transact(connection =>
    {
        var answers = new Dictionary<string, FinishPvpMissionResponse>();
        var society = new Society(connection, world, clock.GetUtcNow());
        foreach (var (player, seen) in ends)
        {
            var verdict = seen;
            society.Change(player.Key, visit =>
            {
                // However fast friends run away, victories take their time.
                if (verdict.Won && !visit.HadTime(visit.Now - MissionRecordData.ShortestVictory, MissionRecordData.ShortestVictory))
                    verdict = verdict with { Won = false, Drawn = true };
                visit.Count(verdict, player.Units.ConvertAll(card => card.Id));
                answers[player.Key] = BattleMethods.SettleArenaBattle(visit, society, visit.MainArena, verdict);
                society.Publish(visit);
            });
        }
        return answers;
    }))!;
}
