using System.Globalization;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;
using Ostrel.Game.Services.Core.Metadata;
using Ostrel.Game.Services.Core.Privacy;

namespace Ostrel.Game.Services.Partners;

/// <summary>
/// Players find a desktop game by themselves or by a friend's invitation: that is the answer here, and the reports note what
/// else would be told. It begins once the player has said whether he may be counted.
/// </summary>
/// <param name="consent">Knows whether he has.</param>
/// <param name="reports">Note what is told.</param>
/// <param name="saver">Keeps the answer.</param>
/// <param name="wasInvited">Whether he followed a friend.</param>
public sealed class AppsFlyerService(IConsentService consent, IFirebaseService reports, IDataSaver saver, Func<bool> wasInvited) : ICoreService, IAttributionService
{
    private const string SourceKey = "QZSDK_ad_source";
    private const string Organic = "organic";
    private const string Invitation = "invitation";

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
        if (!saver.HasKey(SourceKey)) saver.Save(SourceKey, wasInvited() ? Invitation : Organic);
        reports.SetUserPropertyString("ad_network", InstallSource);
        SendEvent("additional_data", QZCoreModules.Modules);
        AttributionProviderStarted?.Invoke();
    }
}
