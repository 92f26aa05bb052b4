/*
 * Checks from two sides that resending a batch is harmless. The first test sends one batch three
 * times, across an hour and a restart, and compares the replies. The second runs real server
 * processes, kills them while clients are playing, and starts the next one on the same data
 * folder. Its Stubborn clients keep an unanswered batch across those deaths and send the same text
 * again; as every batch opens one session, their own count and the server's must agree at the end.
 */
using System.Diagnostics;
using System.Net;
using System.Text.RegularExpressions;
using Ostrel.Logic.Core;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

/// <summary>An answered batch is never lost, and none is ever applied twice.</summary>
public sealed partial class OnceTests
{
    [Fact]
    public async Task A_repeated_batch_gets_the_same_reply_and_changes_nothing()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        var coins = (await server.WorldAsync()).StoreItems["CoinShop"][0].Amount;
        var batch = player.Batch(new BuyCoinsRequest(coins), new LevelUpUnitRequest("Queen1"));

        var first = await server.SendAsync(batch);
        server.Clock.Advance(TimeSpan.FromHours(1));
        var second = await server.SendAsync(batch);
        await server.RestartAsync();
        // The restart comes before the third sending, so this reply cannot come from memory alone.
        var third = await server.SendAsync(batch);

        // Only the clock has gone on.
        Assert.Equal((first with { Time = null }).ToJson(), (second with { Time = null }).ToJson());
        Assert.Equal((first with { Time = null }).ToJson(), (third with { Time = null }).ToJson());
        // Time was taken out of the comparison, so it is checked by itself: a repeated reply
        // carries the present time.
        Assert.Equal(server.Clock.GetUtcNow(), third.Time);
        (player.RequestId, var before) = (first.LastResponseId, player.Profile.Property!.Soft);
        // The batch went past the player object, so its request number was moved on by hand above.
        // Its profile still held the balance from before the batch, and exactly one purchase may
        // have been added.
        await player.AskAsync(new RefreshRequest());
        Assert.Equal(before + coins, player.Profile.Property.Soft);
    }

    [Fact]
    public async Task Killing_the_server_at_any_moment_loses_no_answered_batch()
    {
        const int servers = 5, kills = 10, players = 4;
        // Five folders are worked on side by side, each with four clients and eleven server lives
        // in turn: ten that are cut short and a last one that answers what is left.
        await Task.WhenAll(Enumerable.Range(0, servers).Select(async number =>
        {
            var folder = Directory.CreateTempSubdirectory("ostrel-kill-").FullName;
            var random = new Random(number);
            var crowd = Enumerable.Range(0, players).Select(_ => new Stubborn()).ToList();
            for (var i = 0; i <= kills; i++)
            {
                using var process = Process.Start(new ProcessStartInfo("dotnet", [typeof(GameServer).Assembly.Location, "--data", folder]) { RedirectStandardOutput = true })!;
                try
                {
                    // Reading the first line waits until the server has announced its address; the
                    // key file is read after that.
                    var address = new Uri(Address().Match((await process.StandardOutput.ReadLineAsync())!).Value);
                    var key = await File.ReadAllTextAsync(Path.Combine(folder, "signing.key"));
                    using var end = new CancellationTokenSource();
                    // The loop below waits for 1 to 29 more sessions: with 37 so far and a draw of
                    // 12, the kill comes at about 49. It also stops when a client has failed,
                    // since the total might then never be reached.
                    var playing = crowd.Select(player => player.PlayAsync(address, key, end.Token)).ToList();
                    // The last time everyone only gets an answer to what is still open.
                    for (var enough = crowd.Sum(player => player.Sessions) + random.Next(1, 30); i < kills && crowd.Sum(player => player.Sessions) < enough && !playing.Exists(static player => player.IsFaulted);)
                        await Task.Delay(1);
                    // Clients open nothing new from here on but still press for an answer to an
                    // open batch. Except in the last life, the kill follows at once and may hit
                    // requests on their way.
                    await end.CancelAsync();
                    if (i == kills)
                        await Task.WhenAll(playing);
                    process.Kill();
                    // No client may still be running when the next server starts, and a failed
                    // assertion inside one comes to light here.
                    await Task.WhenAll(playing);
                }
                finally
                {
                    process.Kill();
                    // The old process must be gone before another opens the same folder.
                    await process.WaitForExitAsync();
                }
            }
            // With 120 batches sent, 119 sessions would mean one lost and 121 one applied twice. A
            // failure skips the deletion, so the folder remains for a look.
            Assert.All(crowd, player => Assert.Equal(player.BatchesSent, player.Sessions));
            Directory.Delete(folder, recursive: true);
        }));
    }

    [GeneratedRegex(@"http://\S+")]
    private static partial Regex Address();

    /// <summary>Opens one session after the other, and sends each batch until it is answered: the server counts the sessions.</summary>
    private sealed class Stubborn
    {
        /// <summary>In the life of one server, which thinks a hundred an hour too many. On a busy machine it lives long.</summary>
        private const int MostSessions = 50;

        private string key = RequestBatch.NewUserKey;
        private string session = "";
        private int request;
        /// <summary>
        /// The exact text of the unanswered batch, or null. It outlives PlayAsync, which is how a
        /// batch from a killed server reaches the next one.
        /// </summary>
        private string? open;

        public int BatchesSent { get; private set; }
        public long Sessions { get; private set; }

        public async Task PlayAsync(Uri server, string signingKey, CancellationToken end)
        {
            using var http = new HttpClient();
            var left = MostSessions;
            // An open batch keeps the loop going even after the end was called or the sessions are
            // used up; those two conditions merely stop new ones.
            while (open is not null || left > 0 && !end.IsCancellationRequested)
            {
                if (open is null)
                {
                    left--;
                    open = new RequestBatch(key, session, request, null, [new UserInfoRequest("", "", "", "", false) { Id = 1 }]).ToJson();
                    BatchesSent++;
                }
                try
                {
                    // No token is passed, so calling the end does not break off a request on its
                    // way.
                    using var answer = await http.PostAsync(new Uri(server, "/api"), new FormUrlEncodedContent([new("data", open), new("sig", HmacSHA1.CreateToken(open, signingKey))]), CancellationToken.None);
                    Assert.Equal(HttpStatusCode.OK, answer.StatusCode);
                    // The open batch is given up and the numbers move on only once the reply has
                    // been read. Key and session stay as they are when the reply names none.
                    var reply = RequestBatchResponse.FromJson(await answer.Content.ReadAsStringAsync(CancellationToken.None));
                    (open, request, key, session) = (null, reply.LastResponseId, reply.Updates!.Key ?? key, reply.Updates.SessionKey ?? session);
                    Sessions = reply.Updates.UserProfile!.AnalyticsData!.SessionNumber;
                }
                catch (HttpRequestException)
                {
                    // The server has died. The batch stays open, since nobody can tell here
                    // whether it was applied.
                    return;
                }
            }
        }
    }
}
