/*
 * Lets players without a screen fight live battles, in one test inside a VirtualBattle and in the
 * others over web sockets against a TestServer, and checks who wins, what each is told and how
 * trophies change. Guest ties the pieces together: Invite asks the server for a battle, connects a
 * HeadlessPlayer to the address in the answer, and Run goes on until a condition holds. Where both
 * sides have to act, their runs are joined with Task.WhenAll. Guests invited without a player of
 * their own start with the same number of trophies, so a later count tells victory from defeat.
 */
using System.Net.WebSockets;
using Ostrel.Bench.Live;
using Ostrel.Engine;
using Ostrel.Frame.Net.RealTime;
using Ostrel.Game.Tests.Net;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Protocol;
using Ostrel.Logic.Protocol.RealTime;
using Ostrel.Server.Content;
using Ostrel.Server.Rules;
using Ostrel.Server.Store;
using static Ostrel.Logic.Protocol.RealTime.SyncPvpBattle;

namespace Ostrel.Server.Tests;

/// <summary>Battles in real time: programs without a screen fight over the server's own line.</summary>
public sealed class LiveTests
{
    /// <summary>
    /// What a guest starts with in the first arena. It lies above zero, so that a defeat can show
    /// as a smaller number.
    /// </summary>
    private const int Trophies = 50;

    /// <summary>
    /// Loaded once for the class and shared by the virtual battles and the headless players.
    /// </summary>
    private static readonly World World = World.Load(ContentFolder.OfProgram.Root);

    /// <summary>
    /// The lines differ in kind: little delay with much jitter, long but steady delay, and little
    /// of both. Only the last one, with delay 50, is held to a limit on its latencies; the others
    /// just have to have measured some.
    /// </summary>
    [Theory]
    [InlineData(1, 20, 280)]
    [InlineData(2, 300, 0)]
    [InlineData(3, 50, 10)]
    public void Both_players_and_the_server_see_the_same_battle(int seed, int delay, int jitter)
    {
        var battle = new VirtualBattle(World, seed, delay, jitter);
        Assert.True(battle.Run());
        Assert.NotEmpty(battle.Latencies);
        if (delay == 50)
            Assert.InRange(battle.Latencies.Max(), 1, 250);
    }

    [Fact]
    public async Task Two_players_fight_each_other_to_the_end()
    {
        await using var server = await TestServer.StartAsync(battleSpeed: 15);
        var (one, other) = (await Guest.Invite(server), await Guest.Invite(server));
        await Task.WhenAll(one.Fight(), other.Fight());

        // Who wins is not settled beforehand. The roles come from what the first player was told,
        // and the check below asks whether the other one was told the same.
        var winner = one.Live.State!.Winner == one.Player.Key ? one : other;
        var loser = winner == one ? other : one;
        Assert.Equal((BattleState.Finished, winner.Player.Key), (loser.Live.State!.State, loser.Live.State.Winner));
        Assert.True(await winner.CountTrophies() > Trophies);
        Assert.True(await loser.CountTrophies() < Trophies);
        // The profile is fresh here, because CountTrophies has just asked for a refresh.
        Assert.Single(winner.Player.Profile.Property!.ChestSlots!);

        // Whoever has lost the line before he was told can ask.
        var (told, unknown) = (await winner.Player.AskAsync(new GetSyncPvpResultRequest(winner.Live.State!.Key!)), await winner.Player.AskAsync(new GetSyncPvpResultRequest("another")));
        // The result tells the gain and not the total: whoever went from 50 to 80 must read 30.
        // For an unknown battle there is a result with 0 trophies, whereas a battle that is still
        // going on has none at all.
        Assert.Equal((await winner.CountTrophies() - Trophies, 0, 0), (told.Result!.Trophies, told.Result.SlotId, unknown.Result!.Trophies));
        using var book = await server.SendAsync(winner.Player, "../rewardlog", null);
        Assert.Contains("STR_LEDGER_ARENA", await book.Content.ReadAsStringAsync(TestContext.Current.CancellationToken));
        Assert.All(new[] { one, other }, guest => Assert.True(guest.Player.Profile.Progress!.MinionsKilled > 0));
        Assert.Empty(one.Live.Complaints.Concat(other.Live.Complaints));
        Assert.DoesNotContain(server.Log.Lines, line => line.Contains("another end"));
        Assert.Contains(server.Log.Lines, line => line.Contains("ms of work"));
    }

    [Fact]
    public async Task Whoever_finds_nobody_fights_somebody_whom_the_server_plays()
    {
        await using var server = await TestServer.StartAsync(battleSpeed: 15);
        var guest = await Guest.Invite(server);
        await guest.Run(live =>
        {
            // Each look at the condition moves the server's clock on by a second, so the search
            // for a real opponent runs out without the test having to wait as long.
            server.Clock.Advance(TimeSpan.FromSeconds(1));
            return live.State is not null;
        });
        // Two ends are awaited: that of the battle as this program plays it, and that which the
        // server announces.
        await guest.Run(live => live.Battle is { GameOver: true } && live.State!.State == BattleState.Finished);
        Assert.Empty(guest.Live.Complaints);
        // He may tell how it went, but nobody has room for a longer story.
        guest.Say(new PvpServerAction(PvpServerAction.ActionType.SendRecord, new() { ["record"] = new string('x', 1 << 20) }).Serialize());
        // The record has 1,048,576 characters (1 << 20). The server complains and the line closes,
        // so after the disconnect the complaint can be read.
        await guest.Run(static live => live.IsDisconnected);
        Assert.Equal(["This message is too large."], guest.Live.Complaints);

        var opponent = guest.Live.State!.Player2!;
        Assert.NotEqual(guest.Player.Key, opponent.Key);
        Assert.NotEmpty(opponent.Name);
        // Seen from the guest's own recording, the enemy must have used a card. An opponent who
        // only stood there would not pass.
        Assert.Contains(guest.Live.Battle!.Recording.Record.Events, happened => happened is { EventType: Logic.Battle.Engine.MissionRecordEventTypes.CardUsed, Side: Logic.Battle.Engine.Components.CombatSide.Enemy });
        // Either side may win, so only a change is certain.
        Assert.NotEqual(Trophies, await guest.CountTrophies());
    }

    [Fact]
    public async Task Strangers_meet_only_when_both_have_a_chance()
    {
        await using var server = await TestServer.StartAsync();
        var guests = new List<Guest>();
        // The levels of all cards of each guest. The master with 14 arrives right after the
        // beginner with 1, so pairing by order of arrival would join the wrong two.
        foreach (var level in new[] { 1, 14, 4 })
        {
            var player = await TestPlayer.BeginAsync(server);
            player.Profile.Units!.All.ForEach(card => card.Level = level);
            // The levels were raised in the test's copy of the profile. The server has to get them
            // before Invite asks for a battle.
            server.Change(player.Key, "units", player.Profile.Units);
            guests.Add(await Guest.Invite(server, player));
            // Each guest is connected before the next is invited, which settles the order of
            // arrival. The lambda reads guests[^1] anew each time, but the await ends before the
            // list grows, so it means this guest.
            await guests[^1].Run(_ => guests[^1].Connection.IsConnected);
        }
        // All three are waiting and still nobody has been matched, as the test has not yet moved
        // the clock.
        Assert.All(guests, static guest => Assert.Null(guest.Live.State));

        await Task.WhenAll(guests.Select(guest => guest.Run(live =>
        {
            // All three guests move the same clock, 50 milliseconds with each look, until each has
            // a battle. The master gets one too, but with neither of the other two.
            server.Clock.Advance(TimeSpan.FromMilliseconds(50));
            return live.State is not null;
        })));
        var (beginner, master, better) = (guests[0], guests[1], guests[2]);
        Assert.Equal(beginner.Live.State!.Key, better.Live.State!.Key);
        Assert.NotEqual(beginner.Live.State.Key, master.Live.State!.Key);
    }

    /// <summary>Whoever goes, or says what no game says, has lost; the other one is told and has won.</summary>
    [Theory]
    [InlineData(null, null)]
    [InlineData("hello", "This message cannot be read.")]
    [InlineData("""{"action":"Explode"}""", "This message cannot be read.")]
    [InlineData("""{"action":"UseCard","param":{"cardId":"Peasant1","cardId":"Peasant1"}}""", "This message cannot be read.")]
    [InlineData("""{"action":"UseCard","param":{"cardId":"\ud800"}}""", "This message cannot be read.")]
    [InlineData("""{"action":"Taunt","param":{"taunt":"LONG"}}""", "This message is too large.")]
    [InlineData("HUGE", "This message is too large.")]
    [InlineData("""{"action":"SendRecord","param":{"record":"LONG"}}""", "This message is too large.")]
    [InlineData("""{"action":"Finish","param":{"winner":true,"userKey":"me"}}""", "The battle went another way. What the server has seen counts.")]
    [InlineData("""{"action":"SendRecord","param":{"record":5}}""", "The battle went another way. What the server has seen counts.")]
    public async Task Whoever_leaves_or_cheats_has_lost(string? message, string? complaint)
    {
        await using var server = await TestServer.StartAsync();
        var (good, bad) = (await Guest.Invite(server), await Guest.Invite(server));
        await Task.WhenAll(good.Run(live => live.State?.State == BattleState.Started), bad.Run(live => live.State?.State == BattleState.Started));
        // Asked while the battle is still going on, when there is no result yet.
        Assert.Null((await bad.Player.AskAsync(new GetSyncPvpResultRequest(bad.Live.State!.Key!))).Result);

        // A null message means going without a word. LONG and HUGE are marks in the rows above:
        // the first becomes 2000 characters, the second 5,242,880 (5 << 20).
        if (message is null) bad.Connection.Disconnect();
        else bad.Say(message.Replace("LONG", new string('x', 2000)).Replace("HUGE", new string('x', 5 << 20)));
        // Both sides see a cancellation, even the one who has hung up himself.
        await Task.WhenAll(good.Run(live => live.Cancellations.Count > 0), bad.Run(live => live.Cancellations.Count > 0));

        Assert.Equal(("STR_PVP_SYNC_LEFT", good.Player.Key), (good.Live.Cancellations[0], good.Live.State!.Winner));
        // Gives null if there was no complaint, which fits the row of the player who just leaves,
        // and throws if there was more than one.
        Assert.Equal(complaint, bad.Live.Complaints.SingleOrDefault());
        Assert.True(await good.CountTrophies() > Trophies);
        Assert.True(await bad.CountTrophies() < Trophies);
        // Here the result exists and tells the loss as a negative number.
        Assert.True((await bad.Player.AskAsync(new GetSyncPvpResultRequest(bad.Live.State!.Key!))).Result!.Trophies < 0);
    }

    /// <summary>The second one has won only if the server saw him stay a moment longer.</summary>
    [Fact]
    public async Task A_battle_that_both_leave_has_a_loser_and_at_most_one_winner()
    {
        await using var server = await TestServer.StartAsync();
        Guest[] guests = [await Guest.Invite(server), await Guest.Invite(server)];
        await Task.WhenAll(guests.Select(static guest => guest.Run(static live => live.State?.State == BattleState.Started)));
        foreach (var guest in guests)
            guest.Connection.Disconnect();
        await Task.WhenAll(guests.Select(static guest => guest.Run(static live => live.IsDisconnected)));
        // That the guests are disconnected does not mean that the server has dealt with the
        // battle. Its log line about the work done is the sign for that, and trophies counted
        // earlier might still be the old ones.
        while (!server.Log.Lines.Any(static line => line.Contains("ms of work")))
            await Task.Delay(20, TestContext.Current.CancellationToken);

        int[] trophies = [await guests[0].CountTrophies(), await guests[1].CountTrophies()];
        // At least one has lost, and neither may still have exactly 50. So 40 and 60 would pass,
        // and 40 and 40 too, but not 40 and 50.
        Assert.True(trophies.Min() < Trophies);
        Assert.DoesNotContain(Trophies, trophies);
    }

    [Fact]
    public async Task Whoever_leaves_before_the_battle_has_begun_has_lost_nothing()
    {
        await using var server = await TestServer.StartAsync();
        var (ready, loading) = (await Guest.Invite(server), await Guest.Invite(server));
        var hasMet = false;
        // Takes the place of the headless player's own handler, so that he never hears of the
        // battle and does not get ready for it. The test learns that the two have met, while the
        // battle stays short of its start.
        loading.Connection.ClearHandler(PvpServerEvent.EventType.BattleUpdated);
        loading.Connection.SetHandler(PvpServerEvent.EventType.BattleUpdated, _ => hasMet = true);
        await loading.Run(_ => hasMet);
        loading.Connection.Disconnect();
        // The one who was ready sees the battle cancelled, not won, and both keep their 50
        // trophies.
        await Task.WhenAll(ready.Run(static live => live.State?.State == BattleState.Cancelled), loading.Run(static live => live.IsDisconnected));
        Assert.Equal((Trophies, Trophies), (await ready.CountTrophies(), await loading.CountTrophies()));
    }

    /// <summary>
    /// The same two meet three times, and each time the stranger runs away. After that the other
    /// one is given an opponent made up by the server, although the stranger is waiting again.
    /// </summary>
    [Fact]
    public async Task Whoever_runs_away_from_every_battle_keeps_nobody_from_fighting()
    {
        await using var server = await TestServer.StartAsync(battleSpeed: 5);
        var (player, stranger) = (await TestPlayer.BeginAsync(server), await TestPlayer.BeginAsync(server));
        for (var battle = 1; battle <= 3; battle++)
        {
            // The guests are new in each round but the players stay the same, so what the server
            // remembers about them has to hang on the player and not on the connection.
            var (honest, spoiler) = (await Guest.Invite(server, player), await Guest.Invite(server, stranger));
            await Task.WhenAll(honest.Run(static live => live.State is not null), spoiler.Run(static live => live.State is not null));
            Assert.Equal(honest.Live.State!.Key, spoiler.Live.State!.Key);
            // A victory that is given away is no fight either.
            if (battle == 1)
                await spoiler.Run(static live => live.Battle!.RealTime > MissionRecordData.ShortestVictory);
            // In the first round he goes only after ShortestVictory has passed, in the other two
            // as soon as there is a battle. Both kinds of flight have to count.
            spoiler.Connection.Disconnect();
            await honest.Run(static live => live.State!.State == BattleState.Cancelled);
        }

        var (patient, again) = (await Guest.Invite(server, player), await Guest.Invite(server, stranger));
        // The stranger must be on the line before the clock moves. Otherwise a made-up opponent
        // would only show that nobody else was there.
        await again.Run(_ => again.Connection.IsConnected);
        await patient.Run(live =>
        {
            server.Clock.Advance(TimeSpan.FromMilliseconds(50));
            return live.State is not null;
        });
        Assert.True(Society.IsMadeUp(patient.Live.State!.Player2!.Key));
    }

    /// <summary>He might let all of them be won by friends who run away.</summary>
    [Fact]
    public async Task Nobody_sits_in_two_battles_or_wins_faster_than_one_can()
    {
        await using var server = await TestServer.StartAsync();
        var (one, other) = (await Guest.Invite(server), await Guest.Invite(server));
        await Task.WhenAll(one.Run(static live => live.State?.State == BattleState.Started), other.Run(static live => live.State?.State == BattleState.Started));

        // The first player asks for another battle in the middle of one. That costs him the
        // running battle, and his opponent wins it.
        var (again, friend) = (await Guest.Invite(server, one.Player), await Guest.Invite(server));
        await other.Run(static live => live.Cancellations.Count > 0);
        Assert.Equal(other.Player.Key, other.Live.State!.Winner);
        Assert.True(await other.CountTrophies() > Trophies);

        // He has won so much that no time is left.
        await Task.WhenAll(again.Run(static live => live.State?.State == BattleState.Started), friend.Run(static live => live.State?.State == BattleState.Started));
        // Sets the end of his fighting time to Battles.Patience ahead of the server's clock, in
        // Unix milliseconds. It has to be written before the friend leaves, since the victory is
        // counted then.
        server.Change(one.Player.Key, "memory", new Memory { FoughtUntil = server.Clock.GetUtcNow().ToUnixTimeMilliseconds() + Battles.Patience });
        // Counted anew instead of taking Trophies, because the battle he left has already changed
        // the number.
        var before = await again.CountTrophies();
        friend.Connection.Disconnect();
        await again.Run(static live => live.Cancellations.Count > 0);
        Assert.Equal(before, await again.CountTrophies());
    }

    [Fact]
    public async Task Friends_meet_on_purpose_and_only_for_fun()
    {
        await using var server = await TestServer.StartAsync(battleSpeed: 15);
        var (host, friend) = await server.BefriendAsync("Juniper", "Pim");
        // This reading is thrown away, so that nothing left over from making friends disturbs the
        // counts below.
        await server.ReadAsync(friend, "bells");
        await Guest.Invite(server, host, friend.Key);
        Assert.Single((await server.ReadAsync(friend, "bells")).Notices!);
        // Taking the call back also takes back the notice, so the friend is not rung up for a
        // battle that nobody waits for.
        await host.AskAsync(new CancelSyncPvpMissionRequest());
        Assert.Empty((await server.ReadAsync(friend, "bells")).Notices!);

        var caller = await Guest.Invite(server, host, friend.Key);
        await caller.Run(_ => caller.Connection.IsConnected);
        var notice = Assert.Single((await server.ReadAsync(friend, "bells")).Notices!);
        Assert.Equal(("fight", host.Key, "Juniper"), (notice.Kind, notice.Values["key"], notice.Values["name"]));

        // Somebody who looks for anybody does not get him.
        var stranger = await Guest.Invite(server);
        await stranger.Run(_ => stranger.Connection.IsConnected);
        // The friend answers by asking for the host in turn. As the host is already waiting for
        // him, the two meet and the host gets no notice.
        var called = await Guest.Invite(server, friend, host.Key);
        Assert.Empty((await server.ReadAsync(host, "bells")).Notices!);
        await Task.WhenAll(caller.Fight(), called.Fight());
        Assert.Equal([host.Key, friend.Key], [caller.Live.State!.Player1!.Key, caller.Live.State.Player2!.Key]);
        Assert.NotNull(caller.Live.State.Winner);
        foreach (var player in new[] { host, friend })
        {
            await player.AskAsync(new RefreshRequest());
            // These two were never given trophies, so there may be no entry for the arena, and
            // GetValueOrDefault reads that as 0. The battle had a winner but brought no trophies,
            // no counted victory and no chest.
            Assert.Equal((0, 0, 0), (player.Match.Trophies.GetValueOrDefault(Globals.FIRST_ARENA), player.Profile.Progress!.PvpMissionsWon, player.Profile.Property!.ChestSlots!.Count));
        }

        // Only friends can be called.
        Assert.True((await host.AskAsync(new StartSyncPvpMissionRequest(null, true) { Friend = stranger.Player.Key })).NoFacebookFriends);
        Assert.True((await stranger.Player.AskAsync(new StartSyncPvpMissionRequest(null, true) { Friend = host.Key })).ExpiredFacebookToken);
    }

    [Fact]
    public async Task Nobody_loses_by_waiting_or_when_the_server_stops()
    {
        await using var server = await TestServer.StartAsync();
        var alone = await Guest.Invite(server);
        await alone.Run(_ => alone.Connection.IsConnected);
        // Cancelling while nobody has been found closes the line and costs nothing.
        await alone.Player.AskAsync(new CancelSyncPvpMissionRequest());
        await alone.Run(live => live.IsDisconnected);
        Assert.Equal(Trophies, await alone.CountTrophies());

        // A ticket opens the door once, and nothing else does.
        using var stranger = new ClientWebSocket();
        // The address was used up when the first guest connected with it, so the server refuses
        // the handshake and ConnectAsync throws.
        await Assert.ThrowsAsync<WebSocketException>(() => stranger.ConnectAsync(PvpServerConnection.AddressOf(alone.Url), TestContext.Current.CancellationToken));

        var (one, other) = (await Guest.Invite(server), await Guest.Invite(server));
        await Task.WhenAll(one.Run(live => live.State?.State == BattleState.Started), other.Run(live => live.State?.State == BattleState.Started));
        // The battle has started, so leaving it would cost trophies. When the server itself stops,
        // both players get a cancellation and keep what they had.
        await server.RestartAsync();
        await Task.WhenAll(one.Run(live => live.Cancellations.Count > 0), other.Run(live => live.Cancellations.Count > 0));
        Assert.Equal((Trophies, Trophies), (await one.CountTrophies(), await other.CountTrophies()));
    }

    /// <summary>A player who has asked for a live battle.</summary>
    private sealed class Guest(TestPlayer player, string url, IWebSocket line)
    {
        public TestPlayer Player { get; } = player;

        /// <summary>
        /// Kept so that a test can try the same address a second time.
        /// </summary>
        public string Url { get; } = url;

        /// <summary>
        /// Goes by the system's clock, so moving the server's clock in a test does not move this
        /// side.
        /// </summary>
        public PvpServerConnection Connection { get; } = new(() => 100, _ => { }, TimeProvider.System);

        /// <summary>
        /// Set by Invite right after construction, because the headless player needs the guest's
        /// Connection.
        /// </summary>
        public HeadlessPlayer Live { get; private set; } = null!;

        public static async Task<Guest> Invite(TestServer server)
        {
            var player = await TestPlayer.BeginAsync(server);
            // Written before the battle is asked for, so that the match starts from a known
            // number.
            server.Change(player.Key, "match", new MatchProfile { Trophies = new() { [Globals.FIRST_ARENA] = Trophies } });
            return await Invite(server, player);
        }

        /// <param name="friend">The key of the only one he wants to meet.</param>
        public static async Task<Guest> Invite(TestServer server, TestPlayer player, string? friend = null)
        {
            // Without a friend the request names the first arena; with one it names no arena and
            // carries the friend's key instead.
            var answer = await player.AskAsync(friend is null ? new StartSyncPvpMissionRequest(Globals.FIRST_ARENA, false) : new(null, true) { Friend = friend });
            var line = new WebSocketWrapper(PvpServerConnection.AddressOf(answer.BattleUrl!));
            var guest = new Guest(player, answer.BattleUrl!, line);
            // Created before the line is connected, so that its handlers are in place when the
            // first message arrives.
            guest.Live = new HeadlessPlayer(World, player.Key, guest.Connection, TimeProvider.System);
            guest.Live.Connect(line);
            return guest;
        }

        public Task Run(Func<HeadlessPlayer, bool> until) => Live.RunUntil(until, TestClient.Patience);

        /// <summary>Until this program and the server have both seen the end.</summary>
        public async Task Fight()
        {
            await Run(live => live.Battle is { GameOver: true } && live.State!.State == BattleState.Finished);
            // Only after the server has announced the end, because whoever hangs up during a
            // battle loses it.
            Connection.Disconnect();
            await Run(live => live.IsDisconnected);
        }

        /// <summary>
        /// Goes straight to the socket and past Connection, so a test can send text that no game
        /// would send.
        /// </summary>
        public void Say(string text) => line.Send(text);

        public async Task<int> CountTrophies()
        {
            // Player.Match is only as new as the last answer, so a refresh comes first. The lookup
            // needs an entry for the first arena and throws without one.
            await Player.AskAsync(new RefreshRequest());
            return Player.Match.Trophies[Globals.FIRST_ARENA];
        }
    }
}
