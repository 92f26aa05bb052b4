using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Protocol;

/// <summary>What every battle start answers: the scripted opponent's template and the battlefield.</summary>
public abstract record BattleStartResponse : ActionResponse
{
    public string? MissionTemplate { get; set; }

    [JsonIgnore]
    public MissionEnvSetup EnvSetup { get; set; } = new();

    [JsonInclude]
    internal string? Environment
    {
        get => EnvSetup.EnvironmentId;
        set => EnvSetup.EnvironmentId = value;
    }

    [JsonInclude, JsonRequired]
    internal int EnvLength
    {
        get => EnvSetup.Length;
        set => EnvSetup.Length = value;
    }

    [JsonInclude]
    internal string? EnvMissionId
    {
        get => EnvSetup.EnvMissionId;
        set => EnvSetup.EnvMissionId = value;
    }
}

/// <summary>A reward that may be missing as a whole, then its chest is missing too.</summary>
public abstract record ContentResponse : ActionResponse
{
    [JsonPropertyName("content")]
    public Reward? Reward { get; set; }

    public string? ChestType
    {
        get => Reward is null ? null : field;
        set;
    }
}

[ServerMethod("start_mission")]
public sealed record StartMissionRequest(string LevelId, int TeamIndex, bool PveCamp) : ActionRequest<StartMissionResponse>
{
    public string? FriendId { get; init; }
}

public sealed record StartMissionResponse : BattleStartResponse
{
    /// <summary>Not on the line: campaign battles always play with the same seed.</summary>
    [JsonIgnore]
    public int Seed { get; init; }
}

[ServerMethod("finish_mission", DelaysWorldChange = true)]
public sealed record FinishMissionRequest(string LevelId, MissionRecordData Record, bool PveCamp) : ActionRequest<FinishMissionResponse>;

public sealed record FinishMissionResponse : ContentResponse;

/// <summary>Plays a won mission again with tickets.</summary>
[ServerMethod("do_mission")]
public sealed record DoMissionRequest(string LevelId, int Count) : ActionRequest<FinishMissionResponse>
{
    protected override FinishMissionResponse Parse(JsonElement detail)
    {
        var response = base.Parse(detail);
        return response.Reward is null ? response with { Reward = new Reward() } : response;
    }
}

[ServerMethod("finish_map_league", DelaysWorldChange = true)]
public sealed record FinishMapLeagueRequest : ActionRequest<FinishMapLeagueResponse>;

public sealed record FinishMapLeagueResponse : ActionResponse
{
    public Reward Reward { get; set; } = new();
    public string? ChestType { get; set; }
}

[ServerMethod("get_pvp_candidate")]
public sealed record GetPvpCandidateRequest(string Arena, bool Refresh, string? MissionId, bool Map, bool AdWatched)
    : ActionRequest<GetPvpCandidateResponse>;

public sealed record GetPvpCandidateResponse : ActionResponse
{
    public UserInfo? Candidate { get; set; }
}

/// <summary>The enemy is the candidate that the server gave last for this arena.</summary>
[ServerMethod("start_pvp_mission")]
public sealed record StartPvpMissionRequest(string Arena, int TeamIndex) : ActionRequest<StartPvpMissionResponse>
{
    public string? EnemyKey { get; init; }
    public int MessageIndex { get; init; }
}

public sealed record StartPvpMissionResponse : BattleStartResponse
{
    public required long PvpMissionId { get; set; }
    public required int Seed { get; set; }
}

[ServerMethod("finish_pvp_mission", DelaysWorldChange = true)]
public sealed record FinishPvpMissionRequest(string Arena, MissionRecordData Record, long PvpMissionId) : ActionRequest<FinishPvpMissionResponse>;

public sealed record FinishPvpMissionResponse : ActionResponse
{
    [JsonPropertyName("content")]
    public Reward Reward { get; set; } = new();

    public string? ChestType { get; set; }
    public required int Trophies { get; set; }
    public required bool NewLeagueReached { get; set; }

    /// <summary>The chest slot that took the won chest, -1 when none did.</summary>
    public int SlotId { get; set; } = -1;

    /// <summary>Only with a new league; empty when the league gives nothing.</summary>
    public Reward? LeagueReward
    {
        get => NewLeagueReached ? field ??= new Reward() : null;
        set;
    }
}

[ServerMethod("get_event_candidate")]
public sealed record GetEventCandidateRequest(string EventId) : ActionRequest<GetEventCandidateResponse>;

public sealed record GetEventCandidateResponse : ActionResponse
{
    public UserInfo? Candidate { get; set; }
}

[ServerMethod("start_event_mission")]
public sealed record StartEventMissionRequest(string EventId, int TeamIndex) : ActionRequest<StartEventMissionResponse>;

public sealed record StartEventMissionResponse : BattleStartResponse
{
    public required int Seed { get; set; }

    /// <summary>The enemy, when the event builds its own.</summary>
    public UserInfo? GeneratedEnemy { get; set; }
}

[ServerMethod("finish_event_mission", DelaysWorldChange = true)]
public sealed record FinishEventMissionRequest(string EventId, MissionRecordData Record) : ActionRequest<FinishEventMissionResponse>;

public sealed record FinishEventMissionResponse : ContentResponse
{
    [JsonPropertyName("damageDoneToEnemyPlayer")]
    public int DamageDone { get; set; }

    /// <summary>Unit id to points.</summary>
    [JsonPropertyName("hunterPoints")]
    public Dictionary<string, int> HunterKills { get; set; } = [];
}

/// <summary>Looks for a real-time opponent: in an arena, or among the friends of the social network.</summary>
[ServerMethod("start_sync_pvp_mission")]
public sealed record StartSyncPvpMissionRequest(string? Arena, bool Facebook) : ActionRequest<StartSyncPvpMissionResponse>
{
    /// <summary>The key of the friend to fight; null: whoever waits for the player.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public string? Friend { get; init; }
}

public sealed record StartSyncPvpMissionResponse : ActionResponse
{
    /// <summary>The socket address of the battle.</summary>
    [JsonPropertyName("url")]
    public string? BattleUrl { get; set; }

    [JsonPropertyName("expiredToken")]
    public bool ExpiredFacebookToken { get; set; }

    public bool NoFacebookFriends { get; set; }
}

[ServerMethod("cancel_sync_pvp_mission")]
public sealed record CancelSyncPvpMissionRequest : ActionRequest<EmptyResponse>;

/// <summary>What a real-time battle has brought, for whoever lost the line before he was told.</summary>
[ServerMethod("get_sync_pvp_result", DelaysWorldChange = true, Silent = true)]
public sealed record GetSyncPvpResultRequest(string Battle) : ActionRequest<GetSyncPvpResultResponse>;

public sealed record GetSyncPvpResultResponse : ActionResponse
{
    /// <summary>None while the battle is not settled.</summary>
    public FinishPvpMissionResponse? Result { get; set; }
}

[ServerMethod("double_reward", DelaysWorldChange = true)]
public sealed record DoubleRewardRequest(string DoublingType) : ActionRequest<DoubleRewardResponse>
{
    public const string Shop = "shop";
    public const string PveChest = "pve_chest";
    public const string BeatThemUp = "beat_them_up";
}

public sealed record DoubleRewardResponse : ActionResponse
{
    public Reward? Reward { get; set; }
}

/// <summary>Saves the decks, or with null only which one is selected.</summary>
[ServerMethod("update_team")]
public sealed record UpdateTeamRequest(List<List<UnitSlot>>? Teams, int TeamIndex) : ActionRequest<EmptyResponse>
{
    /// <summary>Empty slots are null in a deck and left out on the line.</summary>
    public static List<List<UnitSlot>>? SlotsOf(IEnumerable<IReadOnlyList<string?>>? decks) =>
        decks?.Select(deck => deck
            .Select((card, slot) => card is null ? null : new UnitSlot(card, slot))
            .OfType<UnitSlot>()
            .ToList()).ToList();
}

public sealed record UnitSlot(string Id, int Slot);
