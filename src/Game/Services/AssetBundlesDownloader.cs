using Ostrel.Frame.Resources.Bundles;
using Ostrel.Game.Services.Core.Files;

namespace Ostrel.Game.Services;

/// <summary>Brings newer content from the server while the game is played; the next start plays with it.</summary>
public static class AssetBundlesDownloader
{
    /// <summary>On the game's server.</summary>
    private const string RemoteUrl = "/Remote/AssetBundles";

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    /// <param name="folder">With the bundles that came with the game.</param>
    /// <param name="dataFolder">Keeps those of the server, for this build only.</param>
    public static AssetBundleManager CreateInstance(string folder, string dataFolder)
    {
        var downloader = new FileDownloader(Line.Http, TimeProvider.System);
        var bundles = new AssetBundleManager(folder, RemoteUrl, Path.Combine(dataFolder, $"bundles-{Version_Platform.BundleCode}"), async (address, path, progress, cancel) =>
            (await downloader.Download(new Uri(await Line.OwnServer() + address), path, Patience, overwrite: true, progress, cancel)).Error);
        bundles.InitAssetBundlesFromPackagedData();
        bundles.InitAssetBundlesFromCache();
        return bundles;
    }

    public static async Task StartAssetBundleDownload(AssetBundleManager bundles, Root root)
    {
        // Nobody wins that battle before he has learned to fight.
        bundles.DownloadGroupResolver = new DownloadGroupResolver(() => root.Session.User is { } user && user.IsMissionFinished(user.Data.Globals.AssetBundlesCheck));
        if (await bundles.DownloadCatalogue(Version_Platform.BundleCode) is { } nothing) Log.Info($"The server has no bundles: {nothing}");
        else if (await bundles.DownloadAllAssetBundles() is { Count: > 0 } failed) Log.Warning($"Bundles did not come: {string.Join(", ", failed)}");
    }
}
