/*
 * Finds a file for a resource name or an address, downloading only when no copy on the device is
 * new enough. Choose turns a resource name into a cache key and a variant, while an address gets
 * its key from AssetCache. Both ways meet in Get, which answers from the cache or joins the
 * transfer running for that key. Fetch downloads, stores and then removes the transfer. The
 * dictionary of transfers has no lock, so callers and continuations need to share one thread.
 */
using Ostrel.Game.Services.Core.Configuration;
using Ostrel.Game.Services.Core.Files;

namespace Ostrel.Game.Services.Core.Assets;

/// <inheritdoc cref="IAssetsService"/>
/// <param name="config">Tells servers and resources.</param>
/// <param name="cache">Where files stay.</param>
/// <param name="downloader">Brings them.</param>
/// <param name="ownServer">The game's server, once it can be asked.</param>
/// <param name="shipped">Finds a file that came with the game, and no other.</param>
public sealed class AssetsService(Config config, AssetCache cache, FileDownloader downloader, Func<Task<string>> ownServer, Func<string, string?> shipped) : ICoreService, IAssetsService
{
    private readonly AssetsConfigNode node = config.GetConfigNode<AssetsConfigNode>();
    private readonly List<string> defaultVariants = [];
    private readonly Dictionary<string, Transfer> transfers = [];

    public Task Initialize(CancellationToken cancel)
    {
        var known = from resource in node.Resources
                    from variant in resource.GetVariants()
                    select AssetCache.KeyOf(resource, variant);
        var keys = known.ToHashSet();
        var retention = TimeSpan.FromDays(node.TemporaryResourcesRetention);
        // The keys are collected beforehand, so the worker thread does not read the configuration.
        // The sweep also deletes half-arrived files, so it should end before the first download
        // starts. The token can stop it only before it begins.
        return Task.Run(() => cache.Sweep(keys, retention), cancel);
    }

    public void Deinitialize()
    {
        defaultVariants.Clear();
        // Cancelling can let Fetch run on and remove its entry, so the loop goes over a copy.
        foreach (var transfer in transfers.Values.ToArray()) transfer.Cancel.Cancel();
    }

    public void AddDefaultVariant(string identifier) => defaultVariants.Add(identifier);

    public bool IsResourceUpToDate(string resource, string? variant = null)
    {
        var (key, wanted) = Choose(resource, variant);
        return ShippedCopy(wanted) is not null || cache.Find(key, wanted.RequiredVersion) is not null;
    }

    public AssetsResourceVariant FindVariant(string resource, string? variant = null) => Choose(resource, variant).Variant;

    public Task<AssetFile> DownloadResource(string resource, string? variant = null, IProgress<float>? progress = null)
    {
        var (key, wanted) = Choose(resource, variant);
        // A shipped copy that is new enough wins, even over a newer one in the cache.
        if (ShippedCopy(wanted) is { } copy) return Task.FromResult(Here(copy, progress));
        return Get(key, wanted.RequiredVersion, AssetCache.CombineUri(node.GetServerConfig(wanted)?.Url ?? "", wanted.ServerRelativePath), progress);
    }

    public void CancelDownload(string resource, string? variant = null)
    {
        if (transfers.TryGetValue(Choose(resource, variant).Key, out var transfer)) transfer.Cancel.Cancel();
        else Log.Warning($"There is no asset download request being active for the resource: {resource}{(variant is null ? "" : $" with variant {variant}")}.");
    }

    /// <summary>
    /// Removes only the cached copy; one shipped with the game can still answer the next request.
    /// </summary>
    public void DeleteCachedResource(string resource, string? variant = null) => cache.Delete(Choose(resource, variant).Key);

    public Task<AssetFile> DownloadTemporaryResource(string url, uint version, IProgress<float>? progress = null) => Get(AssetCache.KeyOf(url), version, url, progress);

    public bool IsTemporaryResourceUpToDate(string url, uint version) => cache.Find(AssetCache.KeyOf(url), version) is not null;

    public void DeleteTemporaryResource(string url) => cache.Delete(AssetCache.KeyOf(url));

    private (string Key, AssetsResourceVariant Variant) Choose(string resource, string? variant)
    {
        var found = node.FindResource(resource);
        // Without a variant name, the first configured variant that is in defaultVariants wins, so
        // the configuration's order decides, not that of the AddDefaultVariant calls. Resource
        // "poster" in variant "small" gets the key "AssetBundles/poster/small".
        var chosen = variant is null ? found.GetVariant(defaultVariants) : found.GetVariant(variant);
        return (AssetCache.KeyOf(found, chosen), chosen);
    }

    /// <summary>
    /// With required version 3, a shipped version 2 is passed over, while 3 or 4 is taken if the
    /// file is found.
    /// </summary>
    private string? ShippedCopy(AssetsResourceVariant variant) =>
        variant.StreamingAssetsPath.Length > 0 && variant.VersionInStreamingAssets >= variant.RequiredVersion ? shipped(variant.StreamingAssetsPath) : null;

    private static AssetFile Here(string file, IProgress<float>? progress)
    {
        progress?.Report(1);
        return new AssetFile(file);
    }

    private Task<AssetFile> Get(string key, uint version, string url, IProgress<float>? progress)
    {
        if (cache.Find(key, version) is { } file) return Task.FromResult(Here(file, progress));
        if (!transfers.TryGetValue(key, out var transfer))
        {
            transfers[key] = transfer = new Transfer();
            transfer.End = Fetch(key, version, url, transfer);
        }

        // Someone who joins a running transfer hears only the reports that follow.
        if (progress is not null) transfer.Progressed += progress.Report;
        return transfer.End;
    }

    private async Task<AssetFile> Fetch(string key, uint version, string url, Transfer transfer)
    {
        // Whoever asks next in this frame finds the transfer.
        await Task.Yield();
        try
        {
            if (await AddressOf(url) is not { } address) return AssetFile.Failed(AssetsRequestStatusCode.BadWebRequest, $"Invalid url `{url}`.");
            var download = await downloader.Download(
                address, cache.ArrivalPathOf(key), TimeSpan.FromMilliseconds(node.Timeout), overwrite: true, transfer, transfer.Cancel.Token);
            // The download lands on the arrival path and Keep replaces the old entry only now, so
            // a failed transfer leaves an older copy in place.
            if (download.IsSuccessful) return new AssetFile(cache.Keep(key, version, download.MediaType));
            Log.Warning($"{url} did not come: {download.Error}");
            return AssetFile.Failed(AssetsRequestStatusCode.AnalyzeFileDownloaderStatusCode(download.StatusCode), download.Error);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"{url} could not be kept: {error.Message}");
            return AssetFile.Failed(AssetsRequestStatusCode.ResourceSaveFailed);
        }
        finally
        {
            // Runs on every way out, so a failed key can be asked for again. The entry goes first,
            // so nobody finds a transfer whose token source is already disposed.
            transfers.Remove(key);
            transfer.Cancel.Dispose();
        }
    }

    private async Task<Uri?> AddressOf(string url)
    {
        if (url.StartsWith('/')) url = AssetCache.CombineUri(await ownServer(), url);
        return Uri.TryCreate(url, UriKind.Absolute, out var address) && address.Scheme is "http" or "https" ? address : null;
    }

    /// <summary>A file on its way, and who waits for it.</summary>
    private sealed class Transfer : IProgress<float>
    {
        public event Action<float>? Progressed;

        public CancellationTokenSource Cancel { get; } = new();

        public Task<AssetFile> End { get; set; } = null!;

        public void Report(float value) => Progressed?.Invoke(value);
    }
}
