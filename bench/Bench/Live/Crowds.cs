/*
 * Measures a server process from outside, first with growing crowds of players who send batches
 * without a pause, then with live battles beside such a crowd. Measure keeps one list of players
 * for both parts. Play gives the sorted waits for batches, and Watch gives the gaps between the
 * pings of one live battle. The percentiles are read by index, so they rely on sorted lists that
 * are not empty.
 */
using System.Diagnostics;
using Ostrel.Frame.Net.RealTime;
using Ostrel.Logic.Protocol;
using Ostrel.Logic.Protocol.RealTime;

namespace Ostrel.Bench.Live;

/// <summary>How long players wait for a server of its own when few and when many play at once, and how evenly live battles go on beside them.</summary>
internal static class Crowds
{
    /// <summary>
    /// Beside must not exceed the largest crowd of the first part, because its players are taken
    /// from there.
    /// </summary>
    private const int Beside = 240, Battles = 8;

    private static readonly TimeSpan Duration = TimeSpan.FromSeconds(10);

    /// <param name="program">The server's; that of this build when left out.</param>
    public static Task Run(string? program) => ServerProcess.Run(program, Measure);

    private static async Task Measure(Process server, Uri address, string key)
    {
        var players = new List<ServerPlayer>();
        foreach (var count in (int[])[4, 40, 400])
        {
            // Players stay from one count to the next, so only the missing ones are added.
            while (players.Count < count)
                players.Add(await ServerPlayer.Begin(address, key));
            // A short run whose waits are dropped, so that the start-up costs of the server weigh
            // less in the figures.
            await Play(players.Take(4), TimeSpan.FromSeconds(2));
            var before = server.TotalProcessorTime;
            var waits = await Play(players, Duration);
            server.Refresh();
            // The work is processor time divided by batches, not time waited. Of 1000 sorted
            // waits, index 500 is the middle one and index 990 the bound for 99 of 100.
            Console.WriteLine($"{count} players at once: {waits.Count / Duration.TotalSeconds:0} batches a second, {(server.TotalProcessorTime - before).TotalMilliseconds / waits.Count:0.0} ms of work each; "
                + $"the wait for one {waits[waits.Count / 2]:0} ms, 99 of 100 within {waits[waits.Count * 99 / 100]:0} ms, the longest {waits[^1]:0} ms");
        }

        foreach (var count in (int[])[0, Beside])
        {
            // The crowd is started but not awaited yet, and plays for twice as long as a battle is
            // watched, which leaves time for the battles to begin. With a count of 0 it is done at
            // once.
            var crowd = Play(players.Take(count), Duration * 2);
            var steps = (await Task.WhenAll(Enumerable.Range(0, Battles).Select(_ => Watch(address, key)))).SelectMany(static gaps => gaps).Order().ToList();
            Console.WriteLine($"live battles beside {count} players: 99 of 100 steps within {steps[steps.Count * 99 / 100]} ms, the longest {steps[^1]} ms");
            await crowd;
        }
    }

    /// <returns>Milliseconds for each batch, the shortest first.</returns>
    private static async Task<List<double>> Play(IEnumerable<ServerPlayer> players, TimeSpan duration)
    {
        var clock = Stopwatch.StartNew();
        var waits = await Task.WhenAll(players.Select(async player =>
        {
            var own = new List<double>();
            // The time is checked only between batches, so one that began before the end still
            // counts in full.
            while (clock.Elapsed < duration)
            {
                var began = clock.Elapsed;
                await player.Play();
                own.Add((clock.Elapsed - began).TotalMilliseconds);
            }
            return own;
        }));
        return [.. waits.SelectMany(static own => own).Order()];
    }

    /// <returns>The milliseconds between two steps of a live battle, by the server's own clock.</returns>
    private static async Task<List<int>> Watch(Uri address, string key)
    {
        var player = await ServerPlayer.Begin(address, key);
        var ask = new StartSyncPvpMissionRequest("arena", false);
        var answer = (StartSyncPvpMissionResponse)ask.ParseResponse((await player.Send(ask)).Reactions[0].Detail);
        var times = new List<int>();
        var socket = new WebSocketWrapper(PvpServerConnection.AddressOf(answer.BattleUrl!));
        // The handler is set before connecting, so that no early message is missed. It reports
        // Ready when the battle is filled, and notes the server's time at each ping.
        socket.OnMessage += text =>
        {
            var message = PvpServerEvent.Deserialize(text);
            if (message.Type == PvpServerEvent.EventType.BattleUpdated && SyncPvpBattle.From(message).State == SyncPvpBattle.BattleState.Filled)
                socket.Send(new PvpServerAction(PvpServerAction.ActionType.Ready).Serialize());
            if (message is { Type: PvpServerEvent.EventType.Pinged, Payload: { } payload })
                times.Add((int)payload["time"]!);
        };
        socket.ConnectAsync();
        await Task.Delay(Duration);
        socket.CloseAsync();
        // Pairs each time with its successor: 100, 200, 310 gives 100 and 110. Fewer than two
        // pings give an empty list.
        return [.. times.Zip(times.Skip(1), static (earlier, later) => later - earlier)];
    }
}
