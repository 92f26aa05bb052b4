using Ostrel.Logic.Protocol;
using Ostrel.Server.Content;
using Ostrel.Server.Handlers;
using Ostrel.Server.Store;

namespace Ostrel.Server.Live;

/// <summary>Gives and takes what a live battle is about: the same as after any battle in the arena.</summary>
internal sealed class Settlement(GameStore store, World world, TimeProvider clock)
{
    public FinishPvpMissionResponse Settle(string player, bool won, bool drawn) => store.Transact(connection =>
    {
        var society = new Society(connection, world, clock.GetUtcNow());
        var answer = new FinishPvpMissionResponse { Trophies = 0, NewLeagueReached = false };
        society.Change(player, visit =>
        {
            answer = BattleMethods.SettleArenaBattle(visit, society, visit.MainArena, won, drawn);
            society.Publish(visit);
        });
        return answer;
    })!;
}
