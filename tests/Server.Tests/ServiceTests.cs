/*
 * Checks the parts that services share: the store with its tables, the reading of requests, the
 * proof of who is asking, and the limit on repeated tries. No server is started; Open makes a real
 * database in the test's folder, and Ask builds a Call from an HTTP context in memory. The clock
 * for the tries is a fake one, so waiting takes no real time.
 */
using System.Net;
using System.Text;
using Dapper;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Time.Testing;
using Ostrel.Server.Protocol;
using Ostrel.Server.Store;

namespace Ostrel.Server.Tests;

/// <summary>What all services beside the game stand on.</summary>
public sealed class ServiceTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test, so every test has a folder of its
    /// own, which Dispose deletes.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("ostrel-server-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public async Task Tables_grow_by_their_own_steps_and_survive_damage_like_the_games()
    {
        const string first = "CREATE TABLE pennies (player TEXT PRIMARY KEY, count INTEGER NOT NULL)", second = "ALTER TABLE pennies ADD COLUMN saved INTEGER NOT NULL DEFAULT 1";
        using (var store = Open(new Tables("pennies", first)))
            await store.Transact(connection => connection.Execute("INSERT INTO pennies VALUES ('a', 5)"));
        // The stored table has taken the first step only, so just the second is run: the row keeps
        // its 5 and gets 1 from the column's default. A further service may join at the same time.
        using (var store = Open(new Tables("pennies", first, second), new Tables("friends", "CREATE TABLE friends (player TEXT)")))
            Assert.Equal((5, 1), await store.Read(connection => connection.QuerySingle<(int, int)>("SELECT count, saved FROM pennies")));
        // A store that has gone two steps is not opened by a service that knows only one.
        Assert.Throws<InvalidOperationException>(() => Open(new Tables("pennies", first)));

        // The first page of the game's own table of clans is lost.
        var path = Path.Combine(folder, "game.db");
        long page;
        // The store is closed again before its file is read and overwritten as plain bytes.
        using (var store = Open(new Tables("pennies", first, second)))
            page = await store.Read(connection => connection.ExecuteScalar<long>("SELECT rootpage FROM sqlite_master WHERE name = 'clans'"));
        var file = File.ReadAllBytes(path);
        // SQLite counts pages from 1, so page 3 begins at byte 8192 when pages have 4096 bytes.
        Array.Fill<byte>(file, 0xAB, (int)(page - 1) * 4096, 4096);
        File.WriteAllBytes(path, file);
        using (var store = Open(new Tables("pennies", first, second)))
            Assert.Equal(5, await store.Read(connection => connection.ExecuteScalar<int>("SELECT count FROM pennies")));
        Assert.Single(Directory.GetFiles(folder, "game.db.damaged-*"));
    }

    [Fact]
    public async Task A_question_may_be_anything_and_only_a_players_own_game_speaks_for_him()
    {
        var account = Account.Create();
        using var store = Open();
        await store.Transact(connection => connection.Save(account, ""));

        Assert.Equal(7, (await Ask("""{ "count": 7 }""").Read<Question>()).Count);
        foreach (var (body, status) in new[]
        {
            ("", StatusCodes.Status400BadRequest), ("null", 400), ("[]", 400), ("{", 400), ("""{ "count": "x" }""", 400), ("""{ "count": 1, "count": 2 }""", 400),
            ("""{ "count": 1, "name": "\ud800" }""", 400), (new string(' ', 70_000), StatusCodes.Status413PayloadTooLarge),
        })
            Assert.Equal(status, (await Assert.ThrowsAsync<BadHttpRequestException>(() => Ask(body).Read<Question>())).StatusCode);

        Assert.Equal(account.Key, await store.Read(connection => Ask("", $"Player {account.Key} {account.Session}").Player(connection)));
        // Key and session must belong together: a missing session, an invented one, and a real one
        // under another name all fail.
        foreach (var proof in new[] { null, "", $"Player {account.Key}", $"Player {account.Key} ", $"Player {account.Key} {account.Key}-0", $"Player nobody {account.Session}" })
            await Assert.ThrowsAsync<BadHttpRequestException>(() => store.Read(connection => Ask("", proof).Player(connection)));
    }

    [Fact]
    public void Whoever_guesses_has_to_wait_and_others_do_not()
    {
        var clock = new FakeTimeProvider();
        var patience = new Patience(3, TimeSpan.FromMinutes(1), clock);
        // Each account is tried just once, so it is the place that runs out of tries. The refusal
        // that follows costs nothing, or the try that returns after 20 seconds would not succeed.
        for (var i = 0; i < 3; i++)
            patience.Take("here", $"account {i}");
        Assert.Equal(StatusCodes.Status429TooManyRequests, Assert.Throws<BadHttpRequestException>(() => patience.Take("here", "account 4")).StatusCode);
        patience.Take("there", "account 1");

        // One try comes back after a third of the minute, all of them after the whole.
        foreach (var (seconds, tries) in new[] { (20, 1), (60, 3) })
        {
            clock.Advance(TimeSpan.FromSeconds(seconds));
            for (var i = 0; i < tries; i++)
                patience.Take("here");
            Assert.True(patience.IsLostWith("here"));
            Assert.Throws<BadHttpRequestException>(() => patience.Take("here"));
        }
    }

    private GameStore Open(params Tables[] services) => GameStore.Open(folder, NullLogger.Instance, services);

    private static Call Ask(string body, string? proof = null)
    {
        var context = new DefaultHttpContext { Connection = { RemoteIpAddress = IPAddress.Loopback } };
        context.Request.Body = new MemoryStream(Encoding.UTF8.GetBytes(body));
        context.Request.Headers.Authorization = proof;
        return new Call(context, "");
    }

    private sealed record Question(int Count, string? Name = null);
}
