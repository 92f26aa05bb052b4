/*
 * Checks what the server keeps about players outside their battles: profile photos, letters to the
 * makers, the log of rewards, the exchange of trophies at the season's end, and news from the
 * clan. InitializeAsync starts a server before a test and DisposeAsync ends it afterwards; xUnit
 * makes a new instance per test, so no test sees another's players. Requests go through
 * TestPlayer, while server.Change and OpenStore reach the stored data directly, where a test has
 * to set up or inspect what no request shows.
 */
using System.Net;
using System.Net.Http.Json;
using System.Text.Json;
using Dapper;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

/// <summary>What the server keeps for players beside their cards: a photo, a letter, why they received something.</summary>
public sealed class StudioTests : IAsyncLifetime
{
    private TestServer server = null!;

    public async ValueTask InitializeAsync() => server = await TestServer.StartAsync();

    public ValueTask DisposeAsync() => server.DisposeAsync();

    [Fact]
    public async Task Others_see_the_photo_until_it_is_taken_down_and_nobody_hangs_up_anything_else()
    {
        var (player, witness) = (await TestPlayer.BeginAsync(server), await TestPlayer.BeginAsync(server));
        // The photo is always looked up by the witness, so the test sees what others are shown and
        // not what the owner's own profile says.
        await player.AskAsync(Hang("OstrelFemale/proud/moon"));
        Assert.Equal("OstrelFemale/proud/moon", await SeenAsync());

        // New clothes do not take it down.
        await player.AskAsync(new UpdateUserAvatarRequest("Juniper", "OstrelMale", new Dictionary<string, string>()));
        Assert.Equal("OstrelFemale/proud/moon", await SeenAsync());
        // A web address, an unknown figure, a path that climbs up, a missing last part and an
        // overlong text are each refused. SendAsync is used because the refusal itself is read
        // from the answer, and the photo from before must still hang afterwards.
        foreach (var nonsense in new[] { "https://example.org/me.png", "Knight1/proud/moon", "OstrelMale/../moon", "OstrelMale/proud/", new string('a', 5000) })
            Assert.Equal("Refused", (await player.SendAsync(Hang(nonsense))).Reactions![0].Detail.GetProperty("status").GetString());
        Assert.Equal("OstrelFemale/proud/moon", await SeenAsync());
        await player.AskAsync(Hang(""));
        Assert.Null(await SeenAsync());

        async Task<string?> SeenAsync() => (await witness.AskAsync(new GetUserDetailsRequest(player.Key))).Info!.Customization.ProfilePhotoUrl;
        static UpdateUserAvatarRequest Hang(string photo) => new(null, null, new Dictionary<string, string>()) { ProfilePhotoUrl = photo };
    }

    [Fact]
    public async Task A_letter_waits_for_its_reader_and_the_box_takes_only_letters()
    {
        var player = await TestPlayer.BeginAsync(server);
        Assert.Equal(HttpStatusCode.OK, await PostAsync("bug", "The hen\nlooks\u001bat me."));
        // An unknown subject, a text of blanks and one of 1001 characters are bad requests. They
        // are not stored and do not use up the player's letters.
        foreach (var (about, text) in new[] { ("love", "Dear"), ("bug", "  "), ("bug", new string('a', 1001)) })
            Assert.Equal(HttpStatusCode.BadRequest, await PostAsync(about, text));
        // With the first letter these make ten, and the eleventh is turned away. The answers in
        // the loop are not looked at, as the count of 10 in the table proves that all were taken.
        for (var i = 0; i < 9; i++)
            await PostAsync("account", "More soup");
        Assert.Equal(HttpStatusCode.TooManyRequests, await PostAsync("account", "More soup"));

        using var store = server.OpenStore();
        Assert.Equal(10, store.ExecuteScalar<int>("SELECT COUNT(*) FROM friends_letters"));
        // The line break is kept, but the control character has become a space.
        Assert.Equal("The hen\nlooks at me.", store.ExecuteScalar<string>("SELECT text FROM friends_letters WHERE about = 'bug'"));

        async Task<HttpStatusCode> PostAsync(string about, string text)
        {
            using var answer = await server.SendAsync(player, "../letters", new { about, text, tag = "Desktop" });
            return answer.StatusCode;
        }
    }

    [Fact]
    public async Task The_book_tells_what_came_in_and_why_but_not_what_went()
    {
        var player = await TestPlayer.BeginAsync(server);
        // The minutes between the steps give the entries different times, so their order is
        // settled.
        server.Clock.Advance(TimeSpan.FromMinutes(1));
        await player.AskAsync(new DeleteInboxMessagesRequest([player.Profile.Inbox!.Messages.Keys.First()]));
        server.Clock.Advance(TimeSpan.FromMinutes(1));
        await player.AskAsync(new EnterLiveOpsEventRequest("event_bakery"));
        await player.AskAsync(new SkipLiveOpsStepRequest("event_bakery"));
        using var answer = await server.SendAsync(player, "../rewardlog", null);
        var entries = (await answer.Content.ReadFromJsonAsync<JsonElement>(TestContext.Current.CancellationToken)).GetProperty("entries").EnumerateArray().ToList();
        // The newest comes first, and Distinct keeps the order of first appearance: the event,
        // then the letter, then the beginning.
        Assert.Equal(["STR_LEDGER_EVENT", "STR_LEDGER_POST", "STR_LEDGER_BEGIN"], entries.Select(entry => entry.GetProperty("why").GetString()).Distinct());
        Assert.All(entries, entry => Assert.True(entry.GetProperty("amount").GetInt32() > 0));

        // A plain client sends no proof of who is asking and gets no log.
        using var http = new HttpClient();
        Assert.Equal(HttpStatusCode.Unauthorized, (await http.GetAsync(new Uri(server.Address, "/rewardlog"), TestContext.Current.CancellationToken)).StatusCode);
    }

    [Fact]
    public async Task What_does_not_fit_on_the_shelf_becomes_gems_when_the_season_ends()
    {
        const string arena = Globals.FIRST_ARENA;
        var player = await TestPlayer.BeginAsync(server);
        // The section is written into the store behind the player's back; he learns of it only
        // with the next boot.
        server.Change(player.Key, "match", new MatchProfile { Trophies = { [arena] = 2257 }, LeagueIndexes = { [arena] = 7 }, HighestLeagueIndexes = { [arena] = 7 } });
        server.Clock.Advance(TimeSpan.FromDays(29));
        await player.BootAsync();
        // Of 2257 trophies 250 are taken, which leaves 2007, and the message pays 25 gems for
        // them, one for ten.
        Assert.Equal(2007, player.Match.Trophies[arena]);
        var exchange = Assert.Single(player.Profile.Inbox!.Messages.Values.OfType<TrophyExchangeMessage>());
        Assert.Equal((250, 25), (exchange.Trophies, exchange.Reward!.Hard));
    }

    [Fact]
    public async Task Whoever_is_here_hears_his_clan_talk()
    {
        var (founder, member) = (await TestPlayer.BeginAsync(server), await TestPlayer.BeginAsync(server));
        foreach (var player in new[] { founder, member })
            server.Change(player.Key, "property", Rich(player));
        await founder.BootAsync();
        await founder.AskAsync(new CreateClanRequest("The Kettle Club", "ClanFlag1", "", null));
        await member.AskAsync(new JoinClanRequest(founder.Match.ClanKey!, null));
        // The member reads his bells before anything is said, so that he is already here when the
        // message is sent.
        await server.ReadAsync(member, "bells");
        await founder.AskAsync(new SendClanChatMessageRequest("The soup is ready!"));
        var notice = Assert.Single((await server.ReadAsync(member, "bells")).Notices!, notice => notice.Kind == "clan");
        Assert.Equal(founder.Match.ClanKey, notice.Values["key"]);
        // Whoever wrote the message gets no notice of it himself.
        Assert.DoesNotContain((await server.ReadAsync(founder, "bells")).Notices!, notice => notice.Kind == "clan");

        // He stays one of those who are here, as long as he may only sit and listen.
        server.Clock.Advance(TimeSpan.FromMinutes(6));
        // After six minutes the member does nothing but read his bells, and that alone has to keep
        // him online in the founder's view.
        await server.ReadAsync(member, "bells");
        Assert.True((await founder.AskAsync(new GetClanInfoRequest(founder.Match.ClanKey!))).Clan!.Members.Find(other => other.Key == member.Key)!.IsOnline);

        static PropertySection Rich(TestPlayer player)
        {
            // This changes the player's own copy and hands it back, to be stored by server.Change.
            player.Profile.Property!.Hard = 5000;
            return player.Profile.Property;
        }
    }
}
