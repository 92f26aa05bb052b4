/*
 * These tests send a server what it must turn down, and check the answer as well as what stays
 * unchanged. Refusals come at two levels: a raw transfer is posted with a chosen signature and
 * answered by an HTTP status, while a well-formed batch goes through a test player and gets a
 * reaction for each action. Every test starts its own server and then begins a player on it, so no
 * state passes between tests. Some demands are no refusals at this level but ordinary results with
 * a field that says no, and those are read from the typed response.
 */
using System.Net;
using System.Net.Http.Headers;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

/// <summary>What no honest client sends gets a clear answer and changes nothing.</summary>
public sealed class BadInputTests
{
    [Fact]
    public async Task Broken_transfers_are_refused_each_in_its_own_words()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        // One valid purchase serves several cases below: two with a bad signature, one with a good
        // signature but an old bundle_code. None may be carried out, which the balance at the end
        // shows.
        var batch = player.Batch(new BuyCoinsRequest(60)).ToJson();

        // Rows with a null signature expect 400 or 413 instead of 403, so there the content
        // decides and not the signature. The 40,000 empty events make only 119,999 characters with
        // their commas, far below the 10,000,000 spaces of the last row, yet both must be called
        // too large. That last row has an empty signature and still expects 413, so size is judged
        // before the signature.
        foreach (var (data, signature, status) in new (string, string?, HttpStatusCode)[]
        {
            (batch, "bm90IHRoZSBzaWduYXR1cmU=", HttpStatusCode.Forbidden),
            (batch, "", HttpStatusCode.Forbidden),
            ("{\"key\":", null, HttpStatusCode.BadRequest),
            ("null", null, HttpStatusCode.BadRequest),
            ("{\"key\":\"a&sig=b&data=+%26\"}", null, HttpStatusCode.BadRequest),
            ("[]", null, HttpStatusCode.BadRequest),
            ("""{"key":"new","sessionKey":"","requestId":0,"version":null,"actions":[]}""", null, HttpStatusCode.BadRequest),
            ("""{"key":"new","sessionKey":"","requestId":0,"version":null,"actions":[null]}""", null, HttpStatusCode.BadRequest),
            ($$$"""{"key":"new","sessionKey":"","requestId":0,"version":null,"actions":[{"id":1,"type":"finish_mission","record":{"events":[{{{string.Join(',', Enumerable.Repeat("{}", 40_000))}}}]}}]}""", null, HttpStatusCode.RequestEntityTooLarge),
            (new string(' ', 10_000_000), "", HttpStatusCode.RequestEntityTooLarge),
        })
        {
            var answer = await server.PostAsync(data, signature);
            var text = await answer.Content.ReadAsStringAsync(TestContext.Current.CancellationToken);
            // A plain equality check would show only two status codes; this message adds the
            // server's text, which tells the failing row apart from the others.
            Assert.True(status == answer.StatusCode, $"{answer.StatusCode} {text}");
            // Lines of a .NET stack trace contain " at ", so an exception that leaks into the
            // answer fails here.
            Assert.DoesNotContain(" at ", text);
            // Both ends are inclusive: an empty body fails just as a long dump does.
            Assert.InRange(text.Length, 10, 100);
        }

        // Forms of another kind may end too early, which the server's log need not know.
        using var http = new HttpClient();
        // The body never contains the announced boundary "--x", so a reader of the form meets the
        // end before it finds a first part.
        using var odd = new StringContent("[]", MediaTypeHeaderValue.Parse("multipart/form-data; boundary=x"));
        using var answerToOdd = await http.PostAsync(new Uri(server.Address, "/api"), odd, TestContext.Current.CancellationToken);
        Assert.Equal(HttpStatusCode.BadRequest, answerToOdd.StatusCode);

        // A game from before is told that it is one.
        using var old = new FormUrlEncodedContent([new("data", batch), new("sig", HmacSHA1.CreateToken(batch, server.Key)), new("bundle_code", "1")]);
        // The signature is computed over this very batch with the server's key, so it holds, and
        // only the bundle_code is left as a reason to refuse.
        using var refusal = await http.PostAsync(new Uri(server.Address, "/api"), old, TestContext.Current.CancellationToken);
        Assert.Equal(ServerStatus.OldClient, (int)refusal.StatusCode);

        // The transfers above were posted past the player object, so its profile still has the
        // balance from before them. The refresh gives the server the occasion to report another
        // one, and only then does the comparison mean anything.
        var coins = player.Profile.Property!.Soft;
        await player.AskAsync(new RefreshRequest());
        Assert.Equal(coins, player.Profile.Property.Soft);
    }

    /// <summary>
    /// The entries go to one player in this order, so one that was wrongly accepted could change
    /// the ground for those after it. Many differ from a possible request in a single value: a
    /// negative or huge amount, one unit in slots 0 and 1 at once, or 600 experiment names from "0"
    /// to "599". The null! only quiets the compiler, so that a real null is sent. The first entry
    /// is used again in a mixed batch and must stay one that is refused.
    /// </summary>
    private static readonly ActionRequest[] ImpossibleRequests =
    [
        new LevelUpUnitRequest("Queen1"),
        new LevelUpUnitRequest("Peasant1"),
        new StartMissionRequest("nowhere", 0, true),
        new StartMissionRequest(Globals.FirstMissionId, 7, true),
        new StartMissionRequest(Globals.FirstMissionId, 1, true),
        new FinishMissionRequest(Globals.FirstMissionId, Records.Won(), true),
        new FinishPvpMissionRequest("arena", Records.Won(), 5),
        new GetPvpCandidateRequest("no arena", false, null, false, false),
        new StartPvpMissionRequest("arena", 0),
        new UpdateTeamRequest([[new UnitSlot("Queen1", 0)]], 0),
        new UpdateTeamRequest([[new UnitSlot("Peasant1", 0), new UnitSlot("Peasant1", 1)]], 0),
        new UpdateTeamRequest([[new UnitSlot("Peasant1", -1)]], 0),
        new UpdateTeamRequest(null, 3),
        new BuyCoinsRequest(-60),
        new BuyCoinsRequest(16000),
        new BuyItemsRequest([new("coins_1", 500, -3)], "CoinShop"),
        new BuyItemsRequest([new("coins_1", 500, int.MaxValue)], "CoinShop"),
        new BuyShopChestRequest("FreeChestBronze", "ChestShop", 100),
        new BuyCardsOfferRequest(-1, "Peasant1"),
        new BuyOfferRequest("welcome"),
        new BuyOstrelGearRequest("royal_tshirt"),
        new ClaimFreeGems("Android", "vip"),
        new OpenChestRequest(0, true),
        new SpeedUpUnlockingChestRequest(0),
        new ClaimQuestRewardRequest("Main_First"),
        new SkipQuestTaskRequest("Main_First", -1),
        new StartEventMissionRequest("event_bakery", 0),
        new ClaimLiveOpsRewardRequest("event_bakery"),
        new JoinClanRequest("nowhere", null),
        new KickFromClanRequest("town-1", "ABUSIVE"),
        new EditClanRequest("clan_icon_1", "Mine now", null),
        new DonateCardsRequest(1),
        new RequestCardsRequest("Peasant1"),
        new UpdateUserAvatarRequest("Wick", "OrcBoss3", new Dictionary<string, string>()),
        new UpdateUserAvatarRequest("Wick", null, new Dictionary<string, string> { ["tshirt"] = "royal_tshirt" }),
        new UpdateUserAvatarRequest("Wick", null, new Dictionary<string, string> { ["skin"] = new('x', 1000) }),
        new UpdatePrivacyPolicy(new Dictionary<string, bool> { [""] = true }),
        new UpdateTutorialRequest(new Dictionary<string, bool> { ["<"] = true }),
        new GetExperimentsRequest([.. Enumerable.Range(0, 600).Select(static number => $"{number}")]),
        new GetExperimentsRequest([null!]),
        new ApplyCheatRequest(true, null, null, 5),
        new UnreadableRequest("drop_tables", ""),
    ];

    [Fact]
    public async Task Impossible_requests_are_refused_alone()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);

        // Each request travels in a batch of its own, and the refusal's text must be 10 to 120
        // characters long, so neither silence nor a dump passes.
        foreach (var request in ImpossibleRequests)
            Assert.InRange((await player.RefusedAsync(request)).Length, 10, 120);

        // Another action of the same batch is none the worse for it.
        var reply = await player.SendAsync(ImpossibleRequests[0], new UpdateTutorialRequest(new Dictionary<string, bool> { ["Welcome"] = true }));
        // Reactions stand in the order of the actions, so the refused one comes first and does not
        // stop the second.
        Assert.Equal(["Refused", "OK"], reply.Reactions.Select(reaction => reaction.Detail.GetProperty("status").GetString()));
        // A status of OK would not show that the change was kept, so the profile is looked at too.
        Assert.True(player.Profile.TutorialParts!.TutorialParts["Welcome"]);
    }

    [Fact]
    public async Task Who_saw_something_that_is_not_so_any_more_is_told_why()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);
        Assert.Equal("STR_TOO_LATE", await Excuse(new OpenChestRequest(0, true)));
        // Taking the shop's gear with the highest HC from the world itself keeps the test
        // independent of any one item's name. At least one piece must be in the shop, or MaxBy has
        // nothing to return.
        Assert.Equal("STR_REFUSED_NOT_ENOUGH", await Excuse(new BuyOstrelGearRequest((await server.WorldAsync()).OstrelGear.Where(gear => gear.InShop).MaxBy(gear => gear.HC)!.ID)));
        Assert.Null(await Excuse(new OpenChestRequest(77, true)));

        // The last things are drawn in the event's last moments.
        const string attic = "event_attic";
        // The event has to be running before the player can enter it, and its end can be read from
        // the profile only while it is listed among the active ones.
        server.Clock.Advance(TimeSpan.FromDays(9));
        await player.AskAsync(new EnterLiveOpsEventRequest(attic));
        var end = DateTimeOffset.FromUnixTimeMilliseconds(player.Profile.LiveOpsEvents!.ActiveEvents!.Find(static running => running.Id == attic)!.EndTime);
        // The remaining time plus one second puts the clock just past the end: with two hours
        // left, it moves two hours and one second.
        server.Clock.Advance(end - server.Clock.GetUtcNow() + TimeSpan.FromSeconds(1));
        Assert.Equal("STR_TOO_LATE", await Excuse(new ClaimLiveOpsRewardRequest(attic)));

        // The batch holds one action, so its reaction is at index 0. Null means that the reaction
        // has no excuse; its status is not looked at.
        async Task<string?> Excuse(ActionRequest request) =>
            (await player.SendAsync(request)).Reactions[0].Detail.TryGetProperty("excuse", out var excuse) ? excuse.GetString() : null;
    }

    [Fact]
    public async Task Refusals_that_players_cause_come_in_the_results_own_words()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);

        // The line break matters because $ in a .NET pattern also matches before a final one, so a
        // check built on it would take "Wick\n" for the valid "Wick".
        foreach (var name in (string[])["No way!", "Wick\n"])
            Assert.True((await player.AskAsync(new UpdateUserAvatarRequest(name, null, new Dictionary<string, string>()))).NickRejected);
        Assert.Equal(ConsumePromoCodeResponse.Results.Invalid, (await player.AskAsync(new ConsumePromoCodeRequest("ABRACADABRA"))).Result);
        // The order counts: the code is used up here, in small letters and with spaces around it,
        // so the next line shows that both spellings are the same code.
        Assert.Equal(ConsumePromoCodeResponse.Results.Valid, (await player.AskAsync(new ConsumePromoCodeRequest(" lamplight "))).Result);
        Assert.Equal(ConsumePromoCodeResponse.Results.UsedUp, (await player.AskAsync(new ConsumePromoCodeRequest("LAMPLIGHT"))).Result);
        Assert.Equal("invalidClanName", (await player.AskAsync(new CreateClanRequest("1st", "clan_icon_1", "", null))).CreateResult);
        Assert.Equal("clanNameUsed", (await player.AskAsync(new CreateClanRequest("the night lamps", "clan_icon_1", "", null))).CreateResult);
        Assert.NotNull((await player.AskAsync(new RecoverAccountRequest(player.Profile.Info!.Id!, "guessed"))).Error);
    }

    [Fact]
    public async Task Nothing_secret_is_logged()
    {
        await using var server = await TestServer.StartAsync();
        var player = await TestPlayer.BeginAsync(server);

        // The password takes three ways to a refusal: under a wrong signature, in a readable
        // request, and in one whose content cannot be read.
        await server.PostAsync(player.Batch(new JoinClanRequest("nowhere", "s3cret-password")).ToJson(), "wrong");
        await player.RefusedAsync(new JoinClanRequest("nowhere", "s3cret-password"));
        await player.RefusedAsync(new UnreadableRequest("join_clan", "s3cret-password"));

        // Without this, an empty log would pass the search below without proving anything.
        Assert.NotEmpty(server.Log.Lines);
        // The first 32 characters of the session are enough, since a line with the whole session
        // contains them too.
        foreach (var secret in new[] { server.Key, player.Session[..32], "s3cret-password" })
            Assert.DoesNotContain(server.Log.Lines, line => line.Contains(secret));
    }
}
