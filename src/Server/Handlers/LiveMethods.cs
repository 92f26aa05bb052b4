using Ostrel.Server.Live;
using Ostrel.Server.Rules;
using Ostrel.Server.Store;

namespace Ostrel.Server.Handlers;

/// <summary>The way into a battle in real time; the battle itself has a line of its own.</summary>
internal static class LiveMethods
{
    public static StartSyncPvpMissionResponse Begin(Visit visit, Society society, StartSyncPvpMissionRequest request, LiveArena? arena)
    {
        var player = society.Portray(visit);
        if (arena is null)
            throw new ImpossibleRequestException("There are no battles in real time here.");
        if (player.Units.Count == 0)
            throw new ImpossibleRequestException("This deck is empty.");
        if (request.Facebook)
            return FriendMethods.Fight(visit, society, request, arena);
        return new() { BattleUrl = visit.ServerAddress + arena.Invite(player, visit.ChooseBattlefield()) };
    }

    public static EmptyResponse Withdraw(Visit visit, CancelSyncPvpMissionRequest request, LiveArena? arena)
    {
        arena?.Withdraw(visit.Key);
        return new();
    }

    /// <summary>A battle for fun, or one that was never settled, has brought nothing.</summary>
    public static GetSyncPvpResultResponse TellResult(Visit visit, GetSyncPvpResultRequest request, LiveArena? arena)
    {
        if (visit.Memory.LiveBattle is { } last && last.Key == request.Battle)
            return new() { Result = last.Result };
        // The player may know before the server that his line is cut.
        return arena?.IsOpen(request.Battle) == true ? new() : new() { Result = new() { Trophies = 0, NewLeagueReached = false } };
    }
}
