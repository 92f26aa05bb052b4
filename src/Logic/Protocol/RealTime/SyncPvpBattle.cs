/*
 * Carries a snapshot of a battle between server and clients. ToEvent wraps it as the "battle"
 * member of a BattleUpdated event and From unwraps it; both use Wire.Replies, so null members are
 * left out and the players pass through UserInfoParser. The mission template and environment setup
 * are worked out from Battlefield instead of being sent.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Protocol.RealTime;

/// <summary>The state of a real-time battle, as its server last told it.</summary>
public sealed record SyncPvpBattle
{
    public enum BattleState
    {
        Open,
        Filled,
        Started,
        Finished,
        Cancelled,
    }

    public string? Key { get; init; }
    public int Seed { get; init; }
    public UserInfo? Player1 { get; init; }
    public UserInfo? Player2 { get; init; }

    /// <summary>
    /// Wire registers no converter for enumerations, so without this one Started would be sent as
    /// 2.
    /// </summary>
    [JsonConverter(typeof(StateConverter))]
    public required BattleState State { get; init; }

    /// <summary>The winner's user key.</summary>
    [JsonPropertyName("winnerKey")]
    public string? Winner { get; init; }

    [JsonIgnore]
    public string? MissionTemplate => Battlefield?.MissionTemplate;

    /// <summary>
    /// Camel-cased, its name would collide with Battlefield's "envSetup", so it must stay ignored.
    /// A field holding only a mission template still yields a setup, with length 0.
    /// </summary>
    [JsonIgnore]
    public MissionEnvSetup? EnvSetup => Battlefield is null or { Environment: null, EnvLength: 0, EnvMissionId: null, MissionTemplate: null }
        ? null
        : new MissionEnvSetup { EnvironmentId = Battlefield.Environment, Length = Battlefield.EnvLength, EnvMissionId = Battlefield.EnvMissionId };

    [JsonPropertyName("envSetup")]
    public Field? Battlefield { get; init; }

    /// <summary>The battlefield and the scripted opponent's template.</summary>
    public sealed record Field(string? Environment = null, int EnvLength = 0, string? EnvMissionId = null, string? MissionTemplate = null);

    public static SyncPvpBattle From(PvpServerEvent message)
    {
        if (message.Type != PvpServerEvent.EventType.BattleUpdated)
            throw new PvpServerException("You can only create battle from BattleUpdated event");
        // A missing payload and a missing or null "battle" end in the same JsonException.
        return message.Payload?["battle"].Deserialize<SyncPvpBattle>(Wire.Replies) ?? throw new JsonException("The event names no battle");
    }

    public PvpServerEvent ToEvent() =>
        new(PvpServerEvent.EventType.BattleUpdated, new JsonObject { ["battle"] = JsonSerializer.SerializeToNode(this, Wire.Replies) });

    private sealed class StateConverter : NameConverter<BattleState>;
}
