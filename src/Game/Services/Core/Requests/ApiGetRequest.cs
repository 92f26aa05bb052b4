using System.Text.Json;

namespace Ostrel.Game.Services.Core.Requests;

/// <summary>Asks a server once for one thing. A failure is logged and not thrown.</summary>
/// <param name="http">The line.</param>
/// <param name="server">Its address, once it can be asked.</param>
/// <param name="route">What is asked for.</param>
public class ApiGetRequest(HttpClient http, Func<Task<string>> server, Route route)
{
    public bool IsSent { get; private set; }

    public bool HasSucceeded { get; private set; }

    /// <summary>What the server has said.</summary>
    protected string Text { get; private set; } = "";

    public async Task SendAsync(CancellationToken cancel = default)
    {
        if (IsSent)
        {
            Log.Warning($"[ApiConnector] Request has already been sent: {route}");
            return;
        }

        IsSent = true;
        try
        {
            var address = (await server().ConfigureAwait(false)).TrimEnd('/');
            using var request = new HttpRequestMessage(HttpMethod.Get, $"{address}/{route}") { Headers = { { "accept", "application/json" } } };
            using var answer = await http.SendAsync(request, cancel).ConfigureAwait(false);
            Text = await answer.EnsureSuccessStatusCode().Content.ReadAsStringAsync(cancel).ConfigureAwait(false);
            HasSucceeded = true;
        }
        catch (Exception error) when (error is HttpRequestException or IOException or OperationCanceledException)
        {
            Log.Warning($"[ApiConnector] {route} has not succeeded: {error.Message}");
        }
    }
}

/// <summary>The same for something that is written as JSON.</summary>
public sealed class JsonApiGetRequest<T>(HttpClient http, Func<Task<string>> server, Route route) : ApiGetRequest(http, server, route) where T : class
{
    /// <summary>Null after a failure, and when the answer is something else.</summary>
    public T? Data
    {
        get
        {
            try
            {
                return HasSucceeded ? JsonSerializer.Deserialize<T>(Text, JsonSerializerOptions.Web) : null;
            }
            catch (JsonException error)
            {
                Log.Warning($"[ApiConnector] The answer cannot be read: {error.Message}");
                return null;
            }
        }
    }

    public new async Task<T?> SendAsync(CancellationToken cancel = default)
    {
        await base.SendAsync(cancel).ConfigureAwait(false);
        return Data;
    }
}
