using System.Text.Json;
using System.Text.Json.Nodes;

namespace Ostrel.Logic.Protocol.RealTime;

/// <summary>What a client tells the server of a real-time battle: one text message {"action", "param"}.</summary>
public sealed record PvpServerAction(PvpServerAction.ActionType Type, JsonObject? Payload = null)
{
    public enum ActionType
    {
        Ready,
        Ping,
        Taunt,
        Finish,
        UseCard,
        SendRecord,
    }

    public string Serialize() => new JsonObject { ["action"] = Type.ToString(), ["param"] = Payload?.DeepClone() }.ToJsonString();

    public static PvpServerAction Deserialize(string text)
    {
        var (type, payload) = PvpMessage.Read<ActionType>(text, "action");
        return new PvpServerAction(type, payload);
    }
}

/// <summary>What the server of a real-time battle tells its clients: {"event", "param"}.</summary>
public sealed record PvpServerEvent(PvpServerEvent.EventType Type, JsonObject? Payload = null)
{
    public enum EventType
    {
        /// <summary>Made by the client itself, as <see cref="Disconnected"/>.</summary>
        Connected,

        Disconnected,
        BattleUpdated,
        Error,
        Pinged,
        Taunt,
        UsedCard,
    }

    public string Serialize() => new JsonObject { ["event"] = Type.ToString(), ["param"] = Payload?.DeepClone() }.ToJsonString();

    public static PvpServerEvent Deserialize(string text)
    {
        var (type, payload) = PvpMessage.Read<EventType>(text, "event");
        return new PvpServerEvent(type, payload);
    }
}

/// <summary>An error that the server of a real-time battle reports as an event.</summary>
public sealed class PvpServerException : Exception
{
    public PvpServerException()
    {
    }

    public PvpServerException(string message) : base(message)
    {
    }

    public PvpServerException(string message, Exception inner) : base(message, inner)
    {
    }

    public string Serialize() => new PvpServerEvent(PvpServerEvent.EventType.Error, new JsonObject { ["message"] = Message }).Serialize();
}

internal static class PvpMessage
{
    private static readonly JsonDocumentOptions Strict = new() { AllowDuplicateProperties = false };

    /// <summary>Throws when the text is no message: no JSON object, an unknown name, a param that is neither object nor null, or half a letter.</summary>
    public static (T Type, JsonObject? Payload) Read<T>(string text, string kind) where T : struct, Enum
    {
        if (JsonNode.Parse(text, documentOptions: Strict) is not JsonObject message) throw new JsonException("The message is no object");
        try
        {
            var name = message[kind]?.ToString();
            if (!Enum.TryParse<T>(name, out var type) || !Enum.IsDefined(type)) throw new PvpServerException($"Unknown {kind} found: {name}");
            return message["param"] switch
            {
                null => (type, null),
                // Its texts are read only when they are written again.
                JsonObject payload => (type, JsonNode.Parse(payload.ToJsonString())!.AsObject()),
                _ => throw new JsonException("The message's param is no object"),
            };
        }
        catch (InvalidOperationException error)
        {
            throw new JsonException("The message holds half a letter", error);
        }
    }
}
