using BenchmarkDotNet.Attributes;
using Ostrel.Server;

namespace Ostrel.Bench;

/// <summary>What the game server needs for a typical batch, and for fifty players who play at once.</summary>
[MemoryDiagnoser, ShortRunJob]
public class ServerBatches
{
    private const int Players = 50;
    private const int BatchesEach = 20;

    private readonly string folder = Directory.CreateTempSubdirectory("ostrel-bench-").FullName;
    private readonly ServerPlayer[] players = new ServerPlayer[Players];

    private GameServer server = null!;

    [GlobalSetup]
    public async Task Start()
    {
        server = await GameServer.StartAsync(new ServerOptions { DataFolder = folder });
        for (var i = 0; i < Players; i++)
            players[i] = await ServerPlayer.Begin(server.Address, server.Key);
    }

    [GlobalCleanup]
    public async Task Stop()
    {
        await server.DisposeAsync();
        Directory.Delete(folder, recursive: true);
    }

    [Benchmark]
    public Task Batch() => players[0].Play();

    [Benchmark(OperationsPerInvoke = Players * BatchesEach)]
    public Task FiftyPlayersAtOnce() => Task.WhenAll(players.Select(async player =>
    {
        for (var i = 0; i < BatchesEach; i++)
            await player.Play();
    }));
}
