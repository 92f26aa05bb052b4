/*
 * Runs the game client against a server started by the test and checks what holds between them:
 * boots, restarts, ended sessions and the form of the answers. A test starts a TestServer, builds
 * TestClient objects over a ServerController with an address, the server's key and its clock, and
 * pumps them with RunUntil until a callback or a counter shows that the awaited thing has
 * happened. Clients built on the same device folder share what is stored there, which is how a
 * second client comes back as the same player. Road stands between client and network where a test
 * has to cut the line.
 */
using Ostrel.Frame.Net;
using Ostrel.Game.Tests.Net;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Tests;

/// <summary>The game's own line against the server.</summary>
public sealed class LineTests : IDisposable
{
    /// <summary>
    /// One folder for each test, since xunit makes a new instance of the class for each test
    /// method.
    /// </summary>
    private readonly string device = Directory.CreateTempSubdirectory("ostrel-device-").FullName;

    /// <summary>
    /// Comes after the test method has disposed its clients and server, as their using declarations
    /// end with the method. Without recursive, Delete throws for a folder that is not empty.
    /// </summary>
    public void Dispose() => Directory.Delete(device, recursive: true);

    [Fact]
    public async Task A_new_player_boots_plays_on_and_comes_back_as_the_same()
    {
        await using var server = await TestServer.StartAsync();
        using var client = new TestClient(new ServerController(server.Address, server.Key), device, server.Clock);
        // Holds only before the first boot: a device that nobody has played on starts with the key
        // that stands for a new player.
        Assert.Equal(RequestBatch.NewUserKey, client.Saver.GetString("userKey"));

        client.Boot();

        var session = client.Session;
        var (key, user) = (session.UserKey, session.User!);
        Assert.Equal(session.WorldVersion, session.Data!.Version);
        // An empty slot and a card without a definition both count as no card here, so all six
        // must be cards that the client knows.
        Assert.Equal(6, user.GetTeam(0).Count(card => card?.Definition is not null));
        Assert.True(client.Experimentation.Passes("landing_screen"));

        RequestEnd? end = null;
        // The first callback looks at the answer, Finally tells how the request ended. Until then
        // end stays null, which makes it the signal for RunUntil as well.
        user.Actions.UpdateUserAvatar("Wick", new Dictionary<string, string>(), "OstrelMale", response => Assert.False(response.NickRejected))
            .Finally(ended => end = ended);
        client.RunUntil(() => end is not null);
        Assert.Equal((RequestEnd.Answered, "Wick"), (end!.Value, user.Name));

        // The restart lies between the two clients, so the key and the name have to outlast both
        // the first client's boot and the server's run.
        await server.RestartAsync();
        using var again = new TestClient(new ServerController(server.Address, server.Key), device, server.Clock);
        again.Boot();
        Assert.Equal((key, "Wick"), (again.Session.UserKey, again.Session.User!.Name));

        var resumed = false;
        // Subscribed before Boot, so that the end is noticed even if the sequence finishes at
        // once.
        again.Session.ResumeSequence.OnFinished += () => resumed = true;
        again.Session.ResumeSequence.Boot();
        again.RunUntil(() => resumed);
    }

    /// <summary>
    /// Two clients on one device folder are one player, and the second boot ends the session of the
    /// first. The next request of the first one fails and leads to a single restart, after which it
    /// can boot again.
    /// </summary>
    [Fact]
    public async Task A_player_who_goes_on_elsewhere_begins_anew_here()
    {
        await using var server = await TestServer.StartAsync();
        using var first = new TestClient(new ServerController(server.Address, server.Key), device, server.Clock);
        first.Boot();
        // The second client is disposed as soon as it has booted. What shuts out the first one is
        // therefore the session on the server, not a client that is still running.
        using (var second = new TestClient(new ServerController(server.Address, server.Key), device, server.Clock)) second.Boot();

        RequestEnd? end = null;
        first.Session.User!.Actions.Refresh().Finally(ended => end = ended);
        first.RunUntil(() => first.Restarts == 1);

        Assert.Equal(RequestEnd.Failed, end);
        first.Boot();
        // Restarts goes on counting over the client's life, so a 1 here means that the new boot
        // has caused no further restart.
        Assert.Equal(1, first.Restarts);
    }

    /// <summary>
    /// The order of steps makes the case: a batch fails on the cut road, its session is ended from
    /// elsewhere, and only then does the client boot with that batch behind it.
    /// </summary>
    [Fact]
    public async Task A_batch_lost_with_a_session_that_has_ended_since_does_not_stop_the_next_boot()
    {
        await using var server = await TestServer.StartAsync();
        using var road = new Road();
        using var client = new TestClient(new ServerController(server.Address, server.Key), device, server.Clock, road);
        client.Boot();
        road.IsCut = true;
        client.Session.User!.Actions.Refresh();
        // The error shows that the sending has failed. If the road were opened before that,
        // Refresh could still get through and no batch would be lost.
        client.RunUntil(() => client.Errors.Count > 0);
        // This player talks to the server without the Road, so the cut does not touch him. He
        // boots with the client's own key and session, which ends that session.
        await new TestPlayer(server) { Key = client.Session.UserKey, Session = client.Session.SessionKey }.BootAsync();

        road.IsCut = false;
        client.Kill();
        // Started directly and not through client.Boot, since this boot leads to a restart. The
        // client.Boot that follows must get through without a second one.
        client.Session.BootSequence.Boot();
        client.RunUntil(() => client.Restarts == 1);
        client.Boot();

        Assert.Equal(1, client.Restarts);
    }

    /// <summary>
    /// Asks only whether each request ended as Answered, not whether the server granted it. A
    /// nonsense promo code or a made-up token will do, as long as the client can read the reply.
    /// </summary>
    [Fact]
    public async Task Every_operation_is_answered_in_a_form_that_the_client_reads()
    {
        await using var server = await TestServer.StartAsync();
        using var client = new TestClient(new ServerController(server.Address, server.Key), device, server.Clock);
        client.Boot();
        var (user, data, record) = (client.Session.User!, client.Session.Data!, new MissionRecordData());
        var actions = user.Actions;
        // A mission of the first league with none before it, so that a new player can start it.
        var mission = data.Missions.Values.First(mission => mission.League == 1 && string.IsNullOrEmpty(mission.PreviousMissionId)).Id;

        // The empty proof marks that no answer has come yet. It has to be replaced before the
        // dictionary below is built, because the two logins read account.Proof at that moment.
        var account = new NewAccount("");
        client.Session.Ask<NewAccount>("/friends/new", new { name = "Wick", password = "lamp oil" }, answer => account = answer);
        client.RunUntil(() => account.Proof.Length > 0);

        var battle = 0L;
        // The entries are evaluated from top to bottom, so the requests are made in this order,
        // for example StartMission before FinishMission. The keys serve to name the operations
        // that fail.
        var sent = new Dictionary<string, SentRequest>
        {
            ["StartMission"] = actions.StartMission(mission, true, 0),
            ["FinishMission"] = actions.FinishMission(mission, true, record),
            ["GetPvpCandidate"] = actions.GetPvpCandidate("arena", false, null, false, false),
            ["StartPvpMission"] = actions.StartPvpMission("arena", 0, response => battle = response.PvpMissionId),
            ["UpdateTeam"] = actions.UpdateTeam(null, 1),
            ["UpdateUserAvatar"] = actions.UpdateUserAvatar("Wick", new Dictionary<string, string>(), "OstrelMale"),
            ["UpdatePhoto"] = actions.UpdatePhoto(new PhotoChoice("OstrelFemale", "proud", "moon")),
            ["UpdateTutorial"] = actions.UpdateTutorial(new Dictionary<string, bool> { ["UpgradeUnit"] = true }),
            ["UpdatePrivacyPolicy"] = actions.UpdatePrivacyPolicy(new Dictionary<string, bool> { ["appsflyer"] = false }),
            ["CheckAgreement"] = actions.CheckAgreement(),
            ["Refresh"] = actions.Refresh(),
            ["GetUserDetails"] = actions.GetUserDetails(client.Session.UserKey),
            ["FindFacebookFriends"] = actions.FindFacebookFriends(),
            ["FacebookLogin"] = actions.FacebookLogin("Wick", account.Proof),
            ["SocialPlatformLogin"] = actions.SocialPlatformLogin(PlatformType.googleplaygames, account.Proof),
            ["ExternalAccountLogout"] = actions.ExternalAccountLogout("fb"),
            ["RecoverAccount"] = actions.RecoverAccount("id", "token"),
            ["RegisterForNotifications"] = actions.RegisterForNotifications("android", "token"),
            ["FriendInvite"] = actions.FriendInvite(),
            ["ConsumePromoCode"] = actions.ConsumePromoCode("nonsense"),
            ["GetLeaderboard"] = actions.GetLeaderboard(LeaderboardTypes.Cohort, "arena"),
            ["GetLeagueLeaderboard"] = actions.GetLeagueLeaderboard("arena", 0),
            ["GetClansLeaderboard"] = actions.GetClansLeaderboard(LeaderboardTypes.Clans),
            ["FindClan"] = actions.FindClan("", null, 0, 100_000, 0, 100),
            ["GetSuggestedClans"] = actions.GetSuggestedClans(),
            ["CreateClan"] = actions.CreateClan("Night Owls", "We hoot", "owl", "uhu"),
            ["SendClanChatMessage"] = actions.SendClanChatMessage("hi"),
            ["DeleteInboxMessages"] = actions.DeleteInboxMessages([]),
            ["CancelVipSubscription"] = actions.CancelVipSubscription(),
        };
        // The next requests need results of these: battle is 0 until StartPvpMission is answered,
        // and ClanKey comes with the new clan.
        client.RunUntil(() => client.Session.Queue.IsIdle);

        Clan? clan = null;
        var chat = new List<ClanChatMessage>();
        sent.Add("FinishPvpMission", actions.FinishPvpMission("arena", battle, record));
        sent.Add("GetClanInfo", actions.GetClanInfo(user.ClanKey!, response => clan = response.Clan));
        sent.Add("GetClanChat", actions.GetClanChat(response => chat = response.Messages));
        // Last, because the two requests before it ask about the clan while the player is still in
        // it.
        sent.Add("LeaveClan", actions.LeaveClan());
        client.RunUntil(() => client.Session.Queue.IsIdle);

        // Compares names with an empty list, so a failure shows which operations were not
        // answered.
        Assert.Equal([], sent.Where(request => request.Value.End != RequestEnd.Answered).Select(request => request.Key));
        Assert.Equal(("Night Owls", client.Session.UserKey, "uhu"), (clan!.Name, clan.Leader, clan.CurrentPassword));
        Assert.Contains(chat, message => message.Name == "Wick");
    }

    [Fact]
    public async Task Without_a_server_the_boot_says_so()
    {
        await using var server = await TestServer.StartAsync();
        // Points to a local port where nothing is expected to listen. The running server only
        // lends its key and its clock.
        var nobody = new ServerController(new Uri("http://127.0.0.1:9"), server.Key);
        using var client = new TestClient(nobody, device, server.Clock);

        // Started directly, since this boot is not going to finish; the message to the player is
        // what the test waits for.
        client.Session.BootSequence.Boot();
        client.RunUntil(() => client.Messages.Count > 0);

        Assert.Equal("STR_NO_CONNECTION", client.Messages.Dequeue().Message);
        Assert.False(client.BootFinished);
    }

    /// <summary>
    /// Passes requests on to the real network, or fails them before anything is sent while IsCut is
    /// true.
    /// </summary>
    private sealed class Road : HttpMessageHandler
    {
        /// <summary>
        /// An invoker is needed because SendAsync of another handler is protected and cannot be
        /// called from here.
        /// </summary>
        private readonly HttpMessageInvoker network = new(new SocketsHttpHandler());

        public bool IsCut { get; set; }

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken) =>
            IsCut ? throw new HttpRequestException("The road is cut") : network.SendAsync(request, cancellationToken);
    }

    /// <summary>
    /// Takes only the proof from the answer, which the logins then send along with the name.
    /// </summary>
    private sealed record NewAccount(string Proof);
}
