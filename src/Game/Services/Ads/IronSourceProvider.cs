using Ostrel.Game.Services.Core.Assets;
using Ostrel.Game.Services.Core.Privacy;
using Ostrel.Game.Services.CrossPromo;

namespace Ostrel.Game.Services.Ads;

/// <summary>
/// The advertising network, which the game's server plays. For each form it has one tale at a time, fetched with its file
/// before it is needed, and it shows only so many in an hour at one place.
/// </summary>
/// <param name="server">Where it is asked.</param>
/// <param name="network">Asks it, once for each try.</param>
/// <param name="assets">Brings the tales.</param>
/// <param name="banners">Shows the others.</param>
/// <param name="clicks">Leads to their pages.</param>
/// <param name="filter">Knows which would tell too much.</param>
/// <param name="advertisingId">By what the player may be known.</param>
/// <param name="describePlayer">Says more of him, if he may be known.</param>
/// <param name="saver">Counts tales for a reward.</param>
/// <param name="time">For pauses and hours.</param>
public sealed class IronSourceProvider(
    TaleServer server,
    NetworkHandler network,
    IAssetsService assets,
    BannerStand banners,
    ClickTarget clicks,
    LocalAdFilter filter,
    IAdvertisingIdService advertisingId,
    Func<Dictionary<string, string>> describePlayer,
    IDataSaver saver,
    TimeProvider time) : IAdsProvider, IDisposable
{
    /// <summary>On this device, of those that could be shown.</summary>
    public const string ShowedKey = "qzsdk_showed_video";

    /// <summary>Of them, those that the player has left before their end.</summary>
    public const string CanceledKey = "qzsdk_canceled_video";

    private const string Route = "/api/network";
    private const string BannerPlace = "banner";
    private const double LongestRetryPause = 60;

    private static readonly TimeSpan Hour = TimeSpan.FromHours(1);

    private readonly Dictionary<AdUnit, (AdData Ad, string File)> ready = [];
    private readonly Dictionary<AdUnit, string> last = [];
    private readonly HashSet<AdUnit> loading = [];
    private readonly Dictionary<string, Queue<long>> shown = [];
    private CancellationTokenSource ending = new();
    private int mostEachHour;
    private bool isInitialized;
    private bool interstitialCaching;
    private bool hasConsent;
    private bool isBannerWanted;

    /// <summary>One more tale of that unit lies ready.</summary>
    public event Action<AdUnit>? Loaded;

    public event Action<AdData, string>? ImpressionSuccess;

    public void Initialize(bool autoInterstitialCaching)
    {
        (isInitialized, interstitialCaching) = (true, autoInterstitialCaching);
        Exceptions.Watch(Load(AdUnit.Rewarded));
        if (autoInterstitialCaching) StartCachingInterstitial();
    }

    public void SetConsent(bool hasConsent) => this.hasConsent = hasConsent;

    public void StartCachingInterstitial() => Exceptions.Watch(Load(AdUnit.Interstitial));

    public void Refill()
    {
        ending.Cancel();
        ending = new();
        ready.Clear();
        loading.Clear();
        Initialize(interstitialCaching);
    }

    public bool IsReady(AdUnit unit, string place)
    {
        if (ready.ContainsKey(unit)) return !IsCapped(place);
        if (unit == AdUnit.Interstitial) StartCachingInterstitial();
        return false;
    }

    public void Show(AdUnit unit, string place, Action<ShowResult> onEnd)
    {
        if (!IsReady(unit, place) || !ready.Remove(unit, out var next))
        {
            onEnd(ShowResult.Failed);
            return;
        }

        if (TaleTeller.Tell(next.Ad, next.File, place, () => Exceptions.Watch(clicks.ExecuteClick(next.Ad, hasConsent)), OnEnd)) OnImpression(next.Ad, place);
        Exceptions.Watch(Load(unit));

        void OnEnd(ShowResult result)
        {
            if (unit == AdUnit.Rewarded && result != ShowResult.Failed) saver.Save(ShowedKey, saver.GetInt(ShowedKey) + 1);
            if (unit == AdUnit.Rewarded && result == ShowResult.Skipped) saver.Save(CanceledKey, saver.GetInt(CanceledKey) + 1);
            onEnd(result);
        }
    }

    public void ShowBanner()
    {
        isBannerWanted = true;
        if (ready.ContainsKey(AdUnit.Banner)) PutUpBanner();
        else Exceptions.Watch(Load(AdUnit.Banner));
    }

    public void HideBanner()
    {
        isBannerWanted = false;
        banners.Take(this);
    }

    public void Dispose()
    {
        ending.Cancel();
        ending.Dispose();
    }

    private void PutUpBanner()
    {
        ready.Remove(AdUnit.Banner, out var next);
        banners.Put(this, next.Ad, Task.FromResult<string?>(next.File), () => OnImpression(next.Ad, BannerPlace), () => Exceptions.Watch(clicks.ExecuteClick(next.Ad, hasConsent)));
    }

    private void OnImpression(AdData ad, string place)
    {
        if (!shown.TryGetValue(place, out var times)) shown[place] = times = [];
        times.Enqueue(time.GetTimestamp());
        ImpressionSuccess?.Invoke(ad, place);
    }

    private bool IsCapped(string place)
    {
        var times = shown.GetValueOrDefault(place);
        while (times?.TryPeek(out var first) == true && time.GetElapsedTime(first) > Hour) times.Dequeue();
        return (times?.Count ?? 0) >= mostEachHour;
    }

    /// <summary>Goes on until there is one; the pauses grow.</summary>
    private async Task Load(AdUnit unit)
    {
        var end = ending.Token;
        if (!isInitialized || ready.ContainsKey(unit) || !loading.Add(unit)) return;
        (AdData Ad, string File)? found;
        for (var attempt = 1; (found = await Fetch(unit, end)) is null; attempt++)
        {
            await network.Wait(TimeSpan.FromSeconds(Math.Min(Math.Pow(2, attempt * 0.5), LongestRetryPause)), end);
            if (end.IsCancellationRequested) return;
        }

        if (end.IsCancellationRequested) return;
        loading.Remove(unit);
        (ready[unit], last[unit]) = (found.Value, found.Value.Ad.Id);
        Loaded?.Invoke(unit);
        if (unit == AdUnit.Banner && isBannerWanted) PutUpBanner();
    }

    private async Task<(AdData Ad, string File)?> Fetch(AdUnit unit, CancellationToken end)
    {
        var query = new Query($"{unit}".ToLowerInvariant(), hasConsent ? await advertisingId.GetIdentifier() : IAdvertisingIdService.Nobody, last.GetValueOrDefault(unit, ""), [.. filter.Hidden], hasConsent ? filter.Heard : [], hasConsent ? describePlayer() : []);
        var (status, body) = await network.SendJsonPostAsyncNoRetries(await server.AddressOf("/", Route), query, end);
        if (status is not (>= 200 and < 300) || QueueJson.Read<Answer>(body) is not { } answer) return null;
        mostEachHour = answer.MostEachHour;
        if (answer.Tale is not { Id: not null, File: not null } tale) return null;
        var file = await AdAssets.Bring(assets, tale.File);
        return file.Path is { } path ? (new AdData(unit, tale.Id, tale.Title ?? "", [new QueueAsset(tale.File)]) { WebUrl = tale.Page, Revenue = tale.Revenue }, path) : null;
    }

    private sealed record Query(string Unit, string Idfa, string Last, IReadOnlyCollection<string> Hidden, IReadOnlyCollection<string> Heard, Dictionary<string, string> Segment);

    private sealed record Answer(int MostEachHour, OfferedTale? Tale);

    private sealed record OfferedTale(string? Id, string? Title, string? File, string? Page, double? Revenue);
}
