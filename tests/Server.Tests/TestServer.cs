/*
 * Runs a GameServer on a temporary folder and a fake clock, and gives tests three ways in: signed
 * requests to /api, plain GETs, and the SQLite store itself. StartAsync keeps the options in
 * fields, so that RestartAsync can open the server again with the same ones on the same folder.
 * DisposeAsync stops the server, removes the folder and fails the test if errors were logged that
 * it didn't announce.
 */
using System.Net;
using System.Text.Json;
using Dapper;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Time.Testing;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

/// <summary>A server in a folder of its own, on a clock that the test moves.</summary>
public sealed class TestServer : IAsyncDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("ostrel-server-").FullName;
    private readonly HttpClient http = new();

    private GameServer server = null!;

    private bool expectErrors;
    private int battleSpeed = 1;
    private bool cheats;
    private string? content;

    public FakeTimeProvider Clock { get; private set; } = new(new DateTimeOffset(2030, 1, 7, 12, 0, 0, TimeSpan.Zero));

    public TestLog Log { get; } = new();
    public string Folder => folder;
    public Uri Address => server.Address;
    public string Key => server.Key;

    /// <param name="expectErrors">The test looks at the log itself.</param>
    /// <param name="content">The server's definitions and texts, if not the game's own.</param>
    /// <param name="battleSpeed">How much faster than the clock battles run.</param>
    public static async Task<TestServer> StartAsync(bool expectErrors = false, string? content = null, int battleSpeed = 1, bool cheats = false)
    {
        var test = new TestServer { expectErrors = expectErrors, content = content, battleSpeed = battleSpeed, cheats = cheats };
        await test.OpenAsync();
        return test;
    }

    /// <param name="now">The clock was wrong and is set.</param>
    /// <param name="between">What happens to the server's files meanwhile.</param>
    public async Task RestartAsync(DateTimeOffset? now = null, Action? between = null)
    {
        // The old server has to be down before the files are touched and before another opens the
        // same folder.
        await server.DisposeAsync();
        between?.Invoke();
        // This replaces the Clock object, so a reference taken before the restart no longer moves
        // the server's time. Without a new time the old clock carries on from where it stood.
        if (now is { } time)
            Clock = new(time);
        await OpenAsync();
    }

    private async Task OpenAsync()
    {
        var options = new ServerOptions { DataFolder = folder, Log = Log, BattleSpeed = battleSpeed, Cheats = cheats };
        server = await GameServer.StartAsync(content is null ? options : options with { ContentFolder = content }, Clock);
    }

    public async Task<(HttpStatusCode Status, string Text)> GetAsync(string path)
    {
        var answer = await http.GetAsync(new Uri(Address, path));
        return (answer.StatusCode, await answer.Content.ReadAsStringAsync());
    }

    /// <summary>The definitions that the server announces.</summary>
    public async Task<Data> WorldAsync()
    {
        // A new player boots only to learn the current WorldVersion, which the download address
        // needs.
        var boot = await new TestPlayer(this).BootAsync();
        return JSONDataFactory.Load((await GetAsync("/world?version=" + boot.Updates!.WorldVersion)).Text);
    }

    /// <summary>
    /// Without a signature the data is signed with the server's own key; a test passes one to send
    /// something else.
    /// </summary>
    public Task<HttpResponseMessage> PostAsync(string data, string? signature = null) =>
        http.PostAsync(new Uri(Address, "/api"), new FormUrlEncodedContent(new Dictionary<string, string>
        {
            ["data"] = data,
            ["sig"] = signature ?? HmacSHA1.CreateToken(data, Key),
            ["bundle_code"] = "734",
        }));

    public async Task<RequestBatchResponse> SendAsync(RequestBatch batch)
    {
        var answer = await PostAsync(batch.ToJson());
        var text = await answer.Content.ReadAsStringAsync();
        // The reply's text serves as the failure message, so the test shows what the server said.
        Assert.True(answer.StatusCode == HttpStatusCode.OK, text);
        return RequestBatchResponse.FromJson(text);
    }

    /// <summary>The server's memory, behind its back.</summary>
    public SqliteConnection OpenStore()
    {
        // Without pooling, disposing the connection really closes the file; a pooled one could
        // keep game.db open when DisposeAsync deletes the folder.
        var store = new SqliteConnection($"Data Source={Path.Combine(folder, "game.db")};Pooling=False");
        store.Open();
        return store;
    }

    /// <summary>Gives the player another past.</summary>
    public void Change(string player, string section, object value)
    {
        using var store = OpenStore();
        // This writes straight to the table, past the game's rules. If the player has no such
        // section, no row changes and no error is raised.
        store.Execute("UPDATE sections SET json = @json, unsent = 1 WHERE player = @player AND name = @section", new { player, section, json = JsonSerializer.Serialize(value, Wire.Replies) });
    }

    /// <summary>What came and went adds up to what the player has.</summary>
    public void CheckLedger(User user)
    {
        using var store = OpenStore();
        // One sum per item: entries of 100 and -30 for "soft" make 70, which must equal the
        // player's SoftCurrency. Cards and trophies have a prefix and their id as item.
        var sums = store.Query<(string Item, long Sum)>("SELECT item, SUM(amount) FROM ledger WHERE player = @Key GROUP BY item", new { user.Profile.Key })
            .ToDictionary(row => row.Item, row => row.Sum);
        Assert.Equal(user.SoftCurrency, sums["soft"]);
        Assert.Equal(user.HardCurrency, sums["hard"]);
        // A player without any xp entry counts as 0 here, whereas a missing "soft" or "hard" entry
        // throws.
        Assert.Equal(user.CurrentXp, sums.GetValueOrDefault("xp"));
        Assert.All(user.Cards.Values, card => Assert.Equal(card.Count, sums["card:" + card.Id]));
        Assert.All(user.Trophies, arena => Assert.Equal(arena.Value, sums["trophies:" + arena.Key]));
    }

    public async ValueTask DisposeAsync()
    {
        // The server goes first, so that it no longer uses the folder when that is deleted and its
        // shutdown errors are in the log by the time of the check.
        await server.DisposeAsync();
        http.Dispose();
        Log.Dispose();
        Directory.Delete(folder, recursive: true);
        // The check comes last, because a failed assertion throws and would otherwise leave the
        // folder behind.
        Assert.True(expectErrors || !Log.Errors.Any(), string.Join("\n", Log.Errors));
    }
}
