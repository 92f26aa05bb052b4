using System.Text.Json;
using Ostrel.Engine.Scenes;
using Ostrel.Game.Sdk.Core;
using Ostrel.Game.Sdk.Core.Assets;
using Ostrel.Game.Sdk.Core.Configuration;
using Ostrel.Game.Sdk.Core.Metadata;

namespace Ostrel.Game.Sdk.CrossPromo;

/// <summary>
/// Has a queue of tales for every form in which they appear, fills it from the queue server, and tells that server which
/// were shown and which led further.
/// </summary>
/// <param name="config">Where the queues are and how many tales lie ready.</param>
/// <param name="assets">Brings their files.</param>
/// <param name="host">The game's frames.</param>
/// <param name="network">Asks the server.</param>
/// <param name="ownServer">The game's server, once it can be asked.</param>
/// <param name="openPage">Shows a page in the browser; whether it could.</param>
/// <param name="time">For pauses between tries.</param>
public sealed class CrossPromoService(
    Config config, IAssetsService assets, IEngineHostService host, NetworkHandler network, Func<Task<string>> ownServer, Func<string, bool> openPage, TimeProvider time) : ICoreService, IDisposable
{
    private const float PrefetchPause = 5;
    private const string QueueRoute = "/api/runtime/queue";
    private const string MoreGamesRoute = "/api/runtime/MoreGamesQueue";

    private static readonly TimeSpan RetryPause = TimeSpan.FromMinutes(1);

    private readonly CancellationTokenSource ending = new();
    private readonly Dictionary<AdUnit, AdQueue> queues = [];
    private readonly HashSet<string> clicked = [];
    private readonly HashSet<AdData> loaded = [];
    private CrossPromoConfigNode node = new();
    private AdAssets files = null!;
    private SceneTask? prefetching;

    /// <summary>One more tale of that unit lies ready.</summary>
    public event Action<AdUnit>? Loaded;

    /// <summary>Whether the player has won a mission: some tales would tell too much before.</summary>
    public Func<string, bool> HasWon { get; set; } = static _ => false;

    /// <summary>Whether the player agrees to being counted.</summary>
    public Func<bool> MayCount { get; set; } = static () => false;

    /// <summary>The page with all tales; null as long as the server has told none.</summary>
    public string? MoreGamesUrl { get; private set; }

    public Task Initialize(CancellationToken cancel)
    {
        node = config.GetConfigNode<CrossPromoConfigNode>();
        if (node.QueueServerUrl.Length == 0)
        {
            Log.Error("Could not initialize Cross-Promotion service. The waterfall source is not set!");
            return Task.CompletedTask;
        }

        files = new AdAssets(assets, node.MaximumConcurrentDownloads, time);
        _ = FillQueues();
        return Task.CompletedTask;
    }

    public void Deinitialize()
    {
        ending.Cancel();
        prefetching?.Stop();
        queues.Clear();
        files?.Dispose();
    }

    public void Dispose() => ending.Dispose();

    public bool IsAdAvailable(AdUnit unit) => GetAd(unit) is not null;

    /// <summary>The next tale of the unit with its file, or null.</summary>
    public AdData? GetAd(AdUnit unit) => queues.GetValueOrDefault(unit)?.Next;

    /// <summary>All tales of the unit that may be told, also those whose files are still to come.</summary>
    public IReadOnlyList<AdData> GetAllAds(AdUnit unit) => [.. (queues.GetValueOrDefault(unit)?.Ads ?? []).Where(CanBeTold)];

    /// <summary>The file that shows the tale, brought here if need be; null when it cannot be had.</summary>
    public async Task<string?> GetFile(AdData ad) => files.PathOf(ad.CurrentContent.Url) ?? (await assets.DownloadTemporaryResource(ad.CurrentContent.Url, AdAssets.ResourceVersion)).Path;

    /// <summary>The player has seen it.</summary>
    public void ExecuteImpression(AdData ad)
    {
        foreach (var url in ad.ImpressionUrls) _ = Report(url, ad.CurrentContent);
    }

    /// <summary>It has had its turn; the next one's.</summary>
    public void Advance(AdUnit unit, AdData ad)
    {
        if (!queues.TryGetValue(unit, out var queue)) return;
        queue.Advance(ad);
        queue.Prefetch(node.AdsDownloadedInAdvance);
    }

    /// <summary>The player wants to read on.</summary>
    /// <returns>Whether a page has opened.</returns>
    public async Task<bool> ExecuteClick(AdData ad)
    {
        if (clicked.Add(ad.Id))
        {
            foreach (var url in ad.ClickUrls) _ = Report(url, ad.CurrentContent);
        }

        return ad.WebUrl is { Length: > 0 } page && openPage(await AddressOf(page));
    }

    public async Task<bool> ShowMoreGames() => MoreGamesUrl is { } page && openPage(await AddressOf(page));

    private async Task FillQueues()
    {
        var query = new CrossPromoWaterfallQuery
        {
            ProductId = "ostrel",
            UserCountry = SystemLocale.Current.Region,
            Resolution = new CrossPromoScreenResolution(1280, 720),
            AdUnits = [.. AdUnits.All.Values.Select(static unit => unit.Name)],
        };
        List<CrossPromoQueue>? found;
        while ((found = (await Ask<CrossPromoWaterfallResponse>(QueueRoute, query))?.Queues) is null)
        {
            // An answer that makes no sense today may make some in a minute.
            if (ending.IsCancellationRequested) return;
            await Task.Delay(RetryPause, time);
        }

        foreach (var (unit, names) in AdUnits.All)
        {
            var items = found.Find(queue => queue?.AdUnit == names.Name)?.Queue ?? [];
            queues[unit] = new AdQueue([.. items.Select(item => Convert(item, unit)).OfType<AdData>()], files, CanBeTold);
        }

        MoreGamesUrl = (await Ask<MoreGamesResponse>(MoreGamesRoute, query))?.HtmlUrl;
        if (!ending.IsCancellationRequested) prefetching = host.StartTask(KeepFilesReady());
    }

    private IEnumerator<Wait> KeepFilesReady()
    {
        while (true)
        {
            foreach (var (unit, queue) in queues)
            {
                queue.Prefetch(node.AdsDownloadedInAdvance);
                if (queue.Next is { } ready && loaded.Add(ready)) Loaded?.Invoke(unit);
            }

            yield return Wait.RealSeconds(PrefetchPause);
        }
    }

    /// <summary>An item without a file for the unit is left out.</summary>
    private static AdData? Convert(QueueItem? item, AdUnit unit)
    {
        var (_, format, otherFormat) = AdUnits.All[unit];
        var contents = Of(format);
        if (contents.Count == 0) contents = Of(otherFormat);
        if (item is null || contents.Count == 0)
        {
            Log.Warning($"The entry does not have video content! The entry will be skipped. ProductName: {item?.ProductName}. ProductId: {item?.ProductId} ");
            return null;
        }

        return new AdData(item.ProductId, item.ProductName, contents)
        {
            WebUrl = item.ClickTargets?.Web?.Url,
            ImpressionUrls = Links(item.Analytics?.OnImpression),
            ClickUrls = Links(item.Analytics?.OnClick),
            Revenue = item.Revenue,
        };

        List<QueueAsset> Of(string wanted) => [.. (item?.Assets ?? []).Where(asset => wanted.Equals(asset?.AdUnitFormat, StringComparison.OrdinalIgnoreCase) && asset.Url is { Length: > 0 })];

        static List<string> Links(List<CrossPromoAnalyticsItem>? items) => [.. (items ?? []).Select(static link => link?.Uri).OfType<string>()];
    }

    private async Task<T?> Ask<T>(string route, object query) where T : class
    {
        try
        {
            var server = node.QueueServerUrl.StartsWith('/') ? await ownServer() : node.QueueServerUrl;
            return await network.SendJsonPostAsync(new Uri(new Uri(server), route), query, ending.Token) is { Length: > 0 } answer
                ? JsonSerializer.Deserialize<T>(answer, QueueJson.Format)
                : null;
        }
        catch (Exception error) when (error is JsonException or IOException or UriFormatException)
        {
            Log.Error($"The queue server's answer cannot be read: {error.Message}");
            return null;
        }
    }

    private bool CanBeTold(AdData ad) => !node.ToldAfter.TryGetValue(ad.Id, out var mission) || HasWon(mission);

    private async Task Report(string link, QueueAsset content)
    {
        if (!MayCount()) return;
        var address = await AddressOf(link);
        var joint = address.Contains('?', StringComparison.Ordinal) ? '&' : '?';
        var complete = $"{address}{joint}af_ad_id={Uri.EscapeDataString(content.AssetId)}&af_ad={Uri.EscapeDataString(content.OriginalName)}";
        if (Uri.TryCreate(complete, UriKind.Absolute, out var url) && url.Scheme is "http" or "https") await network.SendGetAsync(url, ending.Token);
    }

    private async Task<string> AddressOf(string link) => link.StartsWith('/') ? AssetCache.CombineUri(await ownServer(), link) : link;
}
