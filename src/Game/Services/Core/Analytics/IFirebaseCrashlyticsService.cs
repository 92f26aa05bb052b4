namespace Ostrel.Game.Services.Core.Analytics;

/// <summary>Keeps what is needed to understand a crash, without anything about the player.</summary>
public interface IFirebaseCrashlyticsService
{
    void SetCustomKey(string key, object value);

    /// <summary>The last ones stand in the next report.</summary>
    void LogMessage(string message);

    void LogException(Exception error);

    void SetCrashlyticsCollectionEnabled(bool enabled);
}
