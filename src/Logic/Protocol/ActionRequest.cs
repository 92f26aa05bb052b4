using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Protocol;

/// <summary>One action asked of the server. Every public member of a request record travels.</summary>
public abstract record ActionRequest
{
    /// <summary>1-based place in its batch, set by the queue; 0 before.</summary>
    public int Id { get; set; }

    public virtual string Type => Method.Name;

    [JsonIgnore]
    public ServerMethodAttribute Method => ServerMethodAttribute.Of(GetType());

    /// <summary>Reads the detail of this request's reaction; throws a <see cref="JsonException"/> when it cannot be read.</summary>
    public abstract ActionResponse ParseResponse(JsonElement detail);
}

/// <summary>A request and the response record that answers it.</summary>
public abstract record ActionRequest<TResponse> : ActionRequest where TResponse : ActionResponse
{
    public override ActionResponse ParseResponse(JsonElement detail) => Parse(detail);

    protected virtual TResponse Parse(JsonElement detail) =>
        detail.Deserialize<TResponse>(Wire.Replies) ?? throw new JsonException("The detail is null");
}

/// <summary>What the server holds in place of a request that it cannot read: it answers this one alone with a failure.</summary>
public sealed record UnreadableRequest(string? Name, string Error) : ActionRequest<EmptyResponse>
{
    private const int LongestName = 60;

    /// <summary>The name can be anything, and stands in logs.</summary>
    public override string Type => Name is { Length: > LongestName } ? Name[..LongestName] : Name ?? "";
}

/// <summary>Writes a request with the members of its own record, and reads one by its "type" from the closed list of records.</summary>
public sealed class ActionRequestConverter : JsonConverter<ActionRequest>
{
    private static readonly Dictionary<string, Type> Requests = typeof(ActionRequest).Assembly.GetTypes()
        .Where(type => type.IsDefined(typeof(ServerMethodAttribute), inherit: false) && type != typeof(GetClansLeaderboardRequest))
        .ToDictionary(type => ServerMethodAttribute.Of(type).Name);

    /// <summary>A null is no action either.</summary>
    public override bool HandleNull => true;

    public override ActionRequest Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        var element = JsonElement.ParseValue(ref reader);
        if (element.ValueKind != JsonValueKind.Object || !element.TryGetProperty("id", out var number) || number.ValueKind != JsonValueKind.Number || !number.TryGetInt32(out var id))
            throw new JsonException("An action lacks its \"id\"");
        var name = element.TryGetProperty("type", out var text) && text.ValueKind == JsonValueKind.String ? text.GetString() : null;
        if (name is null || !Requests.TryGetValue(name, out var type))
            return new UnreadableRequest(name, "Unknown method") { Id = id };
        if (HasGap(element))
            return new UnreadableRequest(name, "A list holds null") { Id = id };
        try
        {
            // Both leaderboards share one method name.
            if (type == typeof(GetLeaderboardRequest) && element.GetProperty("leaderboard").GetInt32() == (int)LeaderboardTypes.Clans)
                type = typeof(GetClansLeaderboardRequest);
            return (ActionRequest)element.Deserialize(type, options)!;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or FormatException or KeyNotFoundException)
        {
            return new UnreadableRequest(name, error.Message) { Id = id };
        }
    }

    private static bool HasGap(JsonElement element) => element.ValueKind switch
    {
        JsonValueKind.Array => element.EnumerateArray().Any(static entry => entry.ValueKind == JsonValueKind.Null || HasGap(entry)),
        JsonValueKind.Object => element.EnumerateObject().Any(static member => HasGap(member.Value)),
        _ => false,
    };

    public override void Write(Utf8JsonWriter writer, ActionRequest value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, value, value.GetType(), options);
}
