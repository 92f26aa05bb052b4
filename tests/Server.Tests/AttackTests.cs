/*
 * Acts out what a changed or greedy client may try, and checks that it gains little and that
 * others go on undisturbed. Most tests start a TestServer and send requests through TestPlayer;
 * those that count victories or messages rely on the server's clock standing still until they move
 * it. Turns, Anteroom and PlainConsole are tried directly without a server, and one test runs the
 * server as a process to measure its memory. Begin, End, Fight and Win at the bottom play one
 * arena battle and judge it by the player's count of victories.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Dapper;
using Microsoft.Extensions.Logging;
using Microsoft.Extensions.Logging.Abstractions;
using Ostrel.Bench.Live;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Core;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Logic.Protocol;
using Ostrel.Server.Protocol;
using Ostrel.Server.Rules;

namespace Ostrel.Server.Tests;

/// <summary>What changed games and strangers try on a server that anybody can reach.</summary>
public sealed class AttackTests
{
    private const string Arena = "arena";
    /// <summary>
    /// How many of the shortest victories fit into the time that the server grants in advance. The
    /// division is between whole numbers and drops the rest: 100 over 30 would give 3.
    /// </summary>
    private const int Patience = Battles.Patience / MissionRecordData.ShortestVictory;

    /// <summary>
    /// With the clock standing still, only the time granted in advance can pay for victories. The
    /// three tries beyond it must fail, and waiting for one ShortestVictory buys exactly one more.
    /// </summary>
    [Fact]
    public async Task Victories_take_their_time()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);

        var won = 0;
        for (var i = 0; i < Patience + 3; i++)
            won += await Win(player) ? 1 : 0;
        Assert.Equal(Patience, won);

        // A defeat that ended before it began gives no time back.
        await Fight(player, new MissionRecordData { Events = [new() { Time = int.MinValue, EventType = MissionRecordEventTypes.PlayerDeath, Side = CombatSide.Player }] });
        // Had the time int.MinValue been taken at its word, the defeat could have added an
        // enormous credit, and this victory would count.
        Assert.False(await Win(player));
        server.Clock.Advance(TimeSpan.FromMilliseconds(MissionRecordData.ShortestVictory));
        Assert.True(await Win(player));
        Assert.False(await Win(player));
    }

    [Fact]
    public async Task Testers_may_hurry()
    {
        await using var server = await TestServer.StartAsync(cheats: true);
        var player = await TestPlayer.BeginAsync(server);
        // The same number of tries as in Victories_take_their_time, this time with cheats on, and
        // none may be turned down.
        for (var i = 0; i < Patience + 3; i++) Assert.True(await Win(player));
    }

    /// <summary>The line was gone from the battle's beginning to its end, or the clock was set meanwhile: honest players win all the same.</summary>
    [Fact]
    public async Task Honest_victories_count_however_they_arrive()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        for (var battle = 0; battle < 5; battle++)
        {
            // The beginning arrives late, the end at once; then the player goes on without a break.
            server.Clock.Advance(TimeSpan.FromSeconds(20));
            // Begun 20 seconds late, the battle seems to have lasted only 40 of the 60 seconds
            // that each round takes.
            var id = await Begin(player);
            server.Clock.Advance(TimeSpan.FromSeconds(40));
            Assert.True(await End(player, id, Records.Won()));
        }

        // The clock falls back three days in the middle of this battle, so its end lies before its
        // beginning. The id must stay good across the restart, and the victory must count.
        var late = await Begin(player);
        await server.RestartAsync(server.Clock.GetUtcNow().AddDays(-3));
        Assert.True(await End(player, late, Records.Won()));
    }

    /// <summary>
    /// Good and bad requests share a batch. The bad ones must change nothing, neither in the
    /// profile nor in the ledger, and must not stop the good ones around them.
    /// </summary>
    [Fact]
    public async Task Refused_requests_leave_no_trace_among_others()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        var coins = player.Profile.Property!.Soft;
        // BuyCoinsRequest picks a pack by its amount, so this one gives the purchase that must
        // succeed among the bad requests.
        var free = (await server.WorldAsync()).StoreItems["CoinShop"][0].Amount;

        var reply = await player.SendAsync(
            new UpdateTeamRequest(null, 1), new BuyCoinsRequest(-1), new BuyCoinsRequest(free), new UpdateTeamRequest([[new("Peasant1", 0)], [new("Queen1", 0)]], 0),
            new UpdateTutorialRequest(new Dictionary<string, bool> { ["Welcome"] = true, [""] = true }), new UpdateTutorialRequest(new Dictionary<string, bool> { ["Shop"] = true }));

        // One answer per request, in the order sent: choosing a team, buying the first pack and
        // the Shop part of the tutorial pass, while the negative amount, the new teams and the
        // tutorial with an empty name are refused.
        Assert.Equal(["OK", "Refused", "OK", "Refused", "Refused", "OK"], reply.Reactions.Select(reaction => reaction.Detail.GetProperty("status").GetString()));
        // Welcome stood beside the empty name in one request and must be absent: a request counts
        // as a whole or not at all.
        Assert.Equal(["Shop"], player.Profile.TutorialParts!.TutorialParts.Keys.Intersect(["Shop", "Welcome", ""]));
        // The index 1 comes from the first request. Team 0 still has its 6 cards, not the single
        // one of the refused change.
        Assert.Equal((1, 6), (player.Profile.Units!.TeamIndex, player.Profile.Units.Teams[0].Count));
        Assert.True(player.Profile.Property.Soft > coins);
        using var store = server.OpenStore();
        // The player's coins must be the sum of his entries in the ledger, so a refused purchase
        // has left nothing there either.
        Assert.Equal(player.Profile.Property.Soft, store.ExecuteScalar<int>("SELECT SUM(amount) FROM ledger WHERE player = @Key AND item = 'soft'", new { player.Key }));
    }

    /// <summary>
    /// A card request must outlive the flood that pushes older words out of the chat. The talker
    /// gets 5 messages through per moment, and his first ones have to be gone at the end, which
    /// shows that the chat really overflowed.
    /// </summary>
    [Fact]
    public async Task Whoever_floods_a_chat_takes_no_cards_from_others()
    {
        await using var server = await TestServer.StartAsync();
        var (asker, talker) = (await TestPlayer.BeginAsync(server), await TestPlayer.BeginAsync(server));
        await talker.AskAsync(new JoinClanRequest(await asker.JoinClanAsync(), null));
        await asker.AskAsync(new RequestCardsRequest("Peasant1"));
        // The last message before the flood; its index marks where the talker's words begin.
        var before = (await asker.AskAsync(new GetClanChatRequest())).Messages[^1].Index;

        // 42 rounds of 20 seconds are 14 minutes. Two full batches per round offer more than the
        // five messages that get through.
        for (var i = 0; i < 42; i++)
        {
            for (var batch = 0; batch < 2; batch++)
                await talker.SendAsync([.. Enumerable.Repeat(new SendClanChatMessageRequest($"Buy\r\n\n\n{i}!"), RequestBatch.MaxActions)]);
            server.Clock.Advance(TimeSpan.FromSeconds(20));
        }

        var chat = (await asker.AskAsync(new GetClanChatRequest())).Messages;
        // The clock stands still within a round, so its messages share one Created time and form a
        // group.
        Assert.All(chat.Where(message => message.SenderKey == talker.Key).GroupBy(message => message.Created), static moment => Assert.Equal(5, moment.Count()));
        // The payload is looked at as JSON, where a line break is written as a backslash and an n.
        Assert.DoesNotContain(chat, message => message.Payload.ToString().Contains("\\n", StringComparison.Ordinal));
        // With indexes that count up by one, the first round starts at before + 1; what lies below
        // before + 5 must have dropped out. The card request is older still and yet has to be
        // found by the next check.
        Assert.DoesNotContain(chat, message => message.SenderKey == talker.Key && message.Index < before + 5);
        Assert.Contains(chat, message => message.Type == ClanChatMessage.CardRequest && message.SenderKey == asker.Key);
    }

    /// <summary>
    /// Coming and going leaves its mark in the clan's chat. However often the runner does it, the
    /// member's words must stay, and a single message may name the runner.
    /// </summary>
    [Fact]
    public async Task Whoever_runs_in_and_out_of_a_clan_drives_no_words_out_of_its_chat()
    {
        await using var server = await TestServer.StartAsync();
        var (member, runner) = (await TestPlayer.BeginAsync(server), await TestPlayer.BeginAsync(server));
        var clan = await member.JoinClanAsync();
        await member.AskAsync(new SendClanChatMessageRequest("Who has seen my hat?"));

        // Even turns join and odd ones leave, so each batch goes in and out again and again.
        for (var batch = 0; batch < 30; batch++)
            await runner.SendAsync([.. Enumerable.Range(0, RequestBatch.MaxActions).Select(turn => turn % 2 == 0 ? (ActionRequest)new JoinClanRequest(clan, null) : new LeaveClanRequest())]);
        server.Clock.Advance(TimeSpan.FromMinutes(2));

        var chat = (await member.AskAsync(new GetClanChatRequest())).Messages;
        Assert.Contains(chat, message => message.SenderKey == member.Key);
        Assert.Single(chat, message => message.Payload.ToString().Contains(runner.Key, StringComparison.Ordinal));
        // The upper bound catches coming and going that still piles up, the lower one a chat that
        // has lost more than it should.
        Assert.InRange(chat.Count, 3, 15);
    }

    [Fact]
    public async Task Whoever_hands_a_clan_to_and_fro_fills_no_letter_box()
    {
        await using var server = await TestServer.StartAsync(cheats: true);
        var (one, other) = (await TestPlayer.BeginAsync(server), await TestPlayer.BeginAsync(server));
        await one.AskAsync(new ApplyCheatRequest(false, null, null, 0));
        await one.AskAsync(new CreateClanRequest("Ping Pong", "clan_icon_1", "", null));
        await other.AskAsync(new JoinClanRequest(one.Match.ClanKey!, null));
        // Each new leader hands the clan straight back, so the role changes ten times, five of
        // them to the player whose letters are counted.
        for (var i = 0; i < 5; i++)
        {
            await one.AskAsync(new AssignClanRoleRequest(other.Key, "Leader"));
            await other.AskAsync(new AssignClanRoleRequest(one.Key, "Leader"));
        }

        // Starts the game anew, so that the letters counted are those a returning player would
        // find.
        await other.BootAsync();
        Assert.Single(other.Profile.Inbox!.Messages.Values.OfType<ClanMessage>());
    }

    /// <summary>
    /// The record tells when the battle ended. A time-out at 89 seconds and a flight at the very
    /// start bring nothing; at 90.033 and at 10 seconds the same damage of 20 brings 20 points.
    /// </summary>
    [Theory]
    [InlineData(MissionRecordEventTypes.TimeOut, 89_000, 0)]
    [InlineData(MissionRecordEventTypes.TimeOut, 90_033, 20)]
    [InlineData(MissionRecordEventTypes.PlayerQuits, 0, 0)]
    [InlineData(MissionRecordEventTypes.PlayerQuits, 10_000, 20)]
    public async Task An_event_counts_no_battle_that_was_over_before_its_time(MissionRecordEventTypes end, int time, int points)
    {
        await using var server = await TestServer.StartAsync();
        // Moves on to a day on which one of the two events below is running; First throws if
        // neither is.
        server.Clock.Advance(TimeSpan.FromDays(5));
        var player = await TestPlayer.BeginAsync(server);
        var id = player.Profile.LiveOpsEvents!.ActiveEvents!.First(static running => running.Id is "event_pinata" or "event_pillows").Id!;
        await player.AskAsync(new EnterLiveOpsEventRequest(id));
        await player.AskAsync(new StartEventMissionRequest(id, 0));
        // Longer than the latest end in the cases, 90.033 seconds, so the server's own clock gives
        // no ground for refusing and the record's time decides.
        server.Clock.Advance(TimeSpan.FromMinutes(2));

        await player.AskAsync(new FinishEventMissionRequest(id, new MissionRecordData
        {
            Events =
            [
                new() { EventType = MissionRecordEventTypes.PlayerSpawn, Side = CombatSide.Enemy, Entity = 2, Value = "100" },
                new() { EventType = MissionRecordEventTypes.HealthDamage, Side = CombatSide.Enemy, Entity = 2, Value = "20" },
                new() { EventType = end, Time = time },
            ],
        }));

        Assert.Equal(points, player.Profile.LiveOpsEvents.ActiveEvents!.Find(running => running.Id == id)!.Points);
    }

    /// <summary>
    /// Guesses at a password, invitations and codes are mixed in one stream. Number 60 is a
    /// multiple of 3 and so goes to JoinClanRequest as the right password, but it comes after so
    /// many wrong ones that it must not open the clan.
    /// </summary>
    [Fact]
    public async Task No_program_finds_out_a_clans_password_or_a_word()
    {
        await using var server = await TestServer.StartAsync(cheats: true);
        var (leader, thief, friend) = (await TestPlayer.BeginAsync(server), await TestPlayer.BeginAsync(server), await TestPlayer.BeginAsync(server));
        await leader.AskAsync(new ApplyCheatRequest(false, null, null, 0));
        await leader.AskAsync(new CreateClanRequest("Closed", "clan_icon_1", "", "60"));
        var clan = leader.Match.ClanKey!;

        // word is the first guess of a batch, and the loop goes on until 0 to 79 have been sent.
        for (var word = 0; word < 80; word += RequestBatch.MaxActions)
            await thief.SendAsync([.. Enumerable.Range(word, RequestBatch.MaxActions).Select(guess => (ActionRequest)((guess % 3) switch
            {
                0 => new JoinClanRequest(clan, $"{guess}"),
                1 => new AcceptInviteRequest($"soup-hat-{guess}"),
                _ => new ConsumePromoCodeRequest($"soup-hat-{guess}"),
            }))]);
        Assert.Null(thief.Match.ClanKey);
        await thief.RefusedAsync(new ConsumePromoCodeRequest("LAMPLIGHT"));

        // Later the right password must work for somebody else, so the thief's guesses have not
        // shut the clan for good.
        server.Clock.Advance(TimeSpan.FromMinutes(10));
        await friend.AskAsync(new JoinClanRequest(clan, "60"));
        Assert.Equal(clan, friend.Match.ClanKey);
    }

    [Fact]
    public async Task Nobody_fills_the_disk_with_new_players()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        HttpStatusCode status;
        var begun = 0;
        // Each turn lets a new TestPlayer send his first batch. The loop ends at the first
        // refusal, or at 2000 if none comes.
        do
        {
            using var answer = await server.PostAsync(new TestPlayer(server).Batch(new RefreshRequest(), new UserInfoRequest("", "", "", "", false)).ToJson());
            status = answer.StatusCode;
        }
        while (status == HttpStatusCode.OK && ++begun < 2000);

        // begun goes up only after an OK, so the refused one is not in it. Together with the
        // player from the beginning, 1000 were let in.
        Assert.Equal((HttpStatusCode.TooManyRequests, 999), (status, begun));
        // A known player still gets in while new ones are refused.
        await player.BootAsync();
        // His neighbours need not wait until tomorrow.
        server.Clock.Advance(TimeSpan.FromMinutes(2));
        await TestPlayer.BeginAsync(server);
    }

    [Fact]
    public async Task Strangers_get_little_for_a_small_question_and_are_not_listened_to_for_long()
    {
        await using var server = await TestServer.StartAsync();
        using var http = new HttpClient();
        // Each unit takes 11 bytes with its comma. 5,000 make a question of about 55 kB, whose
        // answer may have at most 50,000 bytes; 50,000 make about 550 kB, which must be refused in
        // no more than 100 bytes.
        foreach (var (units, status, most) in new[] { (5_000, HttpStatusCode.OK, 50_000), (50_000, HttpStatusCode.RequestEntityTooLarge, 100) })
        {
            var query = $$"""{ "productId": "x", "adUnits": [{{string.Join(',', Enumerable.Repeat("\"rewarded\"", units))}}] }""";
            var answer = await http.PostAsync(new Uri(server.Address, "/api/runtime/queue"), new StringContent(query), TestContext.Current.CancellationToken);
            Assert.Equal(status, answer.StatusCode);
            Assert.InRange((await answer.Content.ReadAsByteArrayAsync(TestContext.Current.CancellationToken)).Length, 1, most);
        }
    }

    /// <summary>More than the server has room for, from the player's own address.</summary>
    [Fact]
    public async Task Long_batches_that_never_end_keep_nobody_waiting()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        var lines = new List<TcpClient>();
        // Each line announces 4,000,000 bytes, sends some 100,000 and then falls silent, so the
        // server is left waiting for the rest.
        for (var i = 0; i < 20; i++)
        {
            var line = new TcpClient();
            await line.ConnectAsync(server.Address.Host, server.Address.Port, TestContext.Current.CancellationToken);
            await line.GetStream().WriteAsync(Encoding.ASCII.GetBytes(
                $"POST /api HTTP/1.1\r\nHost: x\r\nContent-Type: application/x-www-form-urlencoded\r\nContent-Length: 4000000\r\n\r\ndata={new string('x', 100_000)}"), TestContext.Current.CancellationToken);
            lines.Add(line);
        }

        // A long batch of an honest player must still find room while the 20 lines are open, so
        // they are closed only after it.
        await player.AskAsync(new RegisterForNotificationsRequest("android", new string('x', 70_000)));
        lines.ForEach(static line => line.Dispose());
        await player.AskAsync(new RefreshRequest());
        // Lines that break off in the middle of a batch are no reason for a complaint in the log.
        Assert.Equal("", string.Join("\n", server.Log.Lines));
    }

    /// <summary>Nobody needs a key for either question. What was set aside for them shows when the server has tidied up.</summary>
    [Fact]
    public Task Lines_on_which_nobody_goes_on_take_little_room() => ServerProcess.Run(null, async (server, address, _) =>
    {
        using var http = new HttpClient();
        // Asked without a version, the server refuses and gives the version as the last word of
        // its answer, before the full stop. The first question below needs it to ask for the
        // world.
        using var refusal = await http.GetAsync(new Uri(address, "/world"), TestContext.Current.CancellationToken);
        var version = (await refusal.Content.ReadAsStringAsync(TestContext.Current.CancellationToken)).Split(' ')[^1].TrimEnd('.');
        var lines = new List<Socket>();
        // A download that nobody reads and two announcements whose body does not come, 1000 lines
        // of each.
        foreach (var question in (string[])[$"GET /world?version={version} HTTP/1.1", Announce(4_000_000), Announce(70_000)])
        {
            for (var i = 0; i < 1000; i++)
            {
                // With so small a buffer for receiving, an answer that nobody reads soon stalls,
                // and the rest of it stays on the server's side.
                var line = new Socket(SocketType.Stream, ProtocolType.Tcp) { ReceiveBufferSize = 2048 };
                await line.ConnectAsync(address.Host, address.Port, TestContext.Current.CancellationToken);
                await line.SendAsync(Encoding.ASCII.GetBytes($"{question}\r\nHost: x\r\n\r\n"), TestContext.Current.CancellationToken);
                lines.Add(line);
            }
        }
        // On a busy machine it takes longer.
        var patience = 3;
        // At most three rounds of 7 seconds, fewer once the memory is down to 300 MiB; the shift
        // by 20 turns bytes into MiB. If it is still higher after the third, the check below
        // fails.
        do
        {
            await Task.Delay(TimeSpan.FromSeconds(7), TestContext.Current.CancellationToken);
            // Process keeps the figures it has read until Refresh is called.
            server.Refresh();
        }
        while (server.WorkingSet64 >> 20 > 300 && --patience > 0);
        // Closing the lines here does not flatter the result: the figures below are still those of
        // the last Refresh, taken while the lines were open.
        lines.ForEach(static line => line.Dispose());
        Assert.InRange(server.WorkingSet64 >> 20, 1, 300);
        // Not all that is set aside is used, but a small machine has no more.
        Assert.InRange(server.PrivateMemorySize64 >> 20, 1, 1000);

        static string Announce(int length) => $"POST /api HTTP/1.1\r\nContent-Type: application/x-www-form-urlencoded\r\nContent-Length: {length}";
    });

    /// <summary>
    /// One address sends 30 dear batches at once, another sends one a little later and must be
    /// answered while many of the crowd still wait. Dear means either one request with a long
    /// record or as many requests as a batch may hold.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task Many_dear_batches_from_one_place_hold_up_no_single_one_from_elsewhere(bool isLong)
    {
        await using var server = await TestServer.StartAsync();
        // UserInfoRequest comes first in the batch and takes a place, hence one wish less than
        // MaxActions.
        ActionRequest[] wishes = isLong
            ? [new FinishPvpMissionRequest(Arena, new MissionRecordData { Events = [.. Enumerable.Repeat(new MissionRecordEvent(), 10_000)] }, 1)]
            : [.. Enumerable.Repeat(new GetLeaderboardRequest(Arena, LeaderboardTypes.Cohort, 0, null, false), RequestBatch.MaxActions - 1)];
        var data = new TestPlayer(server).Batch([new UserInfoRequest("", "", "", "", false), .. wishes]).ToJson();
        // Put together and signed once for all senders, so the test spends little time of its own
        // between the requests.
        var form = Encoding.ASCII.GetBytes($"bundle_code=734&sig={Uri.EscapeDataString(HmacSHA1.CreateToken(data, server.Key))}&data={data}");
        using var http = new HttpClient();

        // ToArray starts all 30 at once; without it Select would send nothing until somebody asks
        // for the tasks.
        var crowd = Enumerable.Range(0, 30).Select(_ => Send("192.0.2.1")).ToArray();
        // The first answer shows that the server is at work on the crowd; only then does the other
        // address join in.
        await Task.WhenAny(crowd);
        await Send("192.0.2.2");
        // Counted as soon as the other address has its answer. At least one is done because of
        // WhenAny; more than 20 would mean that the newcomer had to wait behind most of the crowd.
        var answered = crowd.Count(static line => line.IsCompleted);
        await Task.WhenAll(crowd);
        Assert.InRange(answered, 1, 20);

        async Task Send(string from)
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, new Uri(server.Address, "/api")) { Content = new ByteArrayContent(form) };
            // The requests all come from this machine, so the header is what tells the places
            // apart.
            request.Headers.Add("X-Forwarded-For", from);
            request.Content.Headers.ContentType = new("application/x-www-form-urlencoded");
            using var answer = await http.SendAsync(request, TestContext.Current.CancellationToken);
            Assert.Equal(HttpStatusCode.OK, answer.StatusCode);
        }
    }

    /// <summary>
    /// The work of each place hangs on one task that the test ends itself. So 1000 places can be at
    /// work at the same moment, while a second turn at place 0 has to wait.
    /// </summary>
    [Fact]
    public async Task However_many_places_there_are_none_waits_for_another()
    {
        var (turns, end, begun) = (new Turns(), new TaskCompletionSource<int>(), 0);
        var places = Enumerable.Range(0, 1000).Select(place => Take(place)).ToList();
        places.Add(Take(0));
        // Take must begin the work of a free place before it returns, or this number would not be
        // certain here. The 1001st call, the second at place 0, has not begun.
        Assert.Equal(1000, begun);

        // Whoever goes while he waits keeps nobody's turn.
        await Assert.ThrowsAnyAsync<OperationCanceledException>(() => Take(0, goes: true));
        end.SetResult(0);
        await Task.WhenAll(places);
        await Take(0);
        // 1000 first turns, the one that waited at place 0 and the last one. The cancelled call
        // has not begun its work.
        Assert.Equal(1002, begun);

        Task<int> Take(int place, bool goes = false) => turns.Take($"{place}", () =>
        {
            // Interlocked, as work that had to wait may begin on another thread.
            Interlocked.Increment(ref begun);
            return end.Task;
        }, new CancellationToken(goes));
    }

    [Fact]
    public void Whoever_needs_room_takes_it_from_the_slowest_where_most_is_taken()
    {
        // The room holds 10 bytes. One line from here takes 1 and three from there take 9, which
        // fills it; the fourth 3 would make 13, so the oldest line from there is ended.
        var room = new Anteroom(10);
        var here = Enter("here", 1);
        var crowd = Enumerable.Range(0, 4).Select(_ => Enter("there", 3)).ToArray();
        Assert.Equal([true, false, false, false], crowd.Select(static line => line.Ending.IsCancellationRequested));

        Enter("there", 1);
        // One more byte would make 11, so the next oldest line from there goes and 8 remain. The
        // line from here keeps its place, though it came before them.
        Assert.Equal([true, true, false, false], crowd.Select(static line => line.Ending.IsCancellationRequested));
        // Leaving gives back 3, which leaves 5, and the 5 from elsewhere bring the room to exactly
        // 10. That still fits, so nobody else is ended.
        crowd[2].Place.Dispose();
        Enter("elsewhere", 5);
        Assert.False(crowd[3].Ending.IsCancellationRequested || here.Ending.IsCancellationRequested);

        (IDisposable Place, CancellationTokenSource Ending) Enter(string from, int bytes)
        {
            // The room cancels ending to send a line away; disposing Place is how a line leaves by
            // itself.
            var ending = new CancellationTokenSource();
            return (room.Enter(from, bytes, ending), ending);
        }
    }

    [Fact]
    public void What_strangers_send_does_not_colour_the_terminal()
    {
        using var terminal = new StringWriter();
        // The text holds an escape character and a line break. Each control character must become
        // one space, which explains the double ones in the expected text, so that Critical cannot
        // pass for a line of its own.
        new PlainConsole().Write(new LogEntry<string>(LogLevel.Warning, "", default, "Refused \u001b[31mred\r\nCritical: all is lost", null, static (text, _) => text), null, terminal);
        Assert.Contains("Warning: Refused  [31mred  Critical", terminal.ToString());
    }

    [Fact]
    public void What_strangers_send_does_not_fill_the_disk_with_complaints()
    {
        using var terminal = new StringWriter();
        var console = new PlainConsole();
        // Both levels get the same flood. Warnings must be thinned out to between 20 and 100
        // lines, while all 1000 errors have to be written.
        foreach (var level in (ReadOnlySpan<LogLevel>)[LogLevel.Warning, LogLevel.Error])
        {
            for (var i = 0; i < 1000; i++)
                console.Write(new LogEntry<string>(level, "", default, "Refused", null, static (text, _) => text), null, terminal);
        }

        var lines = terminal.ToString().Split('\n');
        Assert.InRange(lines.Count(static line => line.Contains("Warning:", StringComparison.Ordinal)), 20, 100);
        Assert.Equal(1000, lines.Count(static line => line.Contains("Error:", StringComparison.Ordinal)));
    }

    private static async Task<bool> Win(TestPlayer player) => await Fight(player, BattleCheats.RecordVictory(10_000));

    /// <summary>
    /// C# evaluates arguments from the left, so Begin has finished and given its id before End is
    /// called.
    /// </summary>
    private static async Task<bool> Fight(TestPlayer player, MissionRecordData record) => await End(player, await Begin(player), record);

    /// <summary>
    /// The opponent is looked for first, then the battle against him is started; End needs the id
    /// returned here.
    /// </summary>
    private static async Task<long> Begin(TestPlayer player)
    {
        await player.AskAsync(new GetPvpCandidateRequest(Arena, false, null, false, false));
        return (await player.AskAsync(new StartPvpMissionRequest(Arena, 0))).PvpMissionId;
    }

    /// <returns>Whether it was a victory.</returns>
    private static async Task<bool> End(TestPlayer player, long battle, MissionRecordData record)
    {
        // Taken before the request is sent, since the answer brings the profile up to date.
        var won = player.Profile.Progress!.PvpMissionsWon;
        // In company: the clock stands still.
        await player.SendAsync(new FinishPvpMissionRequest(Arena, record, battle), new RefreshRequest());
        // A refused request does not throw in SendAsync. It leaves the count where it was and so
        // comes out as false, just like a defeat.
        return player.Profile.Progress.PvpMissionsWon > won;
    }
}
