namespace Ostrel.Game.Services.Core.Analytics;

/// <summary>Values by name that the server can change without a new version of the game.</summary>
public interface IFirebaseRemoteConfigService
{
    /// <summary>After each load, with all values.</summary>
    event Action<IReadOnlyDictionary<string, string>>? RemoteConfigLoadingSucceeded;

    event Action? RemoteConfigLoadingFailed;

    /// <summary>Whether values have come in this run.</summary>
    bool IsRemoteConfigLoaded { get; }

    IReadOnlyDictionary<string, string> RemoteConfig { get; }

    /// <summary>Ends in one of the two events.</summary>
    void FetchRemoteConfig();
}
