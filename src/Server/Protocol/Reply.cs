using System.Text;
using System.Text.Json;

namespace Ostrel.Server.Protocol;

/// <summary>What whoever has asked gets.</summary>
internal sealed record Reply(string Type, byte[] Body)
{
    public int Status { get; init; } = StatusCodes.Status200OK;

    /// <summary>Another address, at which he is to ask.</summary>
    public string? Elsewhere { get; init; }

    public static implicit operator Reply((string Type, byte[] Body) file) => new(file.Type, file.Body);

    public static Reply Text(string text) => new("text/plain; charset=utf-8", Encoding.UTF8.GetBytes(text));

    public static Reply Page(string html) => new("text/html; charset=utf-8", Encoding.UTF8.GetBytes(html));

    /// <summary>In the same manner as the replies to batches.</summary>
    public static Reply Json(object answer) => Json(JsonSerializer.SerializeToUtf8Bytes(answer, answer.GetType(), Wire.Replies));

    public static Reply Json(byte[] text) => new("application/json; charset=utf-8", text);
}
