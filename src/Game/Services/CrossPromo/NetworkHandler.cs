using System.Net.Http.Json;

namespace Ostrel.Game.Services.CrossPromo;

/// <summary>
/// Asks a server until it has answered: six quick tries, half a minute of rest, and again. A server that is in trouble is
/// given half an hour; one that refuses is not asked twice.
/// </summary>
public sealed class NetworkHandler(HttpClient http, TimeProvider time)
{
    private const double RetryWindow = 30;
    private const double ExtendedWindow = 1800;

    private static readonly TimeSpan CoolOff = TimeSpan.FromSeconds(30);
    private static readonly TimeSpan FirstDelay = TimeSpan.FromSeconds(0.5);
    private static readonly TimeSpan LongestAnswer = TimeSpan.FromSeconds(20);

    /// <summary>The body of the answer; null when there is none and never will be.</summary>
    public async Task<string?> SendJsonPostAsync(Uri url, object payload, CancellationToken cancel)
    {
        var answer = await Insist(() => SendJsonPostAsyncNoRetries(url, payload, cancel), static status => status < 300, url, cancel);
        return answer?.Status == 204 ? null : answer?.Body;
    }

    /// <summary>Whether the request was delivered.</summary>
    public async Task<bool> SendGetAsync(Uri url, CancellationToken cancel) =>
        await Insist(() => Send(new HttpRequestMessage(HttpMethod.Get, url), cancel), static status => status < 400, url, cancel) is not null;

    /// <summary>One try. Without an answer the status is 0.</summary>
    public Task<(int Status, string Body)> SendJsonPostAsyncNoRetries(Uri url, object payload, CancellationToken cancel) =>
        Send(new HttpRequestMessage(HttpMethod.Post, url) { Content = JsonContent.Create(payload, payload.GetType(), options: QueueJson.Format) }, cancel);

    /// <summary>Also ends, before its time, when the game does.</summary>
    public async Task Wait(TimeSpan pause, CancellationToken cancel)
    {
        try
        {
            await Task.Delay(pause, time, cancel);
        }
        catch (OperationCanceledException)
        {
            // Whoever waits looks for himself.
        }
    }

    private async Task<(int Status, string Body)> Send(HttpRequestMessage request, CancellationToken cancel)
    {
        using var sent = request;
        try
        {
            using var tooLong = new CancellationTokenSource(LongestAnswer, time);
            using var both = CancellationTokenSource.CreateLinkedTokenSource(tooLong.Token, cancel);
            using var response = await http.SendAsync(request, both.Token);
            return ((int)response.StatusCode, await response.Content.ReadAsStringAsync(both.Token));
        }
        catch (Exception error) when (error is HttpRequestException or IOException or OperationCanceledException)
        {
            if (!cancel.IsCancellationRequested) Log.Info($"{request.RequestUri} was not answered: {error.Message}");
            return (0, "");
        }
    }

    private async Task<(int Status, string Body)?> Insist(Func<Task<(int Status, string Body)>> send, Predicate<int> isDelivered, Uri url, CancellationToken cancel)
    {
        while (!cancel.IsCancellationRequested)
        {
            var (start, delay, serverFailed) = (time.GetTimestamp(), FirstDelay, false);
            while (!cancel.IsCancellationRequested && time.GetElapsedTime(start).TotalSeconds < (serverFailed ? ExtendedWindow : RetryWindow))
            {
                var answer = await send();
                if (answer.Status > 0 && isDelivered(answer.Status)) return answer;
                if (answer.Status is >= 400 and < 500)
                {
                    Log.Error($"{url} failed with status code {answer.Status}. No retry attempts will be made.");
                    return null;
                }

                serverFailed |= answer.Status >= 500;
                await Wait(delay, cancel);
                delay *= 2;
            }

            if (serverFailed)
            {
                if (!cancel.IsCancellationRequested) Log.Error($"{url} could not be asked. No further attempts will be made.");
                return null;
            }

            await Wait(CoolOff, cancel);
        }

        return null;
    }
}
