/*
 * Runs a game server inside this process, lets two guests for each battle play for a minute, and
 * prints the processor load and the gaps between pings. Each Guest gets a battle address through
 * an ordinary player's request, then answers and sends cards over its own connection without
 * simulating the battle. CostLog collects the server's log, whose last line is printed once the
 * server has been disposed.
 */
using System.Collections.Concurrent;
using System.Diagnostics;
using System.Text.Json.Nodes;
using Microsoft.Extensions.Logging;
using Ostrel.Frame.Net.RealTime;
using Ostrel.Logic.Protocol;
using Ostrel.Logic.Protocol.RealTime;
using Ostrel.Server;
using static Ostrel.Logic.Protocol.RealTime.PvpServerEvent;

namespace Ostrel.Bench.Live;

/// <summary>Two hundred live battles at once on one server: what each costs it, and how evenly they go on.</summary>
internal static class LiveLoad
{
    private const int Battles = 200;

    private static readonly TimeSpan Duration = TimeSpan.FromMinutes(1);

    public static async Task Run()
    {
        var folder = Directory.CreateTempSubdirectory("ostrel-bench-").FullName;
        var costs = new CostLog();
        // The block disposes the server before the log is read and the folder deleted, so lines
        // written while it stops are included and its data is no longer in use.
        await using (var server = await GameServer.StartAsync(new ServerOptions { DataFolder = folder, Log = costs }))
        {
            var guests = new List<Guest>();
            // Guests are invited one after another, before the processor time is first read, so
            // their logins are not counted.
            for (var i = 0; i < Battles * 2; i++)
                guests.Add(await Guest.Invite(server));
            var before = Process.GetCurrentProcess().TotalProcessorTime;
            await Task.WhenAll(guests.Select(static guest => guest.Play(Duration)));
            // Server and guests share this process, so the figure covers both: 120 s of processor
            // time within 60 s are 2.0 cores.
            var busy = Process.GetCurrentProcess().TotalProcessorTime - before;
            var gaps = guests.SelectMany(static guest => guest.Gaps).Order().ToList();
            // Counts only guests who got at least two pings, as a single one makes no gap.
            Console.WriteLine($"{guests.Count(static guest => guest.Gaps.Count > 0)} players in {Battles} battles for {Duration.TotalSeconds} s: "
                + $"{busy.TotalSeconds / Duration.TotalSeconds:0.0} cores for the server and all lines; "
                + $"from one step to the next {gaps[gaps.Count / 2]:0} ms, 99 of 100 within {gaps[gaps.Count * 99 / 100]:0} ms, the longest {gaps[^1]:0} ms");
        }
        Console.WriteLine(costs.Lines.LastOrDefault());
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Plays cards at random and only listens.</summary>
    private sealed class Guest(string url)
    {
        private static readonly string[] Cards = ["Peasant1", "Archer1", "Knight1", "Goblin1", "Warrior1"];

        private readonly PvpServerConnection connection = new(static () => 1000, static _ => { }, TimeProvider.System);
        /// <summary>
        /// The timestamp of the last ping, or 0 before the first.
        /// </summary>
        private long last;

        /// <summary>Milliseconds between two signs of life.</summary>
        public List<double> Gaps { get; } = [];

        public static async Task<Guest> Invite(GameServer server)
        {
            var player = await ServerPlayer.Begin(server.Address, server.Key);
            var ask = new StartSyncPvpMissionRequest("arena", false);
            var answer = (StartSyncPvpMissionResponse)ask.ParseResponse((await player.Send(ask)).Reactions[0].Detail);
            return new Guest(answer.BattleUrl!);
        }

        public async Task Play(TimeSpan duration)
        {
            connection.Connect(url, static _ => { });
            connection.SetHandler(EventType.BattleUpdated, message =>
            {
                // The guest has to report Ready itself, as nothing else here answers for it.
                if (SyncPvpBattle.From(message).State == SyncPvpBattle.BattleState.Filled)
                    connection.Perform(new(PvpServerAction.ActionType.Ready));
            });
            connection.SetHandler(EventType.Pinged, _ =>
            {
                var now = Stopwatch.GetTimestamp();
                // The first ping only sets the starting point; counting from 0 would add a huge
                // gap.
                if (last != 0)
                    Gaps.Add(Stopwatch.GetElapsedTime(last, now).TotalMilliseconds);
                last = now;
            });
            // Serves the connection about every 10 ms, so a gap can be measured only about as
            // finely as that.
            for (var clock = Stopwatch.StartNew(); clock.Elapsed < duration; await Task.Delay(10))
            {
                connection.Update();
                // One chance in 200 at each turn of at least 10 ms makes a card about every two
                // seconds or more. No battle state is kept here, so the card is picked without
                // looking at what could be played.
                if (Random.Shared.Next(200) == 0)
                    connection.Perform(new(PvpServerAction.ActionType.UseCard, new JsonObject { ["cardId"] = Cards[Random.Shared.Next(Cards.Length)] }));
            }
            connection.Disconnect();
        }
    }

    /// <summary>Keeps what the server says about its battles.</summary>
    private sealed class CostLog : ILoggerProvider, ILogger
    {
        /// <summary>
        /// The server may log from several threads at once, so the queue has to be a concurrent
        /// one.
        /// </summary>
        public ConcurrentQueue<string> Lines { get; } = [];

        /// <summary>
        /// One object serves as provider and as logger for all categories, which brings all lines
        /// into a single queue in the order they arrive.
        /// </summary>
        public ILogger CreateLogger(string categoryName) => this;

        public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;

        public bool IsEnabled(LogLevel logLevel) => true;

        public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter) =>
            Lines.Enqueue(formatter(state, exception));

        public void Dispose()
        {
        }
    }
}
