using Dapper;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Store;

/// <summary>Who stands where.</summary>
internal sealed partial class Society
{
    private const int Rows = 100;
    private const int CohortRows = 50;

    /// <summary>The best of the arena.</summary>
    public GetLeaderboardResponse Top(string player) => Ranking(Query("TRUE ORDER BY trophies DESC, key LIMIT @Rows", new { Rows }), player, Trophies);

    /// <summary>The players of one league, 0 for the first; the asking player is among them if it is the player's own.</summary>
    public GetLeaderboardResponse League(string player, int league, int rows = Rows)
    {
        var leagues = world.Data.Leagues[world.MainArena];
        if (league < 0 || league >= leagues.Count)
            return new();
        var bounds = new { leagues[league].Start, End = league + 1 < leagues.Count ? leagues[league + 1].Start : int.MaxValue, player, rows };
        var people = Query("trophies >= @Start AND trophies < @End AND (key = @player OR key IN (SELECT key FROM people WHERE trophies >= @Start AND trophies < @End ORDER BY trophies DESC, key LIMIT @rows)) ORDER BY trophies DESC, key", bounds);
        return Ranking(people, player, Trophies);
    }

    /// <summary>The player's own league, in a smaller company.</summary>
    public GetLeaderboardResponse Cohort(string player, int league) => League(player, league, CohortRows) with { CohortId = $"{world.MainArena}-{league + 1}" };

    /// <summary>Points of real players, and those that the made-up ones have come to by now.</summary>
    public GetLeaderboardResponse Event(string player, LiveOpsEventsSection.Event running)
    {
        var scores = store.Query<(string Player, int Points)>("SELECT player, points FROM event_scores WHERE event = @Id AND start = @StartTime", running).ToDictionary(row => row.Player, row => row.Points);
        scores.TryAdd(player, running.Points);
        var most = world.Data.LiveOpsEvents[running.Id!].RewardTiers?.LastOrDefault()?.Points ?? 1;
        var elapsed = Math.Clamp((double)(now - running.StartTime) / (running.EndTime - running.StartTime), 0, 1);
        var people = Query("made_up OR key IN @players", new { players = scores.Keys });
        foreach (var other in people.Where(other => !scores.ContainsKey(other.Key)))
        {
            // A third of them take part, each as well as this round's luck has it.
            var luck = new Random(HashCode(other.Key + running.StartTime));
            if (luck.Next(3) == 0)
                scores[other.Key] = (int)(most * Math.Pow(luck.NextDouble(), 3) * elapsed);
        }
        return Ranking([.. people.Where(person => scores.GetValueOrDefault(person.Key) > 0 || person.Key == player).OrderByDescending(person => scores[person.Key]).ThenBy(person => person.Key, StringComparer.Ordinal)],
            player, person => scores[person.Key]);
    }

    private int Trophies(UserInfo person) => person.LastKnownTrophies.GetValueOrDefault(world.MainArena);

    private static GetLeaderboardResponse Ranking(List<UserInfo> people, string player, Func<UserInfo, int> score) => new()
    {
        Records = people.ConvertAll(person => new GetLeaderboardResponse.Record
        {
            Key = person.Key,
            Id = person.Id,
            Nick = person.Name,
            Level = person.LastKnownLevel,
            Trophies = score(person),
            Vip = person.Vip,
            Customization = person.Customization,
        }),
        PlayersPosition = people.FindIndex(person => person.Key == player) + 1,
    };

    /// <summary>The same in every process, unlike the runtime's own.</summary>
    private static int HashCode(string text) => text.Aggregate(17, (hash, letter) => unchecked(hash * 31 + letter));
}
