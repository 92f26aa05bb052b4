/*
 * Describes a clan and its shared chest event as they travel in JSON. In memory the event is an
 * object of its own, ClanChest; on the line its members lie flat among the clan's. The two
 * serializer callbacks convert between these forms through ChestMembers, which collects whatever
 * members the clan itself does not declare. Once read, the event still holds the server's times
 * until ToLocalTime is called.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Protocol;

/// <summary>One clan with its members and its chest event.</summary>
public sealed record Clan : IJsonOnSerializing, IJsonOnDeserialized
{
    public enum Role
    {
        Member,
        Leader,
    }

    public string? Key { get; set; }
    public string? Name { get; set; }
    public string? Country { get; set; }
    public string? Icon { get; set; }
    public string? Description { get; set; }
    public required bool UsePassword { get; set; }

    /// <summary>Only the leader is told.</summary>
    public string? CurrentPassword { get; set; }

    public required List<UserInfo> Members { get; set; }

    /// <summary>The user key of the leader.</summary>
    public string? Leader { get; set; }

    [JsonIgnore]
    public ClanChestEvent ClanChest { get; set; } = new();

    /// <summary>The chest event's members travel among the clan's own, and not at all while there is no event.</summary>
    [JsonExtensionData, JsonInclude]
    internal Dictionary<string, JsonElement>? ChestMembers { get; set; }

    /// <summary>
    /// Refills ChestMembers at each write, so a change to the event belongs in ClanChest; anything
    /// put into ChestMembers by hand is overwritten here.
    /// </summary>
    void IJsonOnSerializing.OnSerializing() => ChestMembers = ClanChest.State == ClanChestEvent.EventState.NONE
        ? null
        : JsonSerializer.SerializeToElement(ClanChest, Wire.Replies).EnumerateObject().ToDictionary(member => member.Name, member => member.Value);

    void IJsonOnDeserialized.OnDeserialized()
    {
        // The start time marks that an event is present. Without it ClanChest keeps its default
        // with state NONE; with it the other members of the event must be there too, since all six
        // are JsonRequired, or reading fails.
        if (ChestMembers?.ContainsKey("clanChestStartTime") == true)
            ClanChest = JsonSerializer.SerializeToElement(ChestMembers).Deserialize<ClanChestEvent>(Wire.Replies)!;
        ChestMembers = null;
    }
}

/// <summary>The chest that a clan fills together.</summary>
public sealed record ClanChestEvent
{
    public enum EventState
    {
        RUNNING,
        CLAIMING,
        CLOSED,
        NONE,
    }

    [JsonPropertyName("clanChestStartTime"), JsonRequired]
    public long StarTime { get; set; }

    [JsonPropertyName("clanChestEndTime"), JsonRequired]
    public long EndTime { get; set; }

    [JsonPropertyName("clanChestGraceEndTime"), JsonRequired]
    public long EndGraceTime { get; set; }

    [JsonPropertyName("clanChestClaimed"), JsonRequired]
    public bool IsChestClaimed { get; set; }

    /// <summary>User key to points.</summary>
    [JsonPropertyName("clanChestContributors"), JsonRequired]
    public Dictionary<string, int> Contributors { get; set; } = [];

    [JsonPropertyName("clanChestState"), JsonRequired, JsonConverter(typeof(StateConverter))]
    public EventState State { get; set; } = EventState.NONE;

    [JsonIgnore]
    public bool IsEventActive => State != EventState.CLOSED && !IsChestClaimed;

    public bool AmIParticipating(string userKey) => IsEventActive && Contributors.ContainsKey(userKey);

    /// <summary>
    /// Converts the three times in place, so call it once for each event read: a second call would
    /// convert values that are local already.
    /// </summary>
    internal void ToLocalTime(ServerClock clock)
    {
        if (State == EventState.NONE) return;
        StarTime = clock.ToLocalTime(StarTime);
        EndTime = clock.ToLocalTime(EndTime);
        EndGraceTime = clock.ToLocalTime(EndGraceTime);
    }

    private sealed class StateConverter : NameConverter<EventState>;
}
