namespace Ostrel.Game.Services.Partners;

/// <summary>Tells a social network how far a player comes.</summary>
public interface IFacebookService
{
    /// <summary>What had waited has been told.</summary>
    event Action? SdkInitialized;

    bool IsSdkInitialized { get; }

    void LogEvent(string logEvent, float? valueToSum = null, IReadOnlyDictionary<string, object?>? parameters = null);

    /// <summary>Lost as long as the network does not listen.</summary>
    void LogPurchase(float amount, string currency);
}
