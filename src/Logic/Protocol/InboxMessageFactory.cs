/*
 * Converts the inbox between its JSON form and a dictionary sorted by message id. Read hands each
 * value of the outer object to Create, which reads the envelope, picks the type for its kind from
 * Records, reads the payload as that type and copies the envelope's values onto it. Write goes the
 * other way and finds the kind through Types. A second converter does the same for the reward of
 * an event tier, with Form as its shape on the line.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Logic.Protocol;

/// <summary>
/// The inbox on the line: an object whose member names mean nothing, each value a message with its own members in
/// "payload". A message that cannot be read is left out, and the log says why; the rest is there.
/// </summary>
public sealed class InboxMessageFactory : JsonConverter<SortedDictionary<int, BaseInboxMessage>>
{
    private static readonly BaseLog Log = Logging.Get("net");

    /// <summary>
    /// A new kind needs an entry here to be read or written. Each type may stand for one kind only,
    /// because Types is built by swapping the pairs and a repeated key would throw.
    /// </summary>
    private static readonly Dictionary<InboxMessageTypes, Type> Records = new()
    {
        [InboxMessageTypes.LocalizedMessage] = typeof(LocalizedMessage),
        [InboxMessageTypes.PlainText] = typeof(DefaultTextMessage),
        [InboxMessageTypes.ShopOffer] = typeof(ShopOfferMessage),
        [InboxMessageTypes.TrophiesToGemsMessage] = typeof(TrophyExchangeMessage),
        [InboxMessageTypes.InviteRewardMessage] = typeof(InviteRewardMessage),
        [InboxMessageTypes.EventMessage] = typeof(EventMessage),
        [InboxMessageTypes.ClanMessage] = typeof(ClanMessage),
        [InboxMessageTypes.ClanDonationMessage] = typeof(ClanDonationMessage),
        [InboxMessageTypes.EventResultMessage] = typeof(EventResultMessage),
        [InboxMessageTypes.ClanChestInfoMessage] = typeof(ClanChestInfoMessage),
        [InboxMessageTypes.VipRenewed] = typeof(VipRenewedMessage),
    };

    /// <summary>
    /// Must stay below Records: static fields are set in the order of the text, and Records would
    /// still be null.
    /// </summary>
    private static readonly Dictionary<Type, InboxMessageTypes> Types = Records.ToDictionary(entry => entry.Value, entry => entry.Key);

    /// <summary>
    /// Lets Read see a JSON null, which becomes an empty inbox there; otherwise the result would be
    /// null.
    /// </summary>
    public override bool HandleNull => true;

    public override SortedDictionary<int, BaseInboxMessage> Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        var messages = new SortedDictionary<int, BaseInboxMessage>();
        foreach (var (name, message) in JsonSerializer.Deserialize<Dictionary<string, JsonElement>>(ref reader, options) ?? [])
        {
            try
            {
                // Null from Create is passed over without a log entry. With two messages of id 7
                // the first stays, and the second throws only to reach the log in the catch below.
                // Exceptions other than JsonException end the whole read.
                if (Create(message, options) is { } known && !messages.TryAdd(known.Id, known)) throw new JsonException($"There is another one with the id {known.Id}.");
            }
            catch (JsonException error)
            {
                Log.Warning($"Message \"{name}\" is left out: {error.Message}");
            }
        }
        return messages;
    }

    /// <summary>
    /// The kind follows from the exact type of the object, not from MessageType, so a type absent
    /// from Records throws. The payload is written by its runtime type, or the members of the
    /// derived type would be lost. A default Created becomes null in the envelope, which Create
    /// turns back into default.
    /// </summary>
    public override void Write(Utf8JsonWriter writer, SortedDictionary<int, BaseInboxMessage> value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, value.ToDictionary(entry => $"{entry.Key}", entry => new Envelope
        {
            InboxId = entry.Value.Id,
            Type = Types[entry.Value.GetType()],
            Priority = entry.Value.Priority,
            ActionsTaken = entry.Value.ActionsTaken,
            Created = entry.Value.Created == default ? null : entry.Value.Created,
            Payload = JsonSerializer.SerializeToElement(entry.Value, entry.Value.GetType(), options),
        }), options);

    /// <summary>One message as it travels; null for those of a kind that is not shown any more.</summary>
    /// <exception cref="JsonException">It lacks something, or its kind is unknown.</exception>
    public static BaseInboxMessage? Create(JsonElement json, JsonSerializerOptions options)
    {
        var envelope = json.Deserialize<Envelope>(options) ?? throw new JsonException("It is empty.");
        if (envelope.Type == InboxMessageTypes.Attacked) return null;
        if (!Records.TryGetValue(envelope.Type, out var record)) throw new JsonException($"There is no kind {(int)envelope.Type}.");
        // Checked after the kind, and not marked required in Envelope, so that an Attacked message
        // without them is still dropped quietly instead of being logged.
        if (envelope.Payload is not { } payload || envelope.ActionsTaken is not { } actionsTaken)
            throw new JsonException($"Message {envelope.InboxId} lacks \"payload\" or \"actionsTaken\"");
        var message = (BaseInboxMessage)payload.Deserialize(record, options)!;
        // Looks at the raw payload, since a missing member would not show in the object read from
        // it. The inviter's message needs claimedRewardIds, the other side's facebookLoginStep.
        if (message is InviteRewardMessage invite && !payload.TryGetProperty(invite.IsInviterMessage ? "claimedRewardIds" : "facebookLoginStep", out _))
            throw new JsonException($"Message {envelope.InboxId} lacks the members of its side of the invitation");
        message.Id = envelope.InboxId;
        message.MessageType = envelope.Type;
        message.Priority = envelope.Priority;
        message.ActionsTaken = actionsTaken;
        // Keeps the moment but drops the offset: 12:00 at +02:00 becomes 10:00 UTC.
        message.Created = envelope.Created?.UtcDateTime ?? default;
        return message;
    }

    private sealed record Envelope
    {
        public required int InboxId { get; init; }
        public required InboxMessageTypes Type { get; init; }
        public int Priority { get; init; }
        public int? ActionsTaken { get; init; }
        public DateTimeOffset? Created { get; init; }
        public JsonElement? Payload { get; init; }
    }
}

/// <summary>A tier's reward as an event's result message carries it: of the gear and the cards only the last is shown.</summary>
public sealed class LiveOpsEventRewardParser : JsonConverter<LiveOpsEventReward>
{
    public override LiveOpsEventReward Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        var form = JsonSerializer.Deserialize<Form>(ref reader, options)!;
        // For units a: 2 and b: 5 this yields b and 5; for none, a null key and 0, so CardId is
        // null.
        var card = form.Units.LastOrDefault();
        return new LiveOpsEventReward
        {
            SC = form.SC,
            HC = form.HC,
            ChestId = form.ChestId,
            ChestReward = form.ChestContent,
            GearId = form.OstrelGear.LastOrDefault(),
            CardId = card.Key,
            CardAmount = card.Value,
        };
    }

    /// <summary>
    /// Null ids become empty collections, since Form requires both members. A null ChestReward is
    /// written as a new Reward and so does not come back as null.
    /// </summary>
    public override void Write(Utf8JsonWriter writer, LiveOpsEventReward value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, new Form
        {
            SC = value.SC,
            HC = value.HC,
            ChestId = value.ChestId,
            ChestContent = value.ChestReward ?? new Reward(),
            OstrelGear = value.GearId is null ? [] : [value.GearId],
            Units = value.CardId is null ? [] : new() { [value.CardId] = value.CardAmount },
        }, options);

    private sealed record Form
    {
        [JsonPropertyName("SC")] public required int SC { get; init; }
        [JsonPropertyName("HC")] public required int HC { get; init; }
        [JsonPropertyName("ChestId")] public string? ChestId { get; init; }
        [JsonPropertyName("ChestContent")] public Reward ChestContent { get; init; } = new();
        [JsonPropertyName("OstrelGear")] public required List<string> OstrelGear { get; init; }
        [JsonPropertyName("Units")] public required Dictionary<string, int> Units { get; init; }
    }
}
