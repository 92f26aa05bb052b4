using System.Globalization;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;
using Ostrel.Game.Services.Core.Privacy;

namespace Ostrel.Game.Services.Partners;

/// <summary>
/// Nobody brings players to a desktop game but themselves: that is the answer here, and the reports note what else would be
/// told. It begins once the player has said whether he may be counted.
/// </summary>
public sealed class AppsFlyerService(IConsentService consent, IFirebaseService reports, IDataSaver saver) : ICoreService, IAttributionService
{
    private const string SourceKey = "QZSDK_ad_source";
    private const string Organic = "organic";

    public event Action? AttributionProviderStarted;

    public bool IsAttributionProviderStarted { get; private set; }

    public string InstallSource => saver.FindString(SourceKey) ?? "unknown";

    public Task Initialize(CancellationToken cancel)
    {
        consent.ConsentChanged += Follow;
        Follow(ConsentType.Legal);
        return Task.CompletedTask;
    }

    public void Deinitialize() => consent.ConsentChanged -= Follow;

    public void SendEvent(string name, IReadOnlyDictionary<string, string>? parameters = null)
    {
        var told = new Dictionary<string, object?> { ["name"] = name };
        foreach (var (key, value) in parameters ?? new Dictionary<string, string>()) told[key] = value;
        reports.LogEvent("attribution", told);
    }

    public void TrackPurchase(double revenue, string currency, string contentId) => SendEvent("af_purchase", new Dictionary<string, string>
    {
        ["af_currency"] = currency,
        ["af_revenue"] = revenue.ToString(CultureInfo.InvariantCulture),
        ["af_quantity"] = "1",
        ["af_content_id"] = contentId,
    });

    public void LogAdRevenue(string monetizationNetwork, double revenue, string revenueCurrency) => SendEvent("ad_revenue", new Dictionary<string, string>
    {
        ["network"] = monetizationNetwork,
        ["revenue"] = revenue.ToString(CultureInfo.InvariantCulture),
        ["currency"] = revenueCurrency,
    });

    private void Follow(ConsentType type)
    {
        if (IsAttributionProviderStarted || type != ConsentType.Legal || consent.GetConsentStatus(ConsentServices.Reports) == ConsentStatus.Unknown) return;
        IsAttributionProviderStarted = true;
        saver.Save(SourceKey, Organic);
        reports.SetUserPropertyString("ad_network", Organic);
        AttributionProviderStarted?.Invoke();
    }
}
