/*
 * Asks the server for a ranking and holds the rows that come back. Player rankings by arena,
 * league or event share one request record, while clans have their own, with other rows, under the
 * same server method. Once a player reply is read, its rows get their missing places and are
 * sorted; clan rows stay in the order in which they came.
 */
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Protocol;

public enum LeaderboardTypes
{
    Top,
    Cohort,
    League,
    Clans,
    LiveOps,
}

[ServerMethod("get_leaderboard")]
public sealed record GetLeaderboardRequest(string? Arena, LeaderboardTypes Leaderboard, int League, string? Event, bool PositionOnly)
    : ActionRequest<GetLeaderboardResponse>;

public sealed record GetLeaderboardResponse : ActionResponse, IJsonOnDeserialized
{
    /// <summary>Highest trophies first; each keeps the place that the server gave it.</summary>
    public List<Record> Records { get; set; } = [];

    [JsonPropertyName("position")]
    public int PlayersPosition { get; set; }

    public string? CohortId { get; set; }

    void IJsonOnDeserialized.OnDeserialized()
    {
        // Runs before the sort, because a missing place is taken from the row's index in the
        // reply: positions 0 and 7 become 1 and 7. The sort is stable, so rows with equal trophies
        // keep the reply's order.
        for (var i = 0; i < Records.Count; i++) Records[i].Position = Records[i].Position > 0 ? Records[i].Position : i + 1;
        Records = [.. Records.OrderByDescending(record => record.Trophies)];
    }

    public sealed record Record
    {
        public string? Key { get; set; }
        public string? Id { get; set; }
        public string? Nick { get; set; }
        public required int Level { get; set; }
        public required int Trophies { get; set; }
        public bool Vip { get; set; }

        /// <summary>The flag of his clan, if he has one.</summary>
        public string? ClanIcon { get; set; }

        [JsonPropertyName("visual")]
        public required CustomizationConfig Customization { get; set; }

        /// <summary>Without one the row's place in the reply counts.</summary>
        [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingDefault)]
        public int Position { get; set; }
    }
}

/// <summary>The same method with other rows, told apart by <see cref="LeaderboardTypes.Clans"/>.</summary>
[ServerMethod("get_leaderboard")]
public sealed record GetClansLeaderboardRequest(LeaderboardTypes Leaderboard) : ActionRequest<GetClansLeaderboardResponse>;

public sealed record GetClansLeaderboardResponse : ActionResponse
{
    /// <summary>
    /// Required, so a reply without it fails to deserialize, whereas the players' list above falls
    /// back to an empty one.
    /// </summary>
    public required List<Record> Records { get; set; }

    public sealed record Record
    {
        public string? Key { get; set; }
        public string? Name { get; set; }
        public required int Trophies { get; set; }

        [JsonPropertyName("members")]
        public required int MemberCount { get; set; }

        public string? Icon { get; set; }
    }
}
