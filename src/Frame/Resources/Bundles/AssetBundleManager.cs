namespace Ostrel.Frame.Resources.Bundles;

/// <summary>Where a bundle or an asset in one is found.</summary>
/// <param name="BundleName">The bundle.</param>
/// <param name="AssetName">What was asked for; of an asset its whole name.</param>
/// <param name="Cached">It need not be downloaded.</param>
/// <param name="Local">The copy that came with the game is meant.</param>
/// <param name="Manifest">Of that copy.</param>
public sealed record AssetBundleResult(string BundleName, string AssetName, bool Cached, bool Local, ManifestEntry? Manifest);

/// <summary>How far downloading all bundles has come, in bytes.</summary>
public readonly record struct DownloadAllABProgress(string ABName, long BytesDownloaded, long TotalBytesToDowload);

/// <summary>Brings a file to a path; tells what went wrong, or null.</summary>
public delegate Task<string?> BundleTransfer(string address, string path, IProgress<float>? progress, CancellationToken cancel);

/// <summary>
/// The bundles that came with the game and those of the server: which copy to take, which are still to come, and which are
/// open. Who asks for a bundle on its way waits for the same transfer.
/// </summary>
/// <param name="localFolder">With the bundles that came with the game.</param>
/// <param name="remoteUrl">Of the server's bundles.</param>
/// <param name="cacheFolder">Keeps what was downloaded.</param>
/// <param name="transfer">Brings a file.</param>
public sealed class AssetBundleManager(string localFolder, string remoteUrl, string cacheFolder, BundleTransfer transfer) : IDisposable
{
    /// <summary>Before the names of the files of a set that has not wholly come: until then the one before it is played.</summary>
    private const string Coming = "next-";

    private static readonly BaseLog Log = Logging.Get("assetBundleManager");

    private readonly Dictionary<string, AssetBundle> open = [];
    private readonly Dictionary<string, Task<string?>> transfers = [];
    private CancellationTokenSource stopping = new();
    private BundleCatalogue local = BundleCatalogue.Empty;
    private BundleCatalogue remote = BundleCatalogue.Empty;
    private string remoteSet = "";

    public static string PlatformFolder { get; } = OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "OSX" : "Linux";

    /// <summary>Of both sides.</summary>
    public IEnumerable<string> BundleNames => local.Manifest.Keys.Union(remote.Manifest.Keys);

    public IDownloadGroupResolver DownloadGroupResolver { get; set; } = new AllGroupsAtOnce();

    /// <summary>How much of all that is downloaded together has come so far.</summary>
    public long BytesDownloaded { get; private set; }

    public void Dispose()
    {
        UnloadAllBundles();
        stopping.Cancel();
        stopping.Dispose();
    }

    /// <summary>Without readable files there are none.</summary>
    public void InitAssetBundlesFromPackagedData()
    {
        try
        {
            local = BundleCatalogue.Read(Path.Combine(localFolder, BundleCatalogue.ManifestName), Path.Combine(localFolder, BundleCatalogue.InfoFile)).BuiltIn();
        }
        catch (InvalidDataException error)
        {
            Log.Warning(error.Message);
            local = BundleCatalogue.Empty;
        }
    }

    /// <summary>What came from the server in earlier runs. A set counts when all of its first group is here: half of the new beside half of the old fits nowhere.</summary>
    public void InitAssetBundlesFromCache()
    {
        if (!File.Exists(CachePath(BundleCatalogue.InfoFile))) return;
        try
        {
            remote = BundleCatalogue.Read(CachePath(BundleCatalogue.ManifestName), CachePath(BundleCatalogue.InfoFile));
        }
        catch (InvalidDataException error)
        {
            Log.Warning(error.Message);
        }

        if (GetAssetBundlesForUpdate(new DownloadGroupResolver(static () => false)).Count > 0) remote = BundleCatalogue.Empty;
    }

    /// <summary>Asks the server which bundles it has for this build.</summary>
    /// <returns>What went wrong, or null.</returns>
    public async Task<string?> DownloadCatalogue(int appCode)
    {
        var list = CachePath(VersionCompatibility.FileName);
        if (await Fetch(Extensions.Combine(remoteUrl, VersionCompatibility.FileName), list) is { } failure) return failure;
        var versions = new VersionCompatibility();
        versions.Load((await File.ReadAllTextAsync(list)).Trim());
        if (versions.GetAssetBundleCodeFor(appCode) is not { } code) return $"No compatible assetBundle found for appCode {appCode}";

        var set = Extensions.Combine(remoteUrl, $"{code}/{PlatformFolder}");
        var (manifest, infos) = (CachePath(Coming + BundleCatalogue.ManifestName), CachePath(Coming + BundleCatalogue.InfoFile));
        if (await Fetch(Extensions.Combine(set, PlatformFolder), manifest) is { } noManifest) return noManifest;
        if (await Fetch(Extensions.Combine(set, BundleCatalogue.InfoFile), infos) is { } noInfos) return noInfos;
        try
        {
            (remote, remoteSet) = (BundleCatalogue.Read(manifest, infos), set);
            return null;
        }
        catch (InvalidDataException error)
        {
            return error.Message;
        }
    }

    /// <summary>By a bundle's name or, unless only bundles are meant, by the end of an asset's name.</summary>
    public AssetBundleResult? ExistsAssetBundle(string resourceName, bool assetBundleOnly = false)
    {
        var (isLocal, isRemote) = (local.Manifest.ContainsKey(resourceName), remote.Manifest.ContainsKey(resourceName));
        if (isLocal || isRemote) return Choose(isLocal ? (resourceName, resourceName) : null, isRemote ? (resourceName, resourceName) : null);
        return assetBundleOnly ? null : Choose(local.FindAsset(resourceName), remote.FindAsset(resourceName));

        // The server's copy wins when it differs and is here.
        AssetBundleResult? Choose((string Bundle, string Asset)? own, (string Bundle, string Asset)? servers)
        {
            if (servers is var (newer, newerAsset) && (own is null || HashOf(remote, newer) != HashOf(local, own.Value.Bundle) && IsRemoteAssetBundleCached(newer)))
                return new(newer, newerAsset, IsRemoteAssetBundleCached(newer), Local: false, remote.Manifest.GetValueOrDefault(newer));
            return own is var (bundle, asset) ? new(bundle, asset, Cached: local.Manifest.ContainsKey(bundle), Local: true, local.Manifest.GetValueOrDefault(bundle)) : null;
        }
    }

    /// <summary>With everything that it needs.</summary>
    public bool IsRemoteAssetBundleCached(string name) =>
        remote.Manifest.TryGetValue(name, out var bundle) && bundle.Dependencies.Prepend(name).All(part => File.Exists(RemotePath(part)));

    /// <summary>What the server has newer than this device, as far as it may come already.</summary>
    public IReadOnlyList<string> GetAssetBundlesForUpdate(IDownloadGroupResolver? resolver = null) =>
    [
        .. from name in remote.Manifest.Keys
           where !IsRemoteAssetBundleCached(name) && (resolver ?? DownloadGroupResolver).CanBeDownloaded(remote.Infos.GetValueOrDefault(name)) && HashOf(remote, name) != HashOf(local, name)
           select name,
    ];

    /// <summary>Opens a bundle and what it needs; null when it is not to be had. A damaged one comes anew, or the copy that came with the game takes its place.</summary>
    public async Task<AssetBundle?> LoadBundle(string name, bool onlyIfCached = false, IProgress<float>? progress = null)
    {
        if (ExistsAssetBundle(name, assetBundleOnly: true) is not { } found || onlyIfCached && !found.Cached)
        {
            Log.Warning($"There is no asset bundle {name}{(onlyIfCached ? " on this device" : "")}");
            return null;
        }

        var catalogue = found.Local ? local : remote;
        foreach (var part in catalogue.Manifest[name].Dependencies.Append(name))
        {
            if (open.ContainsKey(part)) continue;
            if (!found.Local && await Bring(part, progress, onlyIfCached) is { } failure)
            {
                Log.Error($"The asset bundle {part} did not come: {failure}");
                return local.Manifest.ContainsKey(name) ? await LoadBundle(name, onlyIfCached, progress) : null;
            }

            // Somebody else may have opened it meanwhile.
            if (!open.ContainsKey(part)) open[part] = new AssetBundle(part, found.Local ? Path.Combine(localFolder, part) : RemotePath(part));
        }

        return open[name];
    }

    /// <summary>Downloads everything that is newer; nothing stays open.</summary>
    /// <returns>The bundles that did not come.</returns>
    public async Task<IReadOnlyList<string>> DownloadAllAssetBundles(Action<DownloadAllABProgress>? progress = null, int parallelDownloads = 1)
    {
        var names = GetAssetBundlesForUpdate();
        var (failed, done, total) = (new List<string>(), 0L, names.Sum(SizeOf));
        using var places = new SemaphoreSlim(parallelDownloads);
        await Task.WhenAll(names.Select(Download));
        if (failed.Count == 0) Settle();
        return failed;

        async Task Download(string name)
        {
            await places.WaitAsync();
            try
            {
                if (await Bring(name, new Part(part => Tell(name, done + (long)(part * SizeOf(name))))) is not null) failed.Add(name);
                done += SizeOf(name);
                Tell(name, done);
            }
            finally
            {
                places.Release();
            }
        }

        void Tell(string name, long bytes)
        {
            BytesDownloaded = bytes;
            progress?.Invoke(new DownloadAllABProgress(name, bytes, total));
        }

        long SizeOf(string name) => remote.Infos.GetValueOrDefault(name)?.Size ?? 0;
    }

    /// <summary>Closes a bundle and what it needed.</summary>
    public bool UnloadBundle(string name)
    {
        if (!open.Remove(name, out var bundle)) return false;
        bundle.Dispose();
        foreach (var part in (remote.Manifest.GetValueOrDefault(name) ?? local.Manifest.GetValueOrDefault(name))?.Dependencies ?? []) UnloadBundle(part);
        return true;
    }

    public void UnloadAllBundles()
    {
        foreach (var bundle in open.Values) bundle.Dispose();
        open.Clear();
    }

    public void StopAllDownloads()
    {
        stopping.Cancel();
        stopping.Dispose();
        stopping = new CancellationTokenSource();
    }

    /// <summary>Forgets what was downloaded; false when a file is in use.</summary>
    public bool CleanBundleCache()
    {
        UnloadAllBundles();
        try
        {
            if (Directory.Exists(cacheFolder)) Directory.Delete(cacheFolder, recursive: true);
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"ABManager.CleanCache failed, probably in use: {error.Message}");
            return false;
        }
    }

    private static string? HashOf(BundleCatalogue catalogue, string name) => catalogue.Manifest.GetValueOrDefault(name)?.Hash;

    private string CachePath(string file) => Path.Combine(cacheFolder, file);

    private string RemotePath(string name) => CachePath($"{name}-{HashOf(remote, name)}");

    private async Task<string?> Bring(string name, IProgress<float>? progress, bool onlyIfCached = false)
    {
        var (path, hash) = (RemotePath(name), HashOf(remote, name));
        if (File.Exists(path) && AssetBundle.HashOf(path) == hash) return null;
        if (!onlyIfCached && await Fetch(Extensions.Combine(remoteSet, name), path, progress) is { } failure) return failure;
        if (File.Exists(path) && AssetBundle.HashOf(path) == hash) return null;
        File.Delete(path);
        return "It is damaged.";
    }

    /// <summary>The next start plays the set that has come, and the one before goes.</summary>
    private void Settle()
    {
        if (!File.Exists(CachePath(Coming + BundleCatalogue.InfoFile)) || remote.Manifest.Count == 0) return;
        foreach (var file in (ReadOnlySpan<string>)[BundleCatalogue.ManifestName, BundleCatalogue.InfoFile]) File.Move(CachePath(Coming + file), CachePath(file), overwrite: true);
        var current = remote.Manifest.Keys.Select(RemotePath).ToHashSet();
        foreach (var file in Directory.GetFiles(cacheFolder, "*-*").Where(file => !current.Contains(file))) File.Delete(file);
    }

    private Task<string?> Fetch(string address, string path, IProgress<float>? progress = null)
    {
        if (transfers.TryGetValue(address, out var running) && !running.IsCompleted) return running;
        return transfers[address] = transfer(address, path, progress, stopping.Token);
    }

    /// <summary>Tells at once, wherever the transfer runs.</summary>
    private sealed class Part(Action<float> tell) : IProgress<float>
    {
        public void Report(float value) => tell(value);
    }
}
