using BenchmarkDotNet.Attributes;
using Ostrel.Logic.Core;
using Ostrel.Logic.Protocol;
using Ostrel.Server;

namespace Ostrel.Bench;

/// <summary>What the game server needs for a typical batch, and for fifty players who play at once.</summary>
[MemoryDiagnoser, ShortRunJob]
public class ServerBatches
{
    private const int Players = 50;
    private const int BatchesEach = 20;

    private static readonly HttpClient Http = new();

    private readonly string folder = Directory.CreateTempSubdirectory("ostrel-bench-").FullName;
    private readonly Player[] players = new Player[Players];

    private GameServer server = null!;

    [GlobalSetup]
    public async Task Start()
    {
        server = await GameServer.StartAsync(new ServerOptions { DataFolder = folder });
        for (var i = 0; i < Players; i++)
        {
            players[i] = new Player(server);
            await players[i].Send(new UserInfoRequest("", "", "", "", false));
        }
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

    private sealed class Player(GameServer server)
    {
        private string key = RequestBatch.NewUserKey;
        private string session = "";
        private int request;
        private int team;

        /// <summary>What the arena tab and the deck editor ask for.</summary>
        public Task Play() => Send(
            new GetPvpCandidateRequest("arena", false, "", false, false),
            new GetLeaderboardRequest("arena", LeaderboardTypes.Cohort, 0, null, false),
            new UpdateTeamRequest(null, 0),
            new UpdateTutorialRequest(new Dictionary<string, bool> { ["Bench"] = team++ % 2 == 0 }));

        public async Task Send(params ActionRequest[] actions)
        {
            for (var i = 0; i < actions.Length; i++)
                actions[i].Id = i + 1;
            var data = new RequestBatch(key, session, request, null, [.. actions]).ToJson();
            using var form = new FormUrlEncodedContent([new("data", data), new("sig", HmacSHA1.CreateToken(data, server.Key)), new("bundle_code", "734")]);
            using var answer = await Http.PostAsync(new Uri(server.Address, "/api"), form);
            var reply = RequestBatchResponse.FromJson(await answer.EnsureSuccessStatusCode().Content.ReadAsStringAsync());
            if (reply.ResponseCode != RequestBatchResponse.Ok)
                throw new InvalidOperationException($"The server answered {reply.ResponseCode}.");
            request = reply.LastResponseId;
            key = reply.Updates!.Key ?? key;
            session = reply.Updates.SessionKey ?? session;
        }
    }
}
