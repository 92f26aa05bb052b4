/*
 * Drives push notifications, the login with an external account and the reporting of achievements
 * against a running test game. SilentLine holds the requests that the game sends until a test
 * takes or answers them, and TestUi taps the buttons and lets time pass. The constructor puts the
 * entered player into the session of Root.Instance. As that and SdkCore.Initializer are static,
 * the class belongs to the TestGame collection, whose tests xUnit runs one after another. Calls
 * and Notes stand in for the push and event services.
 */
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;
using Ostrel.Game.Services.Core.Configuration;
using Ostrel.Game.Services.Push;
using Ostrel.Game.Services.Social;
using Ostrel.Game.Tests.Ui;
using Ostrel.Game.Ui.Friends;
using Ostrel.Game.Ui.Home.Moving;
using static Ostrel.Game.Ui.Friends.SocialLoginFlow;

namespace Ostrel.Game.Tests.Services;

/// <summary>What reaches the player from outside, and what others hear of him.</summary>
[Collection(TestGame.Collection)]
public sealed class OutsideTests : IDisposable
{
    private readonly TestUi ui = new();
    private readonly SilentLine line = new();
    private readonly Notes notes = new();
    private readonly User player;

    public OutsideTests()
    {
        player = ui.Enter(line, ("Knight1", 4, 0));
        Root.Instance.Session.User = player;
    }

    public void Dispose() => ui.Dispose();

    [Fact]
    public async Task Nobody_is_called_who_does_not_want_it_and_an_answered_call_leads_somewhere_once()
    {
        var (service, links) = (new Calls(), 0);
        Root.Instance.DeepLinker.AddCommand("qmr://test", _ => links++);
        var manager = new NotificationManager(Root.Instance, service);
        await manager.Initialize(TestContext.Current.CancellationToken);
        // Calls begins with PushEnabled true, so it is Initialize that has switched it off for
        // want of consent, and no registration has been sent either.
        Assert.False(service.PushEnabled);
        Assert.True(line.IsEmpty);

        manager.ProvideConsent(true);
        manager.ProvideConsent(true);
        Assert.Equal("token", Assert.IsType<RegisterForNotificationsRequest>(line.Take(RequestEnd.Answered)).DeviceToken);

        // An opened notification only keeps its link; nothing runs until
        // PerformNotificationDeeplink is called.
        service.Open("Ready!", new() { ["type"] = "chest", ["url"] = "qmr://test" });
        Assert.Equal(0, links);

        // The player was in a battle; the menu leads on.
        Event.Send(Types.UiSceneLoaded, KXUiConfig.Scene.Map);
        manager.PerformNotificationDeeplink();
        Assert.Equal(1, links);

        // The count staying at 1 shows two things: a url that matches no command is passed over,
        // and the link from before is not run again.
        service.Open("Hello", new() { ["url"] = "no link" });
        manager.PerformNotificationDeeplink();
        Assert.Equal(1, links);
    }

    [Theory]
    [InlineData("BtnAgree", true)]
    [InlineData("BtnDecline", false)]
    public async Task Whoever_is_asked_whether_the_game_may_ring_is_obeyed_at_once(string answer, bool rings)
    {
        var service = new Calls { PushEnabled = !rings };
        using var core = SdkCore.Initializer = new CoreInitializer([new(typeof(NotificationManager), () => new NotificationManager(Root.Instance, service))], new Config(new PropertyTree()), ui.Time);
        await core.Initialize();
        // Initialize switches PushEnabled off without consent, as the test above shows. Unless it
        // were set to the opposite again, the BtnDecline case would pass without any tap.
        service.PushEnabled = !rings;
        ui.Manager.WindowManager.OpenWindow(KXUiConfig.Window.PushNotificationWindow);
        ui.Driver.Wait(0.5f);
        ui.Driver.Tap(answer);
        Assert.Equal(rings, service.PushEnabled);
        Assert.Equal(rings, line.Answer<UpdatePrivacyPolicy>(new EmptyResponse()).Services["onesignal"]);
        // SdkCore.Initializer outlives this test while core is disposed at its end, so the
        // reference is dropped.
        SdkCore.Initializer = null;
    }

    /// <summary>
    /// The last two rows differ only in the session key that the server sends, and that decides
    /// whether the other account is loaded or the login fails with the player's own key still
    /// saved.
    /// </summary>
    [Theory]
    [InlineData("BtnChooseCurrent", "True", "", "", LoginResult.OK, "mine")]
    [InlineData("BtnChoosePrevious", "False", "theirs", "their-secret", LoginResult.OTHER_ACCOUNT_LOADED, "theirs")]
    [InlineData("BtnChoosePrevious", "False", "theirs", "", LoginResult.FAILED, "mine")]
    public void An_account_that_has_a_profile_already_belongs_to_the_one_that_the_player_chooses(string choice, string overwrite, string key, string session, LoginResult expected, string home)
    {
        var (results, saver) = (new List<LoginResult>(), Root.Instance.DataSaver);
        (Root.Instance.Session.UserKey, Root.Instance.Session.SessionKey) = ("mine", "my-secret");
        new SocialLoginFlow(Root.Instance, "Juniper", "proof", results.Add).Start();
        // NeedsDecision makes the flow ask the player, and it reports no result until he has
        // tapped a button.
        Assert.Equal("", line.Answer<FacebookLoginRequest>(new ExternalAccountLoginResponse { NeedsDecision = true, PreviousUserInfo = new UserInfo { Id = "ABC", Name = "Moss" } }).Overwrite);
        ui.Driver.Wait(0.5f);
        Assert.Empty(results);
        ui.Driver.Tap(choice);
        // The choice goes out as a second request of the same kind, with Overwrite as the text
        // True to keep the current account or False to take the previous one.
        Assert.Equal(overwrite, line.Answer<FacebookLoginRequest>(new ExternalAccountLoginResponse { UseKey = key, UseSessionKey = session }).Overwrite);
        ui.Driver.Step();
        Assert.Equal((expected, home), (Assert.Single(results), saver.GetString("userKey")));
    }

    [Fact]
    public void Whoever_could_not_be_linked_can_try_again()
    {
        var results = new List<LoginResult>();
        new SocialLoginFlow(Root.Instance, "Juniper", "proof", results.Add).Start();
        // A refusal ends the flow at once: FAILED is reported without a question to the player.
        line.Take(RequestEnd.Refused);
        Assert.Equal(LoginResult.FAILED, Assert.Single(results));
    }

    [Fact]
    public void A_platform_hears_of_each_achievement_once()
    {
        var platform = new SocialPlatformController(Root.Instance, notes);
        (player.Progress.PveBattlesWon, player.Progress.PvpBattlesWon) = (19, 20);
        platform.ProcessUserUpdate(player);
        Assert.Empty(notes);

        // Before the login nothing is passed on. After it the 20 PvP wins count, while the 19 PvE
        // wins are one short of their achievement.
        platform.Login(player);
        platform.ProcessUserUpdate(player);
        Assert.Equal("achievement id=won_20_pvp_battles progress=100", Assert.Single(notes));

        player.Progress.PveBattlesWon++;
        player.Cards["Knight1"].Level++;
        // The PvE wins are now 20 and the card has risen a level, which makes two new lines. The
        // PvP wins still stand at 20 but are not reported a second time.
        platform.ProcessUserUpdate(player);
        Assert.Equal(["achievement id=won_20_pve_battles progress=100", "achievement id=evolve_hero progress=100"], notes.Skip(1));
    }

    private sealed class Calls : IPushService
    {
        public event Action<string, IReadOnlyDictionary<string, string>>? NotificationOpened;

        public bool PushEnabled { get; set; } = true;

        public string PushToken => "token";

        public void Open(string message, Dictionary<string, string> data) => NotificationOpened?.Invoke(message, data);
    }

    private sealed class Notes : List<string>, IFirebaseService
    {
        public string AppInstanceId => "";

        /// <summary>
        /// Writes an event as one line, its name and then key=value pairs in the order of the
        /// dictionary; pairs whose value is null are left out.
        /// </summary>
        public void LogEvent(string name, IReadOnlyDictionary<string, object?>? parameters = null) =>
            Add($"{name} {string.Join(' ', parameters!.Where(static value => value.Value is not null).Select(static value => $"{value.Key}={value.Value}"))}");

        public void LogEventOnce(string name) => LogEvent(name);

        public void SetUserPropertyString(string name, string value)
        {
        }
    }
}
