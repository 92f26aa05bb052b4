using Ostrel.Game.Services.Core.Configuration;

namespace Ostrel.Game.Services.Core.Analytics;

/// <summary>Among the remote values there may be a patch of the services' own configuration.</summary>
public static class FirebaseRemoteConfigHandler
{
    private const string CoreDiffKey = "CORE_CONFIG_DIFF";

    public static void Follow(IFirebaseRemoteConfigService remoteConfig, ConfigPatcher patcher) => remoteConfig.RemoteConfigLoadingSucceeded += values =>
    {
        if (!values.TryGetValue(CoreDiffKey, out var diff)) Log.Warning($"Cannot apply remote diff from Firebase Remote Config. No Core Config diff with key: {CoreDiffKey}");
        else if (diff.Length > 0) patcher.ApplyPatch(diff);
    };
}
