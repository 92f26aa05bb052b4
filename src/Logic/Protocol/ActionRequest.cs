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
        var request = reader;
        var (id, name, board, hasGap) = Survey(ref reader);
        if (name is null || !Requests.TryGetValue(name, out var type))
            return new UnreadableRequest(name, "Unknown method") { Id = id };
        if (hasGap)
            return new UnreadableRequest(name, "A list holds null") { Id = id };
        // Both leaderboards share one method name.
        if (type == typeof(GetLeaderboardRequest) && board == (int)LeaderboardTypes.Clans)
            type = typeof(GetClansLeaderboardRequest);
        try
        {
            return (ActionRequest)JsonSerializer.Deserialize(ref request, type, options)!;
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException or FormatException)
        {
            return new UnreadableRequest(name, "This request cannot be read") { Id = id };
        }
    }

    /// <summary>Reads over the request to its end, to learn what it is and whether one of its lists holds null.</summary>
    private static (int Id, string? Name, int? Leaderboard, bool HasGap) Survey(ref Utf8JsonReader reader)
    {
        (int? id, string? name, int? board, var hasGap) = (null, null, null, false);
        var depth = reader.CurrentDepth;
        var isObject = reader.TokenType == JsonTokenType.StartObject;
        while (isObject && reader.Read() && reader.CurrentDepth > depth)
        {
            if (reader.TokenType != JsonTokenType.PropertyName)
            {
                // What belongs to a name is read with it, so this stands in a list.
                hasGap |= reader.TokenType == JsonTokenType.Null;
            }
            else if (reader.CurrentDepth > depth + 1)
            {
                reader.Read();
            }
            else if (reader.ValueTextEquals("id"u8))
            {
                id = ReadNumber(ref reader);
            }
            else if (reader.ValueTextEquals("leaderboard"u8))
            {
                board = ReadNumber(ref reader);
            }
            else
            {
                var isType = reader.ValueTextEquals("type"u8);
                reader.Read();
                if (isType)
                    name = reader.TokenType == JsonTokenType.String ? reader.GetString() : null;
            }
        }
        return (id ?? throw new JsonException("An action lacks its \"id\""), name, board, hasGap);

        static int? ReadNumber(ref Utf8JsonReader reader) => reader.Read() && reader.TokenType == JsonTokenType.Number && reader.TryGetInt32(out var number) ? number : null;
    }

    public override void Write(Utf8JsonWriter writer, ActionRequest value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, value, value.GetType(), options);
}
