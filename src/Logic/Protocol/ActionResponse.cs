using System.Text.Json.Serialization;

namespace Ostrel.Logic.Protocol;

/// <summary>The server's answer to one request. On the line: the "detail" of a reaction.</summary>
public record ActionResponse
{
    public const int Ok = 200;
    public const int InvalidError = 400;
    public const int InternalError = 500;

    /// <summary>"OK" in any case means success; the server writes "OK" where none is set.</summary>
    public string? Status { get; set; }

    public string? Message { get; set; }

    /// <summary>
    /// Refused on purpose, because things are not as the player saw them: the text that tells him why. Nothing was done, and the
    /// same reply brings his profile as it is.
    /// </summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public string? Excuse { get; set; }

    [JsonIgnore]
    public virtual int ResponseCode { get; set; }

    [JsonIgnore]
    public int Id { get; set; }

    [JsonIgnore]
    public ActionRequest? OriginalRequest { get; set; }

    [JsonIgnore]
    public virtual bool Success => string.Equals(Status, "OK", StringComparison.OrdinalIgnoreCase);
}

/// <summary>The answer of every request whose reply carries nothing of its own.</summary>
public sealed record EmptyResponse : ActionResponse;

/// <summary>A response whose times are the server's until they are shifted to the device's clock.</summary>
public interface IServerTimed
{
    void ToLocalTime(ServerClock clock);
}
