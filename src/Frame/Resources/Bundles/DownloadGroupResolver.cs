namespace Ostrel.Frame.Resources.Bundles;

/// <summary>Says which bundles may come already.</summary>
public interface IDownloadGroupResolver
{
    bool CanBeDownloaded(AssetBundleExternalInfo? bundle);
}

/// <summary>The first group at once, the second when the player knows the game.</summary>
/// <param name="knowsGame">The lessons are finished, and the mission of the setting "AssetBundlesCheck" is won.</param>
public sealed class DownloadGroupResolver(Func<bool> knowsGame) : IDownloadGroupResolver
{
    public bool CanBeDownloaded(AssetBundleExternalInfo? bundle) => (bundle?.DownloadGroup ?? 0) <= (knowsGame() ? 1 : 0);
}

/// <summary>Everything.</summary>
public sealed class AllGroupsAtOnce : IDownloadGroupResolver
{
    public bool CanBeDownloaded(AssetBundleExternalInfo? bundle) => true;
}
