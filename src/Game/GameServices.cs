/*
 * Starts the game's services late and ties them to the root. StartWith adds the component and
 * waits for the boot sequence; BeginBehindTheFirstScreen then waits for a quiet screen and calls
 * Begin, which reads and patches the config, builds the entries in List and hands them to a
 * CoreInitializer. The entries hold factories, and these fetch one another's services through
 * Service, so they can run only once Begin has set the initializer. One TaleServer is shared by
 * the promotion, ad and click code, and TellTalesIn keeps its language in step with the texts.
 */
using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Game.Services;
using Ostrel.Game.Services.Ads;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;
using Ostrel.Game.Services.Core.Assets;
using Ostrel.Game.Services.Core.Configuration;
using Ostrel.Game.Services.Core.Files;
using Ostrel.Game.Services.Core.Logs;
using Ostrel.Game.Services.Core.Metadata;
using Ostrel.Game.Services.Core.Privacy;
using Ostrel.Game.Services.Core.Requests;
using Ostrel.Game.Services.CrossPromo;
using Ostrel.Game.Services.Partners;
using Ostrel.Game.Services.Push;
using Ostrel.Game.Services.Reports;
using Ostrel.Game.Services.Revenue;
using Ostrel.Game.Services.Slack;
using Ostrel.Game.Services.Social;
using Ostrel.Game.Services.Store;
using Ostrel.Game.Ui.Friends;
using Ostrel.Game.Ui.Home.Settings;
using static Ostrel.Game.Services.Line;

namespace Ostrel.Game;

/// <summary>All services of this game and what each of them needs. They begin when the player sees his first screen, so that nobody waits for them, and end with the root.</summary>
public sealed class GameServices : Component
{
    private const string ConfigPath = "Data/Services/config.json";

    /// <summary>What the server may change while the game runs: never how the services start, nor where consents come from.</summary>
    private static readonly HashSet<string> Patchable = [AssetsConfigNode.ConfigKey, LoggerOutputConfig.ConfigKey, ApplicationMetadataConfigNode.ConfigKey];

    /// <summary>Tells where a link leads, and does not go there.</summary>
    private static readonly HttpClient Links = new(new SocketsHttpHandler { UseProxy = false, AllowAutoRedirect = false });

    /// <summary>
    /// Everything here that talks to it gets this one instance, so a language set on it holds for
    /// them all.
    /// </summary>
    private readonly TaleServer taleServer = new(OwnServer);
    /// <summary>
    /// Null until Begin. It also marks that the services have begun, which keeps a second start
    /// out.
    /// </summary>
    private CoreInitializer? initializer;

    public static void StartWith(Root root)
    {
        var services = (GameServices)root.Object.Add(new GameServices());
        // The handler runs whenever the boot sequence finishes, so several starts may wait at
        // once; BeginBehindTheFirstScreen lets one through.
        root.Session.BootSequence.OnFinished += () => services.StartTask(services.BeginBehindTheFirstScreen(root));
        // Set now and not in Begin, so that the root has an ad controller while the services are
        // still to come.
        root.AdController = new AdController(new TaleAds());
    }

    protected override void OnPaused(bool paused)
    {
        // Reacts to the return, not to the pause, and on the map alone, so coming back to another
        // scene shows no ad here. The empty callback means that nothing waits for its end.
        if (!paused && Root.Instance.SocialLoginFinished && Stage.SceneName == KXUiConfig.Scene.Map) AdHelper.Interrupt(AdPlaces.INT_Resume, static () => { });
    }

    protected override void OnDestroyed()
    {
        // Clears the shared reference only if it is still this component's own. If another
        // GameServices has put its initializer there meanwhile, that one stays.
        if (SdkCore.Initializer == initializer) SdkCore.Initializer = null;
        initializer?.Dispose();
        Root.Setup.Bundles?.StopAllDownloads();
    }

    private IEnumerator<Wait> BeginBehindTheFirstScreen(Root root)
    {
        // Both must hold in the same check: a finished login during a scene change still waits.
        yield return Wait.Until(() => root.SocialLoginFinished && !root.UiManager.IsLoadingScene);
        // Tested after the wait, not before it: of two starts waiting together, the first sets the
        // initializer in Begin without a pause, and the second ends here.
        if (initializer is not null) yield break;
        Begin(root);
        if (root.Object.Get<KXUiCache>() is { } cache) AnalyticsManager.TrackDuration(AnalyticsEvent.pooling_load_time, cache.Duration);
    }

    private void Begin(Root root)
    {
        // Without the file the config is read from an empty object. The patcher gets the hash of
        // this text as shipped, before any patch, so another config file gives another hash.
        var text = Root.Setup.Content.ReadText(ConfigPath) ?? "{}";
        var config = Config.Read(text);
        Services.Log.Logger.Follow(config);
        Exceptions.Follow(config);
        var patcher = new ConfigPatcher(config, MD5.Md5Sum(text), Root.Setup.DataFolder, root.DataSaver, Patchable);
        // Must come before the services are created, since several of them take their settings
        // from this config.
        patcher.ApplyLastPatch();
        // Made here and not in its entry, because the patcher, the trackers and the initializer's
        // fetch need the same instance. The entry in List just hands it out.
        var remoteConfig = new FirebaseRemoteConfigService(Http, OwnServer);
        FirebaseRemoteConfigHandler.Follow(remoteConfig, patcher);
        // Set before the services start, so their first requests carry the session's language;
        // TellTalesIn compares later changes with it.
        taleServer.Language = root.Session.Connection.Language;
        root.Localizator.OnTextsChanged += TellTalesIn;
        // The field is set before Initialize runs, as the factories read it through Service. List
        // itself runs while it is still null, so nothing in List may call Service outside a
        // factory.
        initializer = SdkCore.Initializer = new CoreInitializer(List(root, config, remoteConfig), config, Root.Setup.Time);
        // Not awaited: Begin returns while the services are still starting, and the task is left
        // to Exceptions.Watch.
        Exceptions.Watch(initializer.Initialize(remoteConfig.Fetch));
        if (Root.Setup.Bundles is { } bundles) Exceptions.Watch(AssetBundlesDownloader.StartAssetBundleDownload(bundles, root));
    }

    private void TellTalesIn(string language)
    {
        // Texts may change without a new language, and then nothing is refilled. From "English" to
        // "German" the language is stored first, so the refill already asks in German; without a
        // QZSDK yet, storing it is enough.
        if (taleServer.Language == language) return;
        taleServer.Language = language;
        SdkCore.GetService<QZSDK>()?.Refill();
    }

    /// <summary>
    /// Each entry pairs a service's class with the factory that makes it. Whatever a factory
    /// fetches through Service must exist by then, so a new dependency belongs in Requires unless a
    /// required service already brings it along.
    /// </summary>
    private ServiceEntry[] List(Root root, Config config, FirebaseRemoteConfigService remoteConfig)
    {
        var (time, folder) = (Root.Setup.Time, Root.Setup.DataFolder);
        var taleNode = config.GetConfigNode<CrossPromoConfigNode>();
        // One filter serves both the CrossPromoService and the ad network, so they judge by the
        // same state. The mission test reads the user when asked, not now.
        var filter = new LocalAdFilter(taleNode.ToldAfter, mission => root.Session.User!.IsMissionFinished(mission), root.DataSaver);
        // MayBeKnown is passed as a method because it asks the consent service, which itself
        // requires the advertising id service. Calling it here would fail, as there is no
        // initializer yet.
        var identifier = new MadeUpIdentifier(root.DataSaver, MayBeKnown);
        return
        [
            new(typeof(EngineHostService), () => (EngineHostService)root.Object.Add(new EngineHostService())) { StopsStart = true },
            new(typeof(AssetsService), () => new AssetsService(config, new AssetCache(folder, time), new FileDownloader(Http, time), OwnServer, Root.Setup.Content.PathOf)) { StopsStart = true },
            new(typeof(AdvertisingIdService), () => new AdvertisingIdService(identifier.Fetch)),
            new(typeof(ConsentService), () => new ConsentService(config, ConsentViews(root, config), Service<IAdvertisingIdService>()))
            {
                Requires = [typeof(IEngineHostService), typeof(IAdvertisingIdService)],
            },
            new(typeof(ApplicationMetadataService), () => new ApplicationMetadataService(config, SystemLocale.Current)),
            new(typeof(FirebaseService), () => new FirebaseService(Path.Combine(folder, "reports"), Service<IConsentService>(), root.DataSaver, time))
            {
                Requires = [typeof(IConsentService)],
                StopsStart = true,
            },
            new(typeof(FirebaseRemoteConfigService), () => remoteConfig) { StopsStart = true },
            new(typeof(CrossPromoService), () => CreateCrossPromo(taleNode, filter, time))
            {
                Requires = [typeof(IAssetsService), typeof(IEngineHostService), typeof(IConsentService)],
            },
            new(typeof(AnalyticsTracker), () => new AnalyticsTracker(Service<CrossPromoService>(), Service<IFirebaseService>(), IsServerThere, root.Device))
            {
                Requires = [typeof(CrossPromoService), typeof(IFirebaseService)],
            },
            new(typeof(AppsFlyerService), () => new AppsFlyerService(Service<IConsentService>(), Service<IFirebaseService>(), root.DataSaver, () => JoinedServer.Find(folder) is not null))
            {
                Requires = [typeof(IConsentService), typeof(IFirebaseService)],
                StopsStart = true,
            },
            new(typeof(FacebookService), () => new FacebookService(Service<IConsentService>(), Service<IFirebaseService>()))
            {
                Requires = [typeof(IConsentService), typeof(IFirebaseService)],
            },
            new(
                typeof(AdImpressionTracker),
                () => new AdImpressionTracker(remoteConfig, Service<IFirebaseService>(), Service<IAttributionService>(), Service<IFacebookService>(), root.DataSaver))
            {
                // The factory also fetches IFirebaseService, which is not named here because
                // FacebookService requires it already.
                Requires = [typeof(IAttributionService), typeof(IFacebookService)],
            },
            new(typeof(QZSDK), () => CreateTales(root, config, filter, time))
            {
                Requires = [typeof(CrossPromoService), typeof(AnalyticsTracker), typeof(AdImpressionTracker)],
            },
            new(typeof(PennyStore), static () => PennyStore.Current),
            new(
                typeof(IapRevenueTrackingService),
                () => new IapRevenueTrackingService(Service<IInAppPurchasesService>(), remoteConfig, Service<IAttributionService>(), Service<IFacebookService>(), root.DataSaver))
            {
                Requires = [typeof(IInAppPurchasesService), typeof(IAttributionService), typeof(IFacebookService)],
            },
            new(typeof(FirebaseMessagingService), () => new FirebaseMessagingService(Service<IFirebaseService>()))
            {
                Requires = [typeof(IFirebaseService)],
                StopsStart = true,
            },
            new(typeof(NotificationManager), () => new NotificationManager(root, (TitleBell)root.Object.Add(new TitleBell(Service<IFirebaseMessagingService>()))))
            {
                Requires = [typeof(IFirebaseMessagingService)],
            },
            new(
                typeof(SocialPlatformController),
                () => new SocialPlatformController(root, Service<IFirebaseService>()))
            {
                Requires = [typeof(IFirebaseService)],
            },
            new(
                typeof(FirebaseCrashlyticsService),
                () => new FirebaseCrashlyticsService(Path.Combine(folder, "reports"), Service<IConsentService>(), time, RemoteLoggers(config)))
            {
                Requires = [typeof(IConsentService)],
                StopsStart = true,
            },
        ];
    }

    private CrossPromoService CreateCrossPromo(CrossPromoConfigNode node, LocalAdFilter filter, TimeProvider time)
    {
        var (network, address) = (new NetworkHandler(Http, time), node.QueueServerUrl);
        // The config names the class, so renaming one of these classes changes which config value
        // is accepted. Any other value, or none, leaves the source null, while both impression
        // targets are still made.
        IWaterfallsSource? source = node.WaterfallsSource switch
        {
            nameof(CrossPromoWaterfallSource) => new CrossPromoWaterfallSource(taleServer, address, network, () => Stage.ScreenSize),
            nameof(JolkWaterfallSource) => new JolkWaterfallSource(taleServer, address, network),
            _ => null,
        };
        IImpressionTarget[] targets = [new DefaultImpressionTarget(taleServer, network), new JolkImpressionTarget(taleServer, address, network)];
        // MayCount gets the method and not its result, so consent is looked up at each call and a
        // later change counts.
        return new(node, source, targets, Clicks, Service<IAssetsService>(), filter, Service<IAdvertisingIdService>(), Service<IEngineHostService>(), time) { MayCount = MayBeKnown };
    }

    private QZSDK CreateTales(Root root, Config config, LocalAdFilter filter, TimeProvider time)
    {
        // The banner stand is shared by the banner mechanism and the ad network, so both work on
        // the same one.
        var (tales, reports, banners) = (Service<CrossPromoService>(), Service<AnalyticsTracker>(), new BannerStand(root));
        return new(
            config.GetConfigNode<QZSDKConfigNode>(),
            Service<IFirebaseRemoteConfigService>(),
            Service<IConsentService>(),
            CreateNetwork,
            tales,
            parameter => new BannerMechanism(tales, banners, parameter, Service<IEngineHostService>(), time),
            taleServer,
            reports,
            root.DataSaver,
            time);

        // Passed to QZSDK as a function. Each call makes a new provider and connects the trackers
        // before returning it, so they miss none of its events.
        IronSourceProvider CreateNetwork()
        {
            var network = new IronSourceProvider(taleServer, new NetworkHandler(Http, time), Service<IAssetsService>(), banners, Clicks, filter, Service<IAdvertisingIdService>(), DescribePlayer, root.DataSaver, time);
            network.Loaded += reports.TrackFill;
            network.ImpressionSuccess += Service<AdImpressionTracker>().TrackImpression;
            return network;
        }

        // Fetches the very QZSDK that CreateTales is building, so it must not be called before
        // that service is finished. The last argument is true for a VIP or for at least one
        // payment: a count of 0 without VIP gives false, as does a missing user or missing
        // analytics data.
        Dictionary<string, string> DescribePlayer() => PlayerSegment.Describe(
            Service<QZSDK>().GetParameter, Service<IAttributionService>().InstallSource, root.Session.User is User { Profile: var profile } user && (user.Vip || profile.AnalyticsData is { PaymentCount: > 0 }));
    }

    /// <summary>
    /// Makes a new target at each read; the HTTP client and the tale server behind it are shared.
    /// </summary>
    private ClickTarget Clicks => new(Links, taleServer, static page => WebPage.Open(page));

    /// <summary>
    /// Anything but Granted counts as no.
    /// </summary>
    private bool MayBeKnown() => Service<IConsentService>().GetConsentStatus(ConsentServices.Tales) == ConsentStatus.Granted;

    private static async Task<bool> IsServerThere()
    {
        // Asks the server's empty route; the answer itself is ignored, and only success counts.
        var question = new ApiGetRequest(Http, OwnServer, new Route(""));
        await question.SendAsync();
        return question.HasSucceeded;
    }

    private static List<IRemoteLogger> RemoteLoggers(Config config)
    {
        // May stay empty: Loggly needs a URL that is neither null nor empty, and Slack needs
        // settings in the environment.
        var loggers = new List<IRemoteLogger>();
        if (config.GetConfigNode<LogHandlerConfigNode>() is { LogglyUrl.Length: > 0 } node) loggers.Add(new LogglyRemoteLogger(Http, node.LogglyUrl, node.LogglyToken));
        if (SlackConfig.FromEnvironment() is { } chat) loggers.Add(new SlackRemoteLogger((name, channel, text) => new SlackBot(Http, chat).SendMessage(name, channel, text), "exceptions"));
        return loggers;
    }

    /// <summary>
    /// Keyed by class name, so renaming a view changes its key. The values are functions, so a view
    /// and the services it needs are fetched only when it is wanted.
    /// </summary>
    private Dictionary<string, Func<IConsentView>> ConsentViews(Root root, Config config) => new()
    {
        [nameof(UsercentricsConsentView)] = () => new UsercentricsConsentView(root, Service<IEngineHostService>(), config.GetConfigNode<UsercentricsConfigNode>()),
        [nameof(AdvertisingIdentifierConsentView)] = () => new AdvertisingIdentifierConsentView(Service<IAdvertisingIdService>()),
    };

    /// <summary>
    /// Throws before Begin has set the initializer. A service that is not there comes back as null
    /// in spite of the return type, so callers rely on Requires.
    /// </summary>
    private T Service<T>() where T : class => initializer!.GetService<T>()!;
}
