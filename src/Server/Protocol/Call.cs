using System.Buffers;
using System.Net;
using System.Net.Sockets;
using System.Text.Json;
using Microsoft.Data.Sqlite;
using Ostrel.Server.Store;

namespace Ostrel.Server.Protocol;

/// <summary>What somebody asks a service. It may be anybody, and anything.</summary>
/// <param name="path">Without the service's own.</param>
internal sealed class Call(HttpContext context, string path)
{
    /// <summary>In bytes.</summary>
    private const int LongestQuestion = 64 << 10;

    private static readonly Turns Turns = new();

    private static readonly JsonSerializerOptions Strict = new(Wire.Replies) { AllowDuplicateProperties = false };

    public string Path => path;

    /// <summary>Something is to change, and not only to be read.</summary>
    public bool IsPost => HttpMethods.IsPost(context.Request.Method);

    /// <summary>Where the asker has reached this server, without a slash at the end.</summary>
    public string Server => $"{context.Request.Scheme}://{context.Request.Host}";

    /// <summary>Where he sits. The addresses of one household count as one: with IPv6 it can have 256 networks.</summary>
    public string Asker
    {
        get
        {
            var address = context.Connection.RemoteIpAddress ?? IPAddress.None;
            if (address.IsIPv4MappedToIPv6)
                address = address.MapToIPv4();
            return address.AddressFamily == AddressFamily.InterNetworkV6 ? Convert.ToHexString(address.GetAddressBytes().AsSpan(0, 7)) : $"{address}";
        }
    }

    /// <summary>Codes of the languages that his browser would like, the best first.</summary>
    public IEnumerable<string> Languages =>
        context.Request.GetTypedHeaders().AcceptLanguage.OrderByDescending(static language => language.Quality ?? 1).Select(static language => language.Value.ToString());

    /// <summary>He wishes not to be counted. Browsers say it in the same way.</summary>
    public bool IsShy => context.Request.Headers["DNT"] == "1";

    /// <summary>What stands first behind the question mark, without a value.</summary>
    public string? Subject => context.Request.Query.FirstOrDefault(static word => word.Value.All(string.IsNullOrEmpty)).Key;

    /// <summary>A value behind the question mark.</summary>
    public string? this[string name] => context.Request.Query[name].FirstOrDefault();

    /// <summary>The posted JSON. Its members may still be anything.</summary>
    public async Task<T> Read<T>() where T : class
    {
        var text = await ReadBody(context.Request, LongestQuestion);
        try
        {
            return JsonSerializer.Deserialize<T>(text.Span, Strict) ?? throw new JsonException();
        }
        catch (Exception error) when (error is JsonException or ArgumentException or InvalidOperationException)
        {
            throw new BadHttpRequestException("This question cannot be read.");
        }
    }

    /// <summary>Whoever looks into the store does so in the turn of his place: a crowd from one keeps nobody elsewhere waiting.</summary>
    public Task<T> InTurn<T>(Func<Task<T>> look) => Turns.Take(Asker, look, context.RequestAborted);

    /// <inheritdoc cref="InTurn{T}"/>
    public Task InTurn(Func<Task> change) => InTurn(async () =>
    {
        await change();
        return true;
    });

    /// <summary>
    /// The player who asks. His game proves it with the secret that only it was given, in the header
    /// "Authorization: Player KEY SESSIONKEY".
    /// </summary>
    public string Player(SqliteConnection store) =>
        context.Request.Headers.Authorization.ToString().Split(' ') is ["Player", var key, var session] && store.FindAccount(key) is { } account && account.Admits(session)
            ? key
            : throw new BadHttpRequestException("Only a player may ask this.", StatusCodes.Status401Unauthorized);

    /// <summary>Reads no further than it must to see that it is too much, and keeps no room for what was only announced.</summary>
    private static async Task<ReadOnlyMemory<byte>> ReadBody(HttpRequest request, int longest)
    {
        var body = new ArrayBufferWriter<byte>();
        while (body.WrittenCount <= longest && await request.Body.ReadAsync(body.GetMemory(), request.HttpContext.RequestAborted) is > 0 and var length)
            body.Advance(length);
        return body.WrittenCount <= longest ? body.WrittenMemory : throw new BadHttpRequestException("This question is too large.", StatusCodes.Status413PayloadTooLarge);
    }
}
