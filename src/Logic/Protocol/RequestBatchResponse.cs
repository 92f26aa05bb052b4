using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Protocol;

/// <summary>The reply to one batch: everything that changed in the profile, and one reaction per action in the batch's order.</summary>
public sealed record RequestBatchResponse
{
    public const string Ok = "OK";

    /// <summary>The player's session has ended elsewhere: the client starts over. Such a reply carries nothing more.</summary>
    public const string Start = "START";

    /// <summary>The request id that the next batch takes.</summary>
    [JsonPropertyName("responseId"), JsonRequired]
    public int LastResponseId { get; init; }

    public string? ResponseCode { get; init; }

    /// <summary>The server's time now.</summary>
    public DateTimeOffset? Time { get; init; }

    public BatchUpdates? Updates { get; init; }

    public List<Reaction> Reactions { get; init; } = [];

    public string ToJson() => JsonSerializer.Serialize(this, Wire.Replies);

    /// <summary>Throws a <see cref="JsonException"/> when the text is no whole reply.</summary>
    public static RequestBatchResponse FromJson(string json)
    {
        var reply = JsonSerializer.Deserialize<RequestBatchResponse>(json, Wire.Replies) ?? throw new JsonException("The reply is null");
        if (reply.ResponseCode == Ok && (reply.Time is null || reply.Updates is null))
            throw new JsonException("The reply lacks \"time\" or \"updates\"");
        return reply;
    }

    /// <summary>The reaction to the action of the same id.</summary>
    [JsonConverter(typeof(ReactionParser))]
    public sealed record Reaction(int Id, JsonElement Detail)
    {
        public static Reaction To(int id, ActionResponse response)
        {
            response.Status ??= "OK";
            return new Reaction(id, JsonSerializer.SerializeToElement(response, response.GetType(), Wire.Replies));
        }
    }

    /// <summary>Its two names are read in any letter case.</summary>
    private sealed class ReactionParser : JsonConverter<Reaction>
    {
        public override Reaction Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
        {
            var reaction = JsonElement.ParseValue(ref reader);
            if (Member("id") is not { ValueKind: JsonValueKind.Number } id || !id.TryGetInt32(out var number) || Member("detail") is not { ValueKind: JsonValueKind.Object } detail)
                throw new JsonException("A reaction lacks \"id\" or \"detail\"");
            return new Reaction(number, detail);

            JsonElement? Member(string name)
            {
                if (reaction.ValueKind != JsonValueKind.Object) return null;
                foreach (var member in reaction.EnumerateObject())
                    if (member.Name.Equals(name, StringComparison.OrdinalIgnoreCase)) return member.Value;
                return null;
            }
        }

        public override void Write(Utf8JsonWriter writer, Reaction value, JsonSerializerOptions options)
        {
            writer.WriteStartObject();
            writer.WriteNumber("id", value.Id);
            writer.WritePropertyName("detail");
            value.Detail.WriteTo(writer);
            writer.WriteEndObject();
        }
    }
}

public sealed record BatchUpdates
{
    /// <summary>The user key, when the server has assigned a new one.</summary>
    public string? Key { get; init; }

    public string? SessionKey { get; init; }

    /// <summary>The version of the world document that is current on the server.</summary>
    public string? WorldVersion { get; init; }

    /// <summary>The sections that changed.</summary>
    public ProfileSections? UserProfile { get; init; }

    public MatchProfile? MatchProfile { get; init; }
}
