namespace Ostrel.Game.Services.Core.Analytics;

/// <summary>Counts how the game is played. Nothing is kept of players who do not agree to that.</summary>
public interface IFirebaseService
{
    /// <summary>Tells installations apart, not people.</summary>
    string AppInstanceId { get; }

    void LogEvent(string name, IReadOnlyDictionary<string, object?>? parameters = null);

    /// <summary>Once on this device, however often it is called.</summary>
    void LogEventOnce(string name);

    void SetUserPropertyString(string name, string value);
}
