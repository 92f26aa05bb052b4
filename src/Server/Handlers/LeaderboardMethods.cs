/*
 * Answers requests for the standings of players and clans, which Society supplies and these
 * methods select or reshape.
 */
using Ostrel.Server.Rules;
using Ostrel.Server.Store;

namespace Ostrel.Server.Handlers;

internal static class LeaderboardMethods
{
    public static GetLeaderboardResponse GetPlayers(Visit visit, Society society, GetLeaderboardRequest request)
    {
        // A LiveOps board needs an event that is active for this player; any other id gives an
        // empty board, not an error. The guarded case must stay above the plain one.
        var board = request.Leaderboard switch
        {
            LeaderboardTypes.Top => society.Top(visit.Key),
            LeaderboardTypes.Cohort => society.Cohort(visit.Key, visit.CurrentLeague),
            LeaderboardTypes.League => society.League(visit.Key, request.League),
            LeaderboardTypes.LiveOps when visit.LiveOps.ActiveEvents.Find(running => running.Id == request.Event) is { } running => society.Event(visit.Key, running),
            LeaderboardTypes.LiveOps => new(),
            _ => throw new ImpossibleRequestException($"There is no leaderboard {request.Leaderboard}."),
        };
        // The copy made by "with" loses its records, while the board that Society returned keeps
        // them.
        return request.PositionOnly ? board with { Records = [] } : board;
    }

    /// <summary>
    /// ConvertAll keeps the order in which Strongest returns the clans.
    /// </summary>
    public static GetClansLeaderboardResponse GetClans(Visit visit, Society society, GetClansLeaderboardRequest request) => new()
    {
        Records = society.Clans.Strongest().ConvertAll(clan => new GetClansLeaderboardResponse.Record
        {
            Key = clan.Key,
            Name = clan.Name,
            Trophies = clan.Trophies,
            MemberCount = clan.MemberCount,
            Icon = clan.Icon,
        }),
    };
}
