/*
 * Plays 200 virtual battles for each kind of line and prints how many ended alike and how long
 * cards took to appear. The battles run in parallel and share one loaded world, while each has its
 * own seed.
 */
using System.Diagnostics;
using Ostrel.Engine;
using Ostrel.Server.Content;

namespace Ostrel.Bench.Live;

/// <summary>Whether everybody sees the same live battle over good and bad lines, and how long a card takes.</summary>
internal static class LiveBattles
{
    private const int Battles = 200;

    /// <summary>
    /// Jitter is added on top of the delay: (20, 280) stands for 20 to 300 ms.
    /// </summary>
    private static readonly (int Delay, int Jitter)[] Lines = [(20, 20), (50, 10), (100, 100), (300, 0), (20, 280), (150, 300)];

    public static void Run()
    {
        var world = World.Load(ContentFolder.OfProgram.Root);
        foreach (var (delay, jitter) in Lines)
        {
            var clock = Stopwatch.StartNew();
            var battles = Enumerable.Range(0, Battles).AsParallel().Select(seed =>
            {
                var battle = new VirtualBattle(world, seed, delay, jitter);
                // Tuple elements are evaluated from left to right, so the latencies are read only
                // after the battle has run.
                return (IsSame: battle.Run(), battle.Latencies);
            }).ToList();
            var latencies = battles.SelectMany(battle => battle.Latencies).Order().ToList();
            Console.WriteLine(
                $"{delay} to {delay + jitter} ms each way: {battles.Count(battle => battle.IsSame)} of {Battles} battles ended alike for both players and the server; "
                + $"a card appears after {latencies[latencies.Count / 2]} ms, 99 of 100 within {latencies[latencies.Count * 99 / 100]} ms ({clock.Elapsed.TotalSeconds:0} s)");
        }
    }
}
