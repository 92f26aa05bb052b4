namespace Ostrel.Game.Services.Partners;

/// <summary>Knows what has led a player to the game, and hears how far he comes.</summary>
public interface IAttributionService
{
    event Action? AttributionProviderStarted;

    bool IsAttributionProviderStarted { get; }

    /// <summary>Who has brought the player, or "organic"; "unknown" before the answer.</summary>
    string InstallSource { get; }

    void SendEvent(string name, IReadOnlyDictionary<string, string>? parameters = null);

    void TrackPurchase(double revenue, string currency, string contentId);

    /// <param name="monetizationNetwork">Who pays for having been seen.</param>
    /// <param name="revenue">How much.</param>
    /// <param name="revenueCurrency">Such as "USD".</param>
    void LogAdRevenue(string monetizationNetwork, double revenue, string revenueCurrency);
}
