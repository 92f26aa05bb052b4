using System.Collections.Concurrent;
using System.Text.Json;
using Dapper;

namespace Ostrel.Server.Store;

/// <summary>The leaderboards.</summary>
internal sealed partial class Society
{
    private const int Rows = 100;
    private const int CohortRows = 50;
    private const int ManyLooks = 10_000;

    /// <summary>The best are shown again and again, and reading their looks took most of the time.</summary>
    private static readonly ConcurrentDictionary<string, CustomizationConfig> Looks = [];

    /// <summary>All players of an event compete with each other.</summary>
    private const string EventGroup = "1";

    /// <summary>The best of the arena.</summary>
    public GetLeaderboardResponse Top(string player) => Best(player, 0, int.MaxValue, Rows);

    /// <summary>The best of one league, 0 for the first.</summary>
    public GetLeaderboardResponse League(string player, int league, int rows = Rows)
    {
        var leagues = world.Data.Leagues[world.MainArena];
        if (league < 0 || league >= leagues.Count)
            return new();
        return Best(player, leagues[league].Start, league + 1 < leagues.Count ? leagues[league + 1].Start : int.MaxValue, rows);
    }

    /// <summary>The player's own league, in a smaller company.</summary>
    public GetLeaderboardResponse Cohort(string player, int league) => League(player, league, CohortRows) with { CohortId = $"{world.MainArena}-{league + 1}" };

    /// <summary>The best by points: real players, and the made-up ones with what they have come to by now.</summary>
    public GetLeaderboardResponse Event(string player, LiveOpsEventsSection.Event running)
    {
        var round = new { running.Id, running.StartTime, player, running.Points, Rows };
        var scores = store
            .Query<(string Player, int Points)>("SELECT player, points FROM event_scores WHERE event = @Id AND start = @StartTime ORDER BY points DESC, player LIMIT @Rows", round)
            .ToDictionary(row => row.Player, row => row.Points);
        if (running.Points > 0)
            scores[player] = running.Points;
        var most = world.Data.LiveOpsEvents[running.Id!].RewardTiers?.LastOrDefault()?.Points ?? 1;
        var elapsed = Math.Clamp((double)(now - running.StartTime) / (running.EndTime - running.StartTime), 0, 1);
        // A third of the made-up ones take part, each as well as this round's luck has it.
        foreach (var key in store.Query<string>("SELECT key FROM people WHERE made_up = 1"))
        {
            var luck = new Random(HashCode(key + running.StartTime));
            if (luck.Next(3) == 0 && (int)(most * Math.Pow(luck.NextDouble(), 3) * elapsed) is > 0 and var points)
                scores.TryAdd(key, points);
        }

        var ranked = scores.OrderByDescending(score => score.Value).ThenBy(score => score.Key, StringComparer.Ordinal).Select(score => score.Key).ToList();
        var shown = ranked.Take(Rows).Union(ranked.Where(key => key == player)).ToList();
        var people = Rank("key IN @shown", new { shown }).ToDictionary(person => person.Key!);
        var board = Ranking([.. shown.Where(people.ContainsKey).Select(key => people[key])], player) with { CohortId = EventGroup };
        board.Records.ForEach(person => person.Trophies = scores[person.Key!]);
        // Beyond the best there may be more real players than were read.
        var unread = Math.Max(0, store.ExecuteScalar<int>(
            "SELECT COUNT(*) FROM event_scores WHERE event = @Id AND start = @StartTime AND points > @Points", round) - scores.Count(score => score.Value > running.Points && !IsMadeUp(score.Key)));
        board.PlayersPosition = running.Points > 0 ? ranked.IndexOf(player) + 1 + unread : 0;
        if (board.Records.Find(person => person.Key == player) is { } self)
            self.Position = board.PlayersPosition;
        return board;
    }

    public static bool IsMadeUp(string key) => key.StartsWith(MadeUpKey, StringComparison.Ordinal);

    /// <summary>Those with trophies in the span, best first. The player stands at the end if others leave no place.</summary>
    private GetLeaderboardResponse Best(string player, int from, int below, int rows)
    {
        var board = Ranking(Rank("trophies >= @from AND trophies < @below ORDER BY trophies DESC, key DESC LIMIT @rows", new { from, below, rows }), player);
        if (board.PlayersPosition > 0 || Rank("key = @player AND trophies >= @from AND trophies < @below", new { player, from, below }) is not [var self])
            return board;
        board.Records.Add(self);
        board.PlayersPosition = self.Position = 1 + store.ExecuteScalar<int>(
            """
            SELECT (SELECT COALESCE(SUM(people), 0) FROM standings WHERE trophies > @Trophies AND trophies < @below)
                + (SELECT COUNT(*) FROM people WHERE trophies = @Trophies AND key > @Key)
            """, new { below, self.Trophies, self.Key });
        return board;
    }

    private static GetLeaderboardResponse Ranking(List<GetLeaderboardResponse.Record> people, string player) =>
        new() { Records = people, PlayersPosition = people.FindIndex(person => person.Key == player) + 1 };

    /// <summary>People as leaderboards show them.</summary>
    private List<GetLeaderboardResponse.Record> Rank(string where, object values) =>
    [
        .. store.Query<Face>(
            $"""
            SELECT key, id, nick, level, trophies, record ->> '$.vipUntil' AS vipUntil, record ->> '$.visual' AS look, (SELECT icon FROM clans WHERE clans.key = people.clan) AS flag
            FROM people WHERE {where}
            """, values)
            .Select(row => new GetLeaderboardResponse.Record
            {
                Key = row.Key,
                Id = row.Id,
                Nick = row.Nick,
                Level = row.Level,
                Trophies = row.Trophies,
                Vip = row.VipUntil > now,
                ClanIcon = row.Flag,
                Customization = ReadLook(row.Look),
            }),
    ];

    private static CustomizationConfig ReadLook(string text)
    {
        if (Looks.TryGetValue(text, out var known))
            return known;
        if (Looks.Count >= ManyLooks)
            Looks.Clear();
        return Looks[text] = JsonSerializer.Deserialize<CustomizationConfig>(text, Wire.Replies)!;
    }

    /// <summary>The same in every process, unlike the runtime's own.</summary>
    private static int HashCode(string text) => text.Aggregate(17, (hash, letter) => unchecked(hash * 31 + letter));

    private sealed class Face
    {
        public string Key { get; init; } = "";
        public string Id { get; init; } = "";
        public string Nick { get; init; } = "";
        public int Level { get; init; }
        public int Trophies { get; init; }
        public long? VipUntil { get; init; }
        public string Look { get; init; } = "";
        public string? Flag { get; init; }
    }
}
