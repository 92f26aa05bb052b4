using System.Globalization;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;
using Ostrel.Game.Services.Core.Configuration;
using Ostrel.Game.Services.Core.Privacy;
using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>Values that the server may change while the game runs, by name.</summary>
public sealed class QZSDKConfigNode : ConfigNode, IKeyedNode
{
    public static string ConfigKey => "QZSDK";

    public Dictionary<string, string> Parameters { get; set; } = [];
}

/// <summary>
/// Everything that shows tales unasked or for a reward, from both sources. The queue of the game's own server is there at once;
/// the advertising network begins when the player has answered what he agrees to.
/// </summary>
/// <param name="local">Values that came with the game.</param>
/// <param name="remote">Values of the server, which come first.</param>
/// <param name="consent">Knows whether the network may know the player.</param>
/// <param name="createProvider">Makes the network.</param>
/// <param name="tales">The other source.</param>
/// <param name="banner">Fills the place for banners.</param>
/// <param name="server">Has all tales.</param>
/// <param name="reports">Hear what becomes of tales.</param>
/// <param name="saver">Keeps that there are to be none.</param>
/// <param name="time">For delays.</param>
public sealed class QZSDK(
    QZSDKConfigNode local,
    IFirebaseRemoteConfigService remote,
    IConsentService consent,
    Func<IAdsProvider> createProvider,
    CrossPromoService tales,
    Func<Func<string, string>, BannerMechanism> banner,
    TaleServer server,
    AnalyticsTracker reports,
    IDataSaver saver,
    TimeProvider time) : ICoreService
{
    private const string NoAdsKey = "QZSDK_NO_ADS";
    private const string FirstSessionKey = "QZSDK_FIRST_SESSION";
    private const double DefaultDeeplinkWaitTime = 6;

    private readonly Dictionary<AdUnit, FullscreenMechanism> mechanisms = [];
    private bool isFirstSession;
    private bool isBeginning;
    private bool hasEnded;
    private bool isOffNow;

    /// <summary>For testers: what has just become of a tale.</summary>
    public event Action<string>? Happened;

    /// <summary>Null as long as the network has not begun.</summary>
    public IAdsProvider? AdsProvider { get; private set; }

    /// <summary>There from the first moment: who listens to a tale does not wait until all services have begun.</summary>
    public BannerMechanism Banner => field ??= banner(GetParameter);

    /// <summary>Neither banners nor tales that interrupt; those for a reward stay.</summary>
    public bool NoAds => isOffNow || saver.GetBool(NoAdsKey);

    /// <summary>What a tester wishes the servers of tales to be.</summary>
    public string Mood
    {
        get => server.Mood;
        set
        {
            server.Mood = value;
            Refill();
        }
    }

    /// <summary>Forgets all tales and fetches them anew.</summary>
    public void Refill()
    {
        tales.Refill();
        AdsProvider?.Refill();
    }

    public Task Initialize(CancellationToken cancel)
    {
        var queue = new CrossPromoTales(tales);
        foreach (var unit in (ReadOnlySpan<AdUnit>)[AdUnit.Rewarded, AdUnit.Interstitial]) mechanisms[unit] = new FullscreenMechanism(unit, queue, GetParameter, time);
        isFirstSession = !saver.HasKey(FirstSessionKey);
        saver.Save(FirstSessionKey, false);
        tales.Impression += ad => Note(ad, "has been seen");
        tales.Click += ad => Note(ad, "leads on");
        consent.ConsentChanged += OnConsentChanged;
        CheckAndInitProviders();
        return Task.CompletedTask;
    }

    public void Deinitialize()
    {
        hasEnded = true;
        consent.ConsentChanged -= OnConsentChanged;
        Banner.HideBanner();
        (AdsProvider as IDisposable)?.Dispose();
    }

    /// <summary>The server's value, else the one that came with the game, else an empty text.</summary>
    public string GetParameter(string key) => remote.RemoteConfig.GetValueOrDefault(key) is { Length: > 0 } value ? value : local.Parameters.GetValueOrDefault(key, "");

    /// <summary>Never while the services are still starting.</summary>
    public bool IsReady(AdUnit unit, string place = "") =>
        (unit == AdUnit.Rewarded || !NoAds) && mechanisms.TryGetValue(unit, out var mechanism) && mechanism.IsReady(place, withCP: unit == AdUnit.Rewarded);

    /// <param name="unit">Rewarded or Interstitial.</param>
    /// <param name="place">Where in the game.</param>
    /// <param name="onEnd">Always hears how it ended, once; at once, if there is nothing to tell.</param>
    public void Show(AdUnit unit, string place, Action<ShowResult> onEnd)
    {
        var covered = Banner.Cover();
        ShowResult? end = null;
        mechanisms[unit].Show(place, OnEnd);
        if (end == ShowResult.Failed) return;
        reports.TrackDisplay(unit, place);
        Happened?.Invoke($"{unit} is shown");

        void OnEnd(ShowResult result)
        {
            end = result;
            covered.Dispose();
            if (result == ShowResult.Failed) Exceptions.Watch(reports.TrackAdFail(unit, place));
            Happened?.Invoke($"{unit}: {result}");
            onEnd(result);
        }
    }

    public void ShowBanner()
    {
        if (!NoAds) Banner.ShowBanner();
    }

    /// <param name="permanent">Else until the game ends.</param>
    public void DisableAds(bool permanent)
    {
        isOffNow = true;
        if (permanent) saver.Save(NoAdsKey, true);
        Banner.HideBanner();
    }

    public void AllowAds()
    {
        isOffNow = false;
        saver.DeleteKey(NoAdsKey);
    }

    private void OnConsentChanged(ConsentType type)
    {
        AdsProvider?.SetConsent(MayBeKnown());
        CheckAndInitProviders();
    }

    private void Note(AdData ad, string what) => Happened?.Invoke($"{ad.Unit}: {(ad.Name.Length > 0 ? ad.Name : ad.Id)} {what}");

    private bool MayBeKnown() => consent.GetConsentStatus(ConsentServices.Tales) == ConsentStatus.Granted;

    /// <summary>Once, after the player's answer, whatever it is.</summary>
    private void CheckAndInitProviders()
    {
        reports.TrackNoTablet();
        if (isBeginning || consent.GetConsentStatus(ConsentServices.Tales) == ConsentStatus.Unknown) return;
        isBeginning = true;
        Exceptions.Watch(InitAds());
    }

    private async Task InitAds()
    {
        await WaitBeforeInitAdsProvider();
        if (hasEnded) return;
        AdsProvider = createProvider();
        AdsProvider.ImpressionSuccess += (ad, _) => Note(ad, string.Create(CultureInfo.InvariantCulture, $"has been seen and brings {ad.Revenue} dollars"));
        AdsProvider.SetConsent(MayBeKnown());
        foreach (var mechanism in mechanisms.Values) mechanism.AdsProvider = AdsProvider;
        AdsProvider.Initialize(GetParameter("manual_interstitial_caching") != "TRUE");
        Banner.AdsProvider = AdsProvider;
        Happened?.Invoke("The network begins");
    }

    /// <summary>The network may have to wait for the server's values, and leave new players alone for a while.</summary>
    private async Task WaitBeforeInitAdsProvider()
    {
        if (GetParameter("initialize_after_remote_config") == "TRUE" && !remote.IsRemoteConfigLoaded)
        {
            var answered = new TaskCompletionSource();
            remote.RemoteConfigLoadingSucceeded += _ => answered.TrySetResult();
            remote.RemoteConfigLoadingFailed += () => answered.TrySetResult();
            remote.FetchRemoteConfig();
            await answered.Task;
        }

        if (!isFirstSession || GetParameter("wait_for_deeplink") != "TRUE") return;
        var seconds = double.TryParse(GetParameter("deeplink_wait_time"), CultureInfo.InvariantCulture, out var wanted) ? wanted : DefaultDeeplinkWaitTime;
        await Task.Delay(TimeSpan.FromSeconds(seconds), time);
    }
}
