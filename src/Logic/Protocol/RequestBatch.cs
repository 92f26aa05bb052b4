using System.Text;
using System.Text.Json;

namespace Ostrel.Logic.Protocol;

/// <summary>What one POST to "/api" carries in its "data" field.</summary>
public sealed record RequestBatch(string Key, string SessionKey, int RequestId, string? Version, List<ActionRequest> Actions)
{
    public const int MaxActions = 20;

    /// <summary>The user key of a player that the server does not know yet.</summary>
    public const string NewUserKey = "new";

    public string ToJson() => JsonSerializer.Serialize(this, Wire.Requests);

    /// <summary>Throws a <see cref="JsonException"/> when the text is no batch; single unreadable actions become <see cref="UnreadableRequest"/>.</summary>
    public static RequestBatch FromJson(ReadOnlySpan<byte> json) =>
        JsonSerializer.Deserialize<RequestBatch>(json, Wire.Requests) ?? throw new JsonException("The batch is null");

    /// <inheritdoc cref="FromJson(ReadOnlySpan{byte})"/>
    public static RequestBatch FromJson(string json) => FromJson(Encoding.UTF8.GetBytes(json));
}
