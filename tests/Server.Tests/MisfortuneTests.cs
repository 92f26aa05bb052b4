/*
 * Puts a test server through late and repeated batches, a clock years ahead, broken content, a
 * locked database and damaged rows and pages, then checks what the player still owns. Every test
 * starts its own TestServer and brings in one player or more. Batches that must arrive a second
 * time are built with player.Batch and posted through the server, which leaves the player's own
 * profile as it was; AskAsync and BootAsync bring that profile up to date. Damage is done past the
 * server's requests, through Change, OpenStore or the files themselves.
 */
using System.Net;
using Dapper;
using Ostrel.Engine;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

/// <summary>Lost replies, wrong dates, full disks and damaged files cost no player more than they must.</summary>
public sealed class MisfortuneTests
{
    [Fact]
    public async Task An_opening_batch_that_comes_late_is_not_run_again()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        var coins = (await server.WorldAsync()).StoreItems["CoinShop"][0].Amount;
        // Built now but held back: the next line sends the same actions in another batch, so this
        // one arrives when its work is already done.
        var opening = player.Batch(new UserInfoRequest("", "", "", "", false), new BuyCoinsRequest(coins));
        await player.SendAsync([.. opening.Actions]);
        await player.AskAsync(new RefreshRequest());
        var before = player.Profile.Property!.Soft;

        var late = await server.SendAsync(opening);

        // The late opening is answered with Start and the number after its own, so a batch
        // numbered 0 would get 1. The balance after the refresh shows that its coins were not
        // bought again.
        Assert.Equal((RequestBatchResponse.Start, opening.RequestId + 1), (late.ResponseCode, late.LastResponseId));
        await player.AskAsync(new RefreshRequest());
        Assert.Equal(before, player.Profile.Property.Soft);
    }

    /// <summary>Nobody keeps it for him, so he begins anew.</summary>
    [Fact]
    public async Task A_very_long_answer_that_was_lost_has_sold_nothing_twice()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        // Ten leaderboard answers swell the reply behind a single purchase. The second sending
        // gets Start instead of a copy of that reply, and the balance after a new boot must equal
        // the one in the first reply.
        var batch = player.Batch([new BuyCoinsRequest((await server.WorldAsync()).StoreItems["CoinShop"][0].Amount), .. Enumerable.Range(0, 10).Select(static _ => new GetLeaderboardRequest("arena", LeaderboardTypes.Cohort, 0, null, false))]);
        var sold = (await server.SendAsync(batch)).Updates!.UserProfile!.Property!;

        Assert.Equal(RequestBatchResponse.Start, (await server.SendAsync(batch)).ResponseCode);
        await player.BootAsync();

        Assert.Equal((sold.Soft, sold.Hard), (player.Profile.Property!.Soft, player.Profile.Property.Hard));
    }

    [Fact]
    public async Task A_day_with_a_wrong_date_freezes_nothing()
    {
        await using var server = await TestServer.StartAsync();
        var today = server.Clock.GetUtcNow();
        var player = new TestPlayer(server);
        server.Clock.Advance(TimeSpan.FromDays(2000));
        await player.BootAsync();
        // Chest and gems are taken 2000 days ahead, so the restart with today's date finds their
        // waiting times far in the future.
        await player.AskAsync(new BuyShopChestRequest("FreeChestBronze", "ChestShop", 1));
        await player.AskAsync(new ClaimFreeGems("Android", "FreeHCBundle"));

        await server.RestartAsync(today);
        await player.BootAsync();
        // Waiting times left by the far date must end within a day of today, or chest and gems
        // would stay shut for years.
        Assert.All(player.Profile.Info!.TimedLocks, timer => Assert.InRange(timer.LastsUntil, today, today.AddDays(1)));
        Assert.InRange(player.Profile.Offers!.NextCardOfferRefreshTimestamp, 0, today.AddDays(1).ToUnixTimeMilliseconds());

        // Twenty-five hours go past the day allowed above, so chest, gems and card offers must all
        // have moved on.
        server.Clock.Advance(TimeSpan.FromHours(25));
        var offers = player.Profile.Offers.CardOfferRefreshTimestamp;
        await player.AskAsync(new BuyShopChestRequest("FreeChestBronze", "ChestShop", 1));
        await player.AskAsync(new ClaimFreeGems("Android", "FreeHCBundle"));
        Assert.NotEqual(offers, player.Profile.Offers.CardOfferRefreshTimestamp);
        Assert.InRange(player.Profile.QuestProgress!.Regeneration.Daily, today.ToUnixTimeMilliseconds() + 1, long.MaxValue);
    }

    [Fact]
    public async Task A_gift_of_a_card_that_is_no_more_brings_the_rest()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        var letter = new DefaultTextMessage { Id = 50, Text = "For you", Reward = new Reward { Hard = 7, Units = { ["Gone1"] = 3 } } };
        // The letter goes straight into the stored inbox. Deleting it pays out its reward: the 7
        // gems arrive, and the three Gone1 cards leave no entry in Units at all, not even an empty
        // one.
        server.Change(player.Key, "inbox", new InboxSection { LastId = letter.Id, Messages = new() { [letter.Id] = letter } });

        var taken = (await player.AskAsync(new DeleteInboxMessagesRequest([letter.Id]))).Reward;

        Assert.Equal((7, 0), (taken.Hard, taken.Units.Count));
    }

    [Fact]
    public async Task A_letter_that_lacks_something_is_left_out()
    {
        var content = Directory.CreateTempSubdirectory("ostrel-content-").FullName;
        try
        {
            var source = ContentFolder.OfProgram.Root;
            foreach (var part in new[] { "Data", "Texts" })
            {
                foreach (var file in Directory.GetFiles(Path.Combine(source, part), "*", SearchOption.AllDirectories))
                {
                    var copy = Path.Combine(content, Path.GetRelativePath(source, file));
                    Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
                    File.Copy(file, copy);
                }
            }
            // Written after the copying, because File.Copy refuses to replace a file and
            // WriteAllText makes no folders. The letter with the empty payload must cost one
            // logged error that names its key, while the whole one still arrives.
            File.WriteAllText(Path.Combine(content, "Data", "Server", "Letters.json"),
                """[{ "Key": "broken", "Type": 8, "Payload": {} }, { "Key": "whole", "Type": 3, "Payload": { "text": "Hello" } }]""");

            // Declared inside the try block, so the server is disposed before the folder it reads
            // from is deleted.
            await using var server = await TestServer.StartAsync(expectErrors: true, content);
            var player = await TestPlayer.BeginAsync(server);
            Assert.Single(player.Profile.Inbox!.Messages);
            Assert.Contains("broken", Assert.Single(server.Log.Errors));
        }
        finally
        {
            Directory.Delete(content, recursive: true);
        }
    }

    [Fact]
    public async Task While_nothing_can_be_kept_the_client_is_asked_to_come_again()
    {
        await using var server = await TestServer.StartAsync(expectErrors: true);
        var player = await TestPlayer.BeginAsync(server);
        var batch = player.Batch(new ClaimFreeGems("Android", "FreeHCBundle"));
        using (var other = server.OpenStore())
        {
            // BEGIN IMMEDIATE takes SQLite's single write lock, so the server cannot save and must
            // answer 503. Disposing the connection gives the lock back, and the very same batch
            // then brings its gems.
            other.Execute("BEGIN IMMEDIATE");
            Assert.Equal(HttpStatusCode.ServiceUnavailable, (await server.PostAsync(batch.ToJson())).StatusCode);
        }

        Assert.True((await server.SendAsync(batch)).Updates!.UserProfile!.Property!.Hard > player.Profile.Property!.Hard);
    }

    [Fact]
    public async Task A_section_that_cannot_be_read_begins_anew_and_the_rest_stays()
    {
        await using var server = await TestServer.StartAsync(expectErrors: true);
        var player = await TestPlayer.BeginAsync(server);
        await player.AskAsync(new ClaimFreeGems("Android", "FreeHCBundle"));
        var gems = player.Profile.Property!.Hard;
        // The JSON is cut off inside a name. The count of 3 proves that all three rows were hit; a
        // renamed section would otherwise go unnoticed. The gems lie outside these sections and
        // must survive, while units and level return to their first values.
        using (var store = server.OpenStore())
            Assert.Equal(3, store.Execute("UPDATE sections SET json = '{ \"al' WHERE player = @Key AND name IN ('units', 'info', 'memory')", new { player.Key }));

        await player.BootAsync();

        Assert.Equal(gems, player.Profile.Property.Hard);
        Assert.Equal(6, player.Profile.Units!.All.Count);
        Assert.Equal(1, player.Profile.Info!.Level);
        // Three broken sections make one log entry together, not three.
        Assert.Contains("units", Assert.Single(server.Log.Errors));
    }

    [Fact]
    public async Task A_damaged_page_costs_only_what_stands_on_it()
    {
        await using var server = await TestServer.StartAsync(expectErrors: true);
        var players = new List<TestPlayer>();
        for (var i = 0; i < 40; i++)
            players.Add(await TestPlayer.BeginAsync(server));

        await server.RestartAsync(between: () =>
        {
            var path = Path.Combine(server.Folder, "game.db");
            // The checkpoint moves everything from the write-ahead log into game.db and empties
            // the log. Without it, intact copies of the ruined page could still be read from
            // there.
            using (var store = server.OpenStore())
                store.Execute("PRAGMA wal_checkpoint(TRUNCATE)");
            // A page in the middle of the players' sections.
            var file = File.ReadAllBytes(path);
            const int page = 4096;
            // Counting starts at page 1, since page 0 holds the database header. The ninth match
            // is taken, so a smaller crowd may leave too few pages and ElementAt throws. Page 12,
            // for example, would be bytes 49152 to 53247.
            var middle = Enumerable.Range(1, file.Length / page - 1).Where(number => file[number * page] == 10 && file.AsSpan(number * page, page).IndexOf("chestSlots"u8) > 0).ElementAt(8);
            Array.Fill<byte>(file, 0xAB, middle * page, page);
            File.WriteAllBytes(path, file);
        });

        var same = 0;
        foreach (var player in players)
        {
            var key = player.Key;
            await player.BootAsync();
            // A changed key marks a player who had to begin anew; one ruined page may cost two of
            // the forty at most.
            same += player.Key == key ? 1 : 0;
        }
        Assert.InRange(same, 38, 40);
        Assert.Contains("damaged", server.Log.Errors.First());
    }
}
