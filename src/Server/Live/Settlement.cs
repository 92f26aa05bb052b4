using Ostrel.Logic.Protocol;
using Ostrel.Server.Content;
using Ostrel.Server.Handlers;
using Ostrel.Server.Store;

namespace Ostrel.Server.Live;

/// <summary>Gives and takes what a live battle is about: the same as after any battle in the arena.</summary>
internal sealed class Settlement(GameStore store, World world, TimeProvider clock)
{
    /// <summary>For both players at once, or for neither.</summary>
    /// <returns>What each gets, by player; nothing for one whom the server plays.</returns>
    public Dictionary<string, FinishPvpMissionResponse> Settle(params (string Player, bool Won, bool Drawn)[] ends) => store.Transact(connection =>
    {
        var answers = new Dictionary<string, FinishPvpMissionResponse>();
        var society = new Society(connection, world, clock.GetUtcNow());
        foreach (var (player, won, drawn) in ends)
        {
            society.Change(player, visit =>
            {
                answers[player] = BattleMethods.SettleArenaBattle(visit, society, visit.MainArena, won, drawn);
                society.Publish(visit);
            });
        }
        return answers;
    })!;
}
