/*
 * Checks how the network and the queues share the telling of tales, how the queues' servers are
 * asked, where a click leads, and how the player's consent rules his identifier and the start of
 * the network. Source, Line, View and Values take the places of a teller of tales, the web server,
 * the consent window and the remote configuration; the tests set their answers and read what they
 * recorded. Most tests join only the objects they need around a clock moved by hand, while the
 * last one plays the whole game. That one reaches static services, and the class belongs to
 * TestGame's collection, whose tests xUnit does not run side by side.
 */
using System.Net;
using System.Text.Json.Nodes;
using Microsoft.Extensions.Time.Testing;
using Ostrel.Game.Services.Ads;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;
using Ostrel.Game.Services.Core.Configuration;
using Ostrel.Game.Services.Core.Metadata;
using Ostrel.Game.Services.Core.Privacy;
using Ostrel.Game.Services.CrossPromo;
using Ostrel.Game.Ui.Home.Settings;

namespace Ostrel.Game.Tests.Services;

/// <summary>Which of the two sources tells the next tale, and what becomes of the player's wish when one of them cannot.</summary>
[Collection(TestGame.Collection)]
public sealed class TaleSourcesTests
{
    /// <summary>
    /// The view name "view" is the key under which the tests register their View; the two must stay
    /// alike for the consent service to find it.
    /// </summary>
    private static readonly Config Legal = Config.Read("""{"consent":{"consentTypeViewConfigurations":[{"consentType":"Legal","consentViewTypeName":"view"}]}}""");

    private readonly FakeTimeProvider time = new();

    /// <summary>N is told by the network, Q by the queue, - by nobody; n and q are the moments from which the source has nothing.</summary>
    [Theory]
    [InlineData("", "NNNN")]
    [InlineData("JolkRewardedInterval=3", "NNQNNQ")]
    [InlineData("JolkRewardedInterval=1", "QQQ")]
    [InlineData("JolkRewardedInterval=1 JolkRewardedMaxNumber=2", "QQNNN")]
    [InlineData("", "NnQQq--")]
    [InlineData("JolkRewardedInterval=-1", "Nn--")]
    [InlineData("JolkRewardedInterval=2 JolkRewardedMaxNumber=1", "NQNNn--")]
    [InlineData("CpRewardedPossibleFirst=FALSE JolkRewardedInterval=1", "NQQ")]
    [InlineData("CpRewardedPossibleFirst=FALSE", "n--")]
    [InlineData("JolkRewardedInterval=many", "NN")]
    public void The_sources_take_turns(string parameters, string turns)
    {
        // An interval of 3 gives the queue each third turn (NNQNNQ), and a greatest number of 2
        // stops it after two tales (QQNNN). Without an interval the queue only fills in when the
        // network is empty, and with -1 not even then. When CpRewardedPossibleFirst is FALSE, the
        // network must have told one tale before the queue may. A value that is no number counts
        // as no interval.
        var (network, queue) = (new Source(), new Source());
        var mechanism = new FullscreenMechanism(AdUnit.Rewarded, queue, Read(parameters), time) { AdsProvider = network };
        var told = "";
        foreach (var turn in turns)
        {
            // A small letter shows nothing; it empties its source for the turns that follow and is
            // copied, so that the two strings can be compared whole.
            if (turn is 'n' or 'q')
            {
                (turn == 'n' ? network : queue).IsEmpty = true;
                told += turn;
                continue;
            }

            var before = (network.Shown, queue.Shown);
            var results = new List<ShowResult>();
            // Asked before Show, since showing moves the turns on. What it promises must agree
            // with what Show then gives.
            var isReady = mechanism.IsReady("", withCP: true);
            mechanism.Show("", results.Add);
            Assert.Equal(isReady, results is [not ShowResult.Failed]);
            // Single demands that Show answers exactly once, and before it returns. Which source
            // told the tale is seen from whose count has risen.
            told += Assert.Single(results) == ShowResult.Failed ? '-' : network.Shown > before.Item1 ? 'N' : 'Q';
        }

        Assert.Equal(turns, told);
    }

    [Fact]
    public void The_queue_may_have_to_wait_for_the_network_or_for_some_time()
    {
        var mechanism = new FullscreenMechanism(AdUnit.Rewarded, new Source(), Read("CpRewardedPossibleFirst=FALSE CpRewardedPreFillDelay=30"), time);
        // These five minutes count for nothing, because there is no network yet. The 30 seconds
        // run from the moment it is set: after 29 the queue still waits, after 31 it may tell.
        time.Advance(TimeSpan.FromMinutes(5));
        Assert.False(mechanism.IsReady("", withCP: true));
        mechanism.AdsProvider = new Source { IsEmpty = true };
        time.Advance(TimeSpan.FromSeconds(29));
        Assert.False(mechanism.IsReady("", withCP: true));
        time.Advance(TimeSpan.FromSeconds(2));
        Assert.True(mechanism.IsReady("", withCP: true));
    }

    /// <summary>The second queue is asked three times at most, and not again when it has understood.</summary>
    [Theory]
    [InlineData("500 500 good", 3, "one")]
    [InlineData("500 none 500 good", 3, null)]
    [InlineData("400 good", 1, null)]
    [InlineData("nonsense", 1, null)]
    public void The_second_queue_is_asked_three_times(string answers, int requests, string? tale)
    {
        // Status 500 and a broken request are worth another try, but only up to three requests: in
        // "500 none 500 good" the good answer is never fetched. Status 400 and a text that cannot
        // be read end the asking after one.
        var line = new Line(answers.Split(' '));
        using var http = new HttpClient(line);
        var source = new JolkWaterfallSource(new TaleServer(static () => Task.FromResult("http://host")), "/", new NetworkHandler(http, time));
        var tales = time.PassUntil(TimeSpan.FromSeconds(1), () => source.Query([AdUnit.Rewarded, AdUnit.InteractiveIcon], "", TestContext.Current.CancellationToken));
        // Single shows besides that the null entry and the one without assets in the good answer
        // are left out.
        Assert.Equal((requests, tale), (line.Requests.Count, tales?.Single().Id));
    }

    [Theory]
    [InlineData("http://web/page", "/count", true, "http://web/page", 1)]
    [InlineData("http://web/page", "/count", false, "http://web/page", 0)]
    [InlineData(null, "/go?redirect=true /other?redirect=true", false, "http://host/moved", 2)]
    [InlineData(null, "/count", true, null, 1)]
    [InlineData("file:///etc/passwd", "", true, null, 0)]
    public async Task A_click_leads_to_a_page_and_nowhere_else(string? page, string links, bool mayCount, string? opened, int requests)
    {
        var line = new Line(["moved", "moved"]);
        using var http = new HttpClient(line);
        string? found = null;
        // Notes the address and reports success, so found stays null unless something was really
        // opened.
        var clicks = new ClickTarget(http, new TaleServer(static () => Task.FromResult("http://host")), address => (found = address) is not null);
        var ad = new AdData(AdUnit.Rewarded, "one", "One", [new QueueAsset("file")]) { WebUrl = page, ClickUrls = links.Split(' ', StringSplitOptions.RemoveEmptyEntries) };
        // A page that is known opens whether or not the click may be counted; counting only
        // decides if "/count" is asked. Links with redirect=true are asked even when counting is
        // not allowed, since without a page they are the only way to find one. A plain counting
        // link opens nothing, though it is answered with a redirect, and a file address is not
        // opened at all.
        Assert.Equal(opened is not null, await clicks.ExecuteClick(ad, mayCount));
        // When the click may not be counted, each request that is still made must carry the DNT
        // header; when it may, none does.
        Assert.Equal((opened, requests, mayCount ? 0 : requests), (found, line.Requests.Count, line.ShyRequests));
    }

    [Theory]
    [InlineData("number", "961")]
    [InlineData("00000000-0000-0000-0000-000000000000", "0")]
    public async Task Of_a_player_who_may_not_be_known_the_queues_learn_only_the_language(string idfa, string width)
    {
        var line = new Line(["{}", "{}"]);
        using var http = new HttpClient(line);
        var (server, network) = (new TaleServer(static () => Task.FromResult("http://host")), new NetworkHandler(http, time));
        // The order matters: the bodies are read by position below, the first from
        // CrossPromoWaterfallSource and the second from JolkWaterfallSource.
        foreach (var source in (IWaterfallsSource[])[new CrossPromoWaterfallSource(server, "/", network, static () => new Vector2(961, 541)), new JolkWaterfallSource(server, "/", network)])
            await source.Query([AdUnit.Rewarded], idfa, TestContext.Current.CancellationToken);
        var (first, second) = (JsonNode.Parse(line.Bodies[0])!, JsonNode.Parse(line.Bodies[1])!);
        // The row with width 0 is the player who may not be known: screen size, system version,
        // model and country must tell nothing of him. For the other, the width is the 961 given
        // above, and the rest comes from the device.
        var (model, region) = width == "0" ? ("", "") : (DeviceInfo.Model ?? "", SystemLocale.Current.Region);
        // Put into a string, a missing value and an empty one look the same, so either way of
        // leaving something out passes.
        Assert.Equal((width, width == "0", model, region, region), ($"{first["resolution"]!["width"]}", $"{first["osVersion"]}".Length == 0, $"{first["deviceModel"]}", $"{first["userCountry"]}", $"{second["device_region"]}"));
    }

    [Fact]
    public async Task Whoever_refuses_to_be_known_has_no_number_and_later_a_new_one()
    {
        using var folder = new TestFolder();
        var view = new View();
        ConsentService? consent = null;
        // The identifier needs the consent service and the consent service needs the identifier.
        // The lambda breaks the circle by reading the variable only when a number is fetched, so
        // consent must be set before anyone asks for one.
        IAdvertisingIdService service = new AdvertisingIdService(new MadeUpIdentifier(new DeviceDataSaver(folder, ""), () => consent!.GetConsentStatus(ConsentServices.Tales) == ConsentStatus.Granted).Fetch);
        consent = new ConsentService(Legal, new Dictionary<string, Func<IConsentView>> { ["view"] = () => view }, service);
        await consent.Initialize(TestContext.Current.CancellationToken);
        Assert.Equal($"{Guid.Empty}", await service.GetIdentifier());
        view.Answer = ConsentStatus.Granted;
        // The view's answer takes effect only when the consent management is opened, so each
        // change of Answer is followed by this call.
        await consent.OpenConsentManagementAsync();
        var first = await service.GetIdentifier();
        Assert.Equal(first, await service.GetIdentifier());

        // Nobody asks for it in between.
        foreach (var answer in (ConsentStatus[])[ConsentStatus.Denied, ConsentStatus.Granted])
        {
            view.Answer = answer;
            await consent.OpenConsentManagementAsync();
        }

        // The refusal itself has to forget the number. If it were dropped only when somebody asked
        // during the refusal, the first one would come back here.
        Assert.DoesNotContain(await service.GetIdentifier(), (string[])[first, $"{Guid.Empty}"]);
    }

    /// <summary>It waits for the answer, and then for what its parameters name: the server's values, or some seconds in the first session.</summary>
    [Theory]
    [InlineData("", "")]
    [InlineData("initialize_after_remote_config=TRUE", "server")]
    [InlineData("wait_for_deeplink=TRUE", "6")]
    [InlineData("wait_for_deeplink=TRUE deeplink_wait_time=2.5", "2.5")]
    public async Task The_network_begins_when_all_is_ready(string parameters, string waitsFor)
    {
        using var folder = new TestFolder();
        using var http = new HttpClient();
        var (saver, remote, view, node) = (new DeviceDataSaver(folder, ""), new Values(), new View(), new QZSDKConfigNode());
        // Each entry is a name and a value with "=" between them; one without it would fail at the
        // second index.
        foreach (var entry in parameters.Split(' ', StringSplitOptions.RemoveEmptyEntries)) node.Parameters[entry.Split('=')[0]] = entry.Split('=')[1];
        var identifier = new AdvertisingIdService(new MadeUpIdentifier(saver, static () => false).Fetch);
        var consent = new ConsentService(Legal, new Dictionary<string, Func<IConsentView>> { ["view"] = () => view }, identifier);
        var (server, host) = (new TaleServer(static () => Task.FromResult("http://host")), (EngineHostService)new SceneObject(new Stage(new TestGame.TestLog()), "host").Add(new EngineHostService()));
        // No test step here needs tales from the queue, so it gets no source, no shelf and no
        // filter.
        using var queue = new CrossPromoService(new CrossPromoConfigNode(), null, [], new ClickTarget(http, server, static _ => true), null!, null!, identifier, host, time);
        var reports = new AnalyticsTracker(queue, new FirebaseService(folder, consent, saver, time), static () => Task.FromResult(true), new DeviceInfo());
        var tales = new QZSDK(node, remote, consent, static () => new Source(), queue, parameter => new BannerMechanism(queue, new BannerStand(null!), parameter, host, time), server, reports, saver, time);
        Assert.False(tales.IsReady(AdUnit.Rewarded));
        await consent.Initialize(TestContext.Current.CancellationToken);
        await tales.Initialize(TestContext.Current.CancellationToken);
        Assert.Null(tales.AdsProvider);

        // A refusal is an answer too: the network waits for the player's decision, not for his
        // consent.
        view.Answer = ConsentStatus.Denied;
        await consent.OpenConsentManagementAsync();
        if (waitsFor.Length > 0) Assert.Null(tales.AdsProvider);
        if (waitsFor == "server")
        {
            // Failing ends the wait as well as loading would, so a player whose configuration
            // never comes still gets the network.
            remote.Fail();
        }
        else if (waitsFor.Length > 0)
        {
            // A tenth of a second before the end nothing may have begun, and the last tenth must
            // be enough. Without deeplink_wait_time the wait is 6 seconds. The invariant culture
            // reads "2.5" alike on each machine.
            time.Advance(TimeSpan.FromSeconds(double.Parse(waitsFor, System.Globalization.CultureInfo.InvariantCulture) - 0.1));
            Assert.Null(tales.AdsProvider);
            time.Advance(TimeSpan.FromSeconds(0.1));
        }

        while (tales.AdsProvider is null) await Task.Delay(1, TestContext.Current.CancellationToken);
        var network = tales.AdsProvider;
        await consent.OpenConsentManagementAsync();
        // The factory makes a new Source at each call, so the same object proves that a second
        // answer does not start the network again.
        Assert.Same(network, tales.AdsProvider);
    }

    /// <summary>However the servers of tales feel, the game gets an answer and goes on.</summary>
    [Fact]
    public void No_mood_of_the_servers_keeps_anybody_from_playing()
    {
        using var game = new TestGame();
        game.Play();
        game.RunUntil(static () => SdkCore.GetService<QZSDK>() is { } service && service.IsReady(AdUnit.Rewarded));
        var tales = SdkCore.GetService<QZSDK>()!;
        // Rewarded tales are ready although there is no network yet, so the queue alone must be
        // able to serve them.
        Assert.Null(tales.AdsProvider);

        // The network begins when the player has said what he agrees to.
        _ = SdkCore.GetService<IConsentService>()!.OpenConsentManagementAsync();
        game.RunUntil(() => game.Stage.Find<ConsentSettingsWindow>() is not null);
        game.Driver.Wait(1);
        game.Driver.Tap("BtnAgree");
        game.RunUntil(() => tales.AdsProvider?.IsReady(AdUnit.Rewarded, "") == true);
        foreach (var (mood, result) in (ReadOnlySpan<(string, ShowResult)>)[("failing", ShowResult.Failed), ("slow", ShowResult.Failed), ("empty", ShowResult.Failed), ("capped", ShowResult.Finished), ("", ShowResult.Finished)])
        {
            tales.Mood = mood;
            // Where a tale is to come, the button must first say it is ready. Where none will,
            // there is nothing to wait for, and half a second is let pass instead.
            if (result == ShowResult.Finished) game.RunUntil(static () => WatchAdButton.GetStatus() == VideoStatus.Ready);
            else game.Driver.Wait(0.5f);
            // In each named mood the network has nothing to show, so the tale that "capped" still
            // finishes has to come from elsewhere.
            Assert.True(mood.Length == 0 || !tales.AdsProvider!.IsReady(AdUnit.Rewarded, ""));
            var results = new List<ShowResult>();
            Root.Instance.AdController.Watch("RV_PveChest", results.Add);
            if (result == ShowResult.Failed)
            {
                // Nothing runs between Watch and this line, so the failure must be reported within
                // the call itself.
                Assert.Equal([ShowResult.Failed], results);
                game.Confirm();
                continue;
            }

            game.RunUntil(() => game.Stage.Find<TaleWindow>() is { IsTold: true });
            game.Stage.Find<TaleWindow>()!.Leave();
            // The result comes as soon as the player leaves, not when the window has gone.
            Assert.Equal([result], results);
            // The old window must be gone before the next round, or the search there could find
            // it, already told.
            game.RunUntil(() => game.Stage.Find<TaleWindow>() is null);
        }

        // A loading screen left over from one of the rounds would keep the player from going on.
        Assert.False(Root.Instance.UiManager.Env.SceneCanvas.NetActionLoading.IsActive);
    }

    /// <summary>
    /// Turns "A=1 B=2" into a lookup. A name that is not set gives the fallback and does not throw,
    /// but the same name twice makes ToDictionary throw.
    /// </summary>
    private static Func<string, string> Read(string parameters)
    {
        var values = parameters.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static entry => entry.Split('=')).ToDictionary(static entry => entry[0], static entry => entry[1]);
        return key => values.GetValueOrDefault(key, "");
    }

    private sealed class Values : IFirebaseRemoteConfigService
    {
        public event Action? RemoteConfigLoadingFailed;

        /// <summary>
        /// Listeners for success are dropped without a word, so failure is the only news this
        /// configuration can give.
        /// </summary>
        event Action<IReadOnlyDictionary<string, string>>? IFirebaseRemoteConfigService.RemoteConfigLoadingSucceeded { add { } remove { } }

        public bool IsRemoteConfigLoaded => false;

        public IReadOnlyDictionary<string, string> RemoteConfig { get; } = new Dictionary<string, string>();

        public void FetchRemoteConfig()
        {
        }

        public void Fail() => RemoteConfigLoadingFailed?.Invoke();
    }

    private sealed class View : IConsentView
    {
        /// <summary>
        /// Read anew at each showing, so a test can change the player's mind between two openings.
        /// </summary>
        public ConsentStatus Answer { get; set; }

        public ConsentType SupportedConsentTypes => ConsentType.Legal;

        public Task<ConsentViewResult> Show() => ShowLegalConsentManagement();

        public Task<ConsentViewResult> ShowLegalConsentManagement() => Task.FromResult(new ConsentViewResult([new Consent(ConsentType.Legal, ConsentServices.Tales, Answer)]));
    }

    private sealed class Source : IAdsProvider
    {
        event Action<AdData, string>? IAdsProvider.ImpressionSuccess { add { } remove { } }

        public bool IsEmpty { get; set; }

        public int Shown { get; private set; }

        public bool IsReady(AdUnit unit, string place) => !IsEmpty;

        /// <summary>
        /// Ends within the call and counts even when IsEmpty is set, so a mechanism that shows an
        /// empty source is found out by the count.
        /// </summary>
        public void Show(AdUnit unit, string place, Action<ShowResult> onEnd)
        {
            Shown++;
            onEnd(ShowResult.Finished);
        }

        public void Initialize(bool autoInterstitialCaching)
        {
        }

        public void SetConsent(bool hasConsent)
        {
        }

        /// <summary>
        /// The mechanisms have no need of caching or banners in these tests; a call to any of these
        /// ends the test with an error.
        /// </summary>
        public void StartCachingInterstitial() => throw new NotSupportedException();

        public void Refill() => throw new NotSupportedException();

        public void ShowBanner() => throw new NotSupportedException();

        public void HideBanner() => throw new NotSupportedException();
    }

    private sealed class Line(string[] answers) : HttpMessageHandler
    {
        public List<string> Requests { get; } = [];

        /// <summary>Those that wish not to be counted.</summary>
        public int ShyRequests { get; private set; }

        public List<string> Bodies { get; } = [];

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            // Taken before the request is noted, so the first request gets answer 0. One request
            // too many throws and is not counted.
            var answer = answers[Requests.Count];
            Requests.Add($"{request.RequestUri}");
            if (request.Headers.Contains("DNT")) ShyRequests++;
            // Requests without a body add nothing, so positions here match those in Requests only
            // when each request has one.
            if (request.Content is { } content) Bodies.Add(await content.ReadAsStringAsync(cancellationToken));
            // The known words are tried first, then a number as a status, and any other text
            // becomes the body of a 200 answer.
            return answer switch
            {
                "none" => throw new HttpRequestException(),
                "moved" => new HttpResponseMessage(HttpStatusCode.Found) { Headers = { Location = new Uri("/moved", UriKind.Relative) } },
                "good" => Say("""{"ad_units":{"rewarded":[null,{"app_id":"empty"},{"app_id":"one","app_name":"One","assets":{"video":"/one.json"}}]}}"""),
                _ when int.TryParse(answer, out var status) => new HttpResponseMessage((HttpStatusCode)status),
                _ => Say(answer),
            };

            static HttpResponseMessage Say(string text) => new() { Content = new StringContent(text) };
        }
    }
}
