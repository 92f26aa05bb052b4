/*
 * Measures how long ordinary players wait while others load the same server with very large or
 * very many requests. Measure first takes a quiet baseline, then a crowd that asks for rankings,
 * then each kind of long batch, sent from twelve places at once. Ask keeps the ordinary players
 * busy until a given task ends and returns their sorted waits, which Report reads by index. Send
 * delivers one prepared request over a plain socket and blocks until the answer has ended.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;
using Ostrel.Logic.Core;
using Ostrel.Logic.Protocol;

namespace Ostrel.Bench.Live;

/// <summary>What players notice of others who send the dearest batches that a server takes, all at once.</summary>
internal static class LongBatches
{
    private const int Players = 3, Places = 12, Rounds = 20, Lines = 100;

    /// <summary>Nearly four megabytes of each.</summary>
    private static readonly Dictionary<string, string> Kinds = new()
    {
        ["battles"] = Battle("""{"time":61250,"entity":120,"eventType":7,"pos":12.125,"side":1,"value":"Peasant1Peasant1","value2":"Peasant1Peasant1Peasant1","frame":2041}"""),
        ["empty events"] = Battle("{}"),
        ["one long text"] = Batch($$"""{"id":1,"type":"send_clan_chat_message","text":"{{new string('x', Longest)}}"}"""),
        ["empty decks"] = Batch($$"""{"id":1,"type":"update_team","teamIndex":0,"teams":[{{string.Join(',', Enumerable.Repeat("[]", Longest / 3))}}]}"""),
    };

    /// <summary>
    /// The length in characters, which are also bytes here as the filling is ASCII. Being a
    /// constant, it is ready for the initializer of Kinds above.
    /// </summary>
    private const int Longest = 3_900_000;

    /// <inheritdoc cref="ServerProcess.Run"/>
    public static Task Run(string? program) => ServerProcess.Run(program, Measure);

    /// <summary>
    /// Repeats the event until the length is reached, with one more character for each comma: "{}"
    /// takes 3, which makes 1,300,000 events.
    /// </summary>
    private static string Battle(string happened) =>
        Batch($$$"""{"id":1,"type":"finish_mission","levelId":"l01_t01_pve01","pveCamp":false,"record":{"version":1,"events":[{{{string.Join(',', Enumerable.Repeat(happened, Longest / (happened.Length + 1)))}}}]}}""");

    private static string Batch(string action) => $$$"""{"key":"{{{RequestBatch.NewUserKey}}}","sessionKey":"","requestId":0,"version":null,"actions":[{{{action}}}]}""";

    private static async Task Measure(Process server, Uri address, string key)
    {
        var players = await Task.WhenAll(Enumerable.Range(0, Players).Select(home => ServerPlayer.Begin(address, key, $"198.51.100.{home}")));
        // Three seconds of play whose waits are dropped, so that the baseline below does not
        // contain the server's first, slower answers.
        await Ask(players, Task.Delay(3000));
        Report("Nobody else", await Ask(players, Task.Delay(5000)));
        await AskForRankings();
        foreach (var (kind, batch) in Kinds)
        {
            var form = Encoding.ASCII.GetBytes($"sig={Uri.EscapeDataString(HmacSHA1.CreateToken(batch, key))}&bundle_code=734&data={batch}");
            // The request is built once for all rounds, so its making is not timed. With
            // "Connection: close" the server ends the connection after its answer, and Send waits
            // for just that.
            byte[] request = [.. Encoding.ASCII.GetBytes($"POST /api HTTP/1.1\r\nHost: {address.Authority}\r\nConnection: close\r\nContent-Type: application/x-www-form-urlencoded\r\nContent-Length: {form.Length}\r\n\r\n"), .. form];
            var waits = new List<double>();
            var clock = new Stopwatch();
            for (var i = 0; i < Rounds; i++)
            {
                clock.Start();
                // Send blocks, so each call asks for a thread of its own; on the pool it could
                // hold up the players whose waits are measured.
                var sending = Task.WhenAll(Enumerable.Range(1, Places).Select(place => Task.Factory.StartNew(() => Send(request, place, address), TaskCreationOptions.LongRunning)));
                waits.AddRange(await Ask(players, sending));
                clock.Stop();
                // A pause between rounds while the clock stands still, so it does not enter the
                // average.
                await Task.Delay(300);
            }
            // Process keeps the values it has read, so the memory would be out of date without
            // this. The shift by 20 bits turns bytes into megabytes.
            server.Refresh();
            // Each round's waits are sorted only among themselves, so the joined list is sorted
            // again for Report.
            Report($"{Places} of {kind}, done in {clock.Elapsed.TotalSeconds / Rounds:0.0} s, server at {server.WorkingSet64 >> 20} MB", [.. waits.Order()]);
        }

        async Task AskForRankings()
        {
            var wishes = Enumerable.Range(0, RequestBatch.MaxActions).Select(static _ => new GetLeaderboardRequest("arena", LeaderboardTypes.Cohort, 0, null, false));
            var crowd = await Task.WhenAll(Enumerable.Range(0, Lines).Select(_ => ServerPlayer.Begin(address, key, "192.0.2.1")));
            var end = Task.Delay(10_000);
            var asking = crowd.Select(async player =>
            {
                // ToArray starts the whole crowd at once; left lazy, it would begin only at the
                // last line, after the waits were measured.
                while (!end.IsCompleted)
                    await player.Send([.. wishes]);
            }).ToArray();
            Report($"{Lines} lines from one place that ask for rankings", await Ask(players, end));
            // Lets the last batches of the crowd finish, so that they do not burden the next
            // measurement.
            await Task.WhenAll(asking);
        }

        // Needs a sorted list with at least one wait: of 200, index 100 is the middle one and
        // index 190 the bound for 95 of 100.
        static void Report(string when, List<double> waits) =>
            Console.WriteLine($"{when}: {waits.Count} waits, the middle one {waits[waits.Count / 2]:0.0} ms, 95 of 100 within {waits[waits.Count * 95 / 100]:0.0} ms, the longest {waits[^1]:0.0} ms");
    }

    /// <summary>Every address that begins with 127 is this machine, and counts as a place of its own.</summary>
    private static void Send(byte[] request, int place, Uri server)
    {
        using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
        // The place becomes the last byte of the sender's address, and port 0 lets the system
        // choose a free one.
        socket.Bind(new IPEndPoint(new IPAddress([127, 0, 1, (byte)place]), 0));
        socket.Connect(IPAddress.Loopback, server.Port);
        socket.Send(request);
        Span<byte> answer = stackalloc byte[4096];
        // The answer is read and dropped; Receive returns 0 once the server has closed its side.
        while (socket.Receive(answer) > 0) { }
    }

    /// <summary>Each player asks again soon.</summary>
    /// <returns>Milliseconds, the shortest first.</returns>
    private static async Task<List<double>> Ask(IEnumerable<ServerPlayer> players, Task until)
    {
        var waits = await Task.WhenAll(players.Select(async player =>
        {
            var own = new List<double>();
            // Asks at least once even if the task is already done, so each player adds a wait and
            // the result is empty only without players.
            do
            {
                var began = Stopwatch.GetTimestamp();
                await player.Play();
                own.Add(Stopwatch.GetElapsedTime(began).TotalMilliseconds);
                await Task.Delay(10);
            } while (!until.IsCompleted);
            return own;
        }));
        return [.. waits.SelectMany(static own => own).Order()];
    }
}
