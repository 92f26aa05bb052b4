using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Assets;
using Ostrel.Game.Services.Core.Privacy;

namespace Ostrel.Game.Services.CrossPromo;

/// <summary>
/// Has a queue of tales for every form in which they appear and every place with tales of its own, fills it from a queue
/// server, and tells who wants to know which were seen and which led further.
/// </summary>
/// <param name="node">How many tales lie ready, and of what.</param>
/// <param name="source">Has the queues; null: there are no tales.</param>
/// <param name="targets">Hear of what was seen, in this order, until one has understood.</param>
/// <param name="clicks">Leads on.</param>
/// <param name="assets">Brings the files.</param>
/// <param name="filter">Knows what the player has heard, and what he may hear.</param>
/// <param name="advertisingId">By what he may be known.</param>
/// <param name="host">The game's frames.</param>
/// <param name="time">For pauses between tries.</param>
public sealed class CrossPromoService(
    CrossPromoConfigNode node,
    IWaterfallsSource? source,
    IReadOnlyList<IImpressionTarget> targets,
    ClickTarget clicks,
    IAssetsService assets,
    IAdFilter filter,
    IAdvertisingIdService advertisingId,
    IEngineHostService host,
    TimeProvider time) : ICoreService, IDisposable
{
    private const float PrefetchPause = 5;

    private static readonly TimeSpan FirstRetryPause = TimeSpan.FromMinutes(1);
    private static readonly TimeSpan LongestRetryPause = TimeSpan.FromHours(1);

    private readonly Dictionary<(AdUnit Unit, string Placement), AdQueue> queues = [];
    private readonly HashSet<AdData> loaded = [];
    private readonly HashSet<string> icons = [];
    private readonly HashSet<string> seenOnShelf = [];
    private readonly AdAssets files = new(assets, node.MaximumConcurrentDownloads, time);
    private CancellationTokenSource filling = new();
    private bool hasIntroduced;
    private SceneTask? prefetching;

    /// <summary>One more tale of that unit lies ready.</summary>
    public event Action<AdUnit>? Loaded;

    /// <summary>The player has seen one, whether he may be counted or not.</summary>
    public event Action<AdData>? Impression;

    /// <summary>He wants to read on.</summary>
    public event Action<AdData>? Click;

    /// <summary>Whether the player agrees to being counted.</summary>
    public Func<bool> MayCount { get; set; } = static () => false;

    public CrossPromoConfigNode ConfigNode => node;

    /// <summary>Null as long as the server has none.</summary>
    public MoreGames? Shelf { get; private set; }

    public Task Initialize(CancellationToken cancel)
    {
        if (source is null) Log.Error($"Could not initialize Cross-Promotion service. The waterfall source \"{node.WaterfallsSource}\" is unknown!");
        else Exceptions.Watch(FillQueues(source, filling.Token));
        advertisingId.ConsentStatusChanged += IntroduceAnew;
        return Task.CompletedTask;
    }

    public void Deinitialize()
    {
        advertisingId.ConsentStatusChanged -= IntroduceAnew;
        filling.Cancel();
        prefetching?.Stop();
        queues.Clear();
        files.Dispose();
    }

    public void Dispose() => filling.Dispose();

    /// <summary>Forgets all tales and asks for them anew.</summary>
    public void Refill()
    {
        filling.Cancel();
        filling = new();
        queues.Clear();
        Shelf = null;
        if (source is not null) Exceptions.Watch(FillQueues(source, filling.Token));
    }

    public bool IsAdAvailable(AdUnit unit, string? placement = null) => GetAd(unit, placement) is not null;

    /// <summary>The next tale of the unit whose file is here, or null. A place without tales of its own has those for all.</summary>
    public AdData? GetAd(AdUnit unit, string? placement = null) => QueueOf(unit, placement)?.Next;

    /// <summary>A tale that no icon on the screen shows yet. It has had its turn then.</summary>
    /// <param name="except">The tale that is being told.</param>
    public AdData? TakeIcon(string? except)
    {
        if (QueueOf(AdUnit.InteractiveIcon, null)?.Find(ad => ad.Id != except && !icons.Contains(ad.Id)) is not { } icon) return null;
        icons.Add(icon.Id);
        Advance(icon);
        return icon;
    }

    /// <summary>The icon has gone from the screen.</summary>
    public void GiveBackIcon(AdData icon) => icons.Remove(icon.Id);

    /// <summary>All tales of the unit that may be told, also those whose files are still to come.</summary>
    public IReadOnlyList<AdData> GetAllAds(AdUnit unit) => [.. (QueueOf(unit, null)?.Ads ?? []).Where(filter.CanShowAd)];

    /// <summary>The file that shows the tale whose turn it is, brought here if need be; null when it cannot be had.</summary>
    public Task<string?> GetFile(AdData ad) => files.Get(ad.CurrentContent.Url);

    public bool IsHeard(AdData ad) => filter.IsHeard(ad);

    /// <summary>The player has heard it to its end.</summary>
    public void Remember(AdData ad) => filter.Remember(ad);

    /// <summary>It is its turn; the next time it is another one's.</summary>
    public void Advance(AdData ad)
    {
        if (QueueOf(ad.Unit, ad.Placement) is not { } queue) return;
        queue.Advance(ad);
        queue.Prefetch(node.Of(ad.Unit).AdsDownloadedInAdvance);
    }

    /// <summary>The player has seen it.</summary>
    public void ExecuteImpression(AdData ad)
    {
        Impression?.Invoke(ad);
        if (MayCount() && ad.ImpressionUrls.Count > 0) Exceptions.Watch(Tell());

        async Task Tell()
        {
            var (idfa, end) = (await advertisingId.GetIdentifier(), filling.Token);
            foreach (var target in targets)
            {
                if (await target.ExecuteImpression(ad, idfa, end)) return;
            }
        }
    }

    /// <summary>The player has seen it on the shelf, which counts each tale once.</summary>
    public void ExecuteShelfImpression(AdData ad)
    {
        if (Shelf?.Tales.GetValueOrDefault(ad.Id) is { } entry && seenOnShelf.Add(ad.Id)) ExecuteImpression(entry);
    }

    /// <summary>The player wants to read on.</summary>
    /// <returns>Whether a page has opened.</returns>
    public Task<bool> ExecuteClick(AdData ad)
    {
        Click?.Invoke(ad);
        return clicks.ExecuteClick(ad, MayCount());
    }

    /// <summary>The same on the shelf.</summary>
    public Task<bool> ExecuteShelfClick(AdData ad) => ExecuteClick(Shelf?.Tales.GetValueOrDefault(ad.Id) ?? ad);

    /// <summary>All tales in the browser. Whoever may be known finds there which he has heard, and his clicks count.</summary>
    public Task<bool> ShowMoreGames()
    {
        if (Shelf is not { } shelf) return Task.FromResult(false);
        var heard = MayCount() ? $"&heard={string.Join(',', shelf.Tales.Values.Where(filter.IsHeard).Select(static tale => Uri.EscapeDataString(tale.Id)))}" : "";
        return clicks.ExecuteClick(new AdData(AdUnit.MoreGames, "", "", [new QueueAsset("")]) { WebUrl = shelf.Page + heard }, mayCount: false);
    }

    private AdQueue? QueueOf(AdUnit unit, string? placement) =>
        placement is not null && queues.TryGetValue((unit, placement), out var own) ? own : queues.GetValueOrDefault((unit, node.Of(unit).DefaultPlacementIdentifier));

    /// <summary>Those who have the tales know the player by another number from now on, or by none. Until he has answered it is none.</summary>
    private void IntroduceAnew(ConsentStatus status)
    {
        if (hasIntroduced) Refill();
    }

    private async Task FillQueues(IWaterfallsSource server, CancellationToken end)
    {
        var idfa = await advertisingId.GetIdentifier();
        hasIntroduced = true;
        AdUnit[] units = [.. Enum.GetValues<AdUnit>().Where(unit => unit != AdUnit.MoreGames && node.Of(unit).IsWanted)];
        IReadOnlyList<AdData>? found;
        for (var pause = FirstRetryPause; (found = await server.Query(units, idfa, end)) is null; pause = pause * 2 < LongestRetryPause ? pause * 2 : LongestRetryPause)
        {
            // An answer that makes no sense today may make some in a minute, or after lunch.
            if (end.IsCancellationRequested) return;
            await Task.Delay(pause, time, CancellationToken.None);
        }

        if (end.IsCancellationRequested) return;
        foreach (var queue in found.GroupBy(static ad => (ad.Unit, ad.Placement))) queues[queue.Key] = new AdQueue([.. queue], files, filter);
        prefetching ??= host.StartTask(KeepFilesReady());
        if (!node.MoreGamesConfiguration.IsWanted) return;
        var shelf = await server.QueryForMoreGames(idfa, end);
        if (!end.IsCancellationRequested) Shelf = shelf;
    }

    private IEnumerator<Wait> KeepFilesReady()
    {
        while (true)
        {
            foreach (var ((unit, _), queue) in queues)
            {
                queue.Prefetch(node.Of(unit).AdsDownloadedInAdvance);
                if (queue.Next is { } ready && loaded.Add(ready)) Loaded?.Invoke(unit);
            }

            yield return Wait.RealSeconds(PrefetchPause);
        }
    }
}
