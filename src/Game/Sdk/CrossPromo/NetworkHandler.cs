/*
 * Sends a request over HTTP until the outcome is final, and hands back the body or null. Both
 * public methods give Send a factory for their request, and Send runs rounds of tries whose pauses
 * double. Any status below 500 ends the work at once; a higher one, a timeout or a lost connection
 * leads to another try. Cancelling yields null instead of an exception.
 */
using System.Net.Http.Json;
using Ostrel.Game.Sdk.Core;

namespace Ostrel.Game.Sdk.CrossPromo;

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
    public Task<string?> SendJsonPostAsync(Uri url, object payload, CancellationToken cancel) =>
        Send(() => new HttpRequestMessage(HttpMethod.Post, url) { Content = JsonContent.Create(payload, payload.GetType(), options: QueueJson.Format) }, cancel);

    /// <summary>Whether the request was delivered.</summary>
    public async Task<bool> SendGetAsync(Uri url, CancellationToken cancel) => await Send(() => new HttpRequestMessage(HttpMethod.Get, url), cancel) is not null;

    private async Task<string?> Send(Func<HttpRequestMessage> create, CancellationToken cancel)
    {
        while (!cancel.IsCancellationRequested)
        {
            var (start, delay, serverFailed) = (time.GetTimestamp(), FirstDelay, false);
            // Checked only before a try. If tries fail instantly they start at 0, 0.5, 1.5, 3.5,
            // 7.5 and 15.5 seconds; the next would come at 31.5, past the window. One server
            // failure widens the window for the rest of the round.
            while (time.GetElapsedTime(start).TotalSeconds < (serverFailed ? ExtendedWindow : RetryWindow))
            {
                // An HttpRequestMessage can be sent only once, so each try needs a new one.
                using var request = create();
                try
                {
                    using var tooLong = new CancellationTokenSource(LongestAnswer, time);
                    using var both = CancellationTokenSource.CreateLinkedTokenSource(tooLong.Token, cancel);
                    using var response = await http.SendAsync(request, both.Token);
                    var status = (int)response.StatusCode;
                    // An empty body is an empty string, not null, so SendGetAsync still counts it
                    // as delivered.
                    if (status < 400) return await response.Content.ReadAsStringAsync(both.Token);
                    if (status < 500)
                    {
                        Log.Error($"{request.RequestUri} failed with status code {status}. No retry attempts will be made.");
                        return null;
                    }

                    serverFailed = true;
                }
                catch (Exception error) when (error is HttpRequestException or IOException or OperationCanceledException)
                {
                    // Both tokens end in the same exception: if the caller cancelled, the work
                    // stops; if the time limit struck, the try counts as unanswered.
                    if (cancel.IsCancellationRequested) return null;
                    Log.Info($"{request.RequestUri} was not answered: {error.Message}");
                }

                await Wait(delay);
                delay *= 2;
            }

            if (serverFailed)
            {
                Log.Error($"{create().RequestUri} could not be asked. No further attempts will be made.");
                return null;
            }

            await Wait(CoolOff);
        }

        return null;

        // Swallows cancellation; the next try then fails at once on the cancelled token and Send
        // returns null.
        async Task Wait(TimeSpan pause)
        {
            try
            {
                await Task.Delay(pause, time, cancel);
            }
            catch (OperationCanceledException)
            {
                // The game ends.
            }
        }
    }
}
