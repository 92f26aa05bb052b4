using System.Globalization;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;
using Ostrel.Game.Services.CrossPromo;
using Ostrel.Game.Services.Partners;

namespace Ostrel.Game.Services.Revenue;

/// <summary>Adds up what the tales that a player was shown have brought, in dollars, and tells when it passes certain amounts.</summary>
/// <param name="remote">Switches what partners hear, and names the sources of players for which they hear it.</param>
/// <param name="reports">Get the coarsest amounts.</param>
/// <param name="attribution">Gets others.</param>
/// <param name="social">Gets the finest.</param>
/// <param name="saver">Keeps the sum.</param>
public sealed class AdImpressionTracker(IFirebaseRemoteConfigService remote, IFirebaseService reports, IAttributionService attribution, IFacebookService social, IDataSaver saver) : ICoreService
{
    private const string RevenueKey = "QZ_LIFETIME_REVENUE";
    private const string Dollars = "USD";
    private const string Network = "tales";

    /// <summary>Up to here each amount is told as a small purchase, too.</summary>
    private const double LastMirrored = 1;
    private const float MirroredPurchase = 0.1f;
    private const double DefaultDynamicThreshold = 0.05;

    private readonly RevenueFloors revenueFloors = new(0.1, 0.2, 0.3, 0.4, 0.5, 1, 2);
    private readonly RevenueFloors appsFlyerFloors = new(0.3, 0.4, 0.5, 0.7, 1, 2);
    private readonly RevenueFloors fbFloors = new(0.1, 0.2, 0.3, 0.4, 0.5, 0.6, 0.7, 0.8, 0.9, 1, 1.5, 2, 2.5, 3, 3.5, 4, 4.5, 5, 10, 20, 50);
    private double lifetimeRevenue;
    private bool dynamicForFacebook;
    private bool dynamicForMmp;
    private double dynamicThreshold = DefaultDynamicThreshold;
    private bool dynamicReached;

    private IReadOnlyDictionary<string, string> Config => remote.RemoteConfig;

    public Task Initialize(CancellationToken cancel)
    {
        _ = double.TryParse(saver.GetString(RevenueKey), CultureInfo.InvariantCulture, out lifetimeRevenue);
        foreach (var floors in (RevenueFloors[])[revenueFloors, appsFlyerFloors, fbFloors]) floors.SkipTo(lifetimeRevenue);
        remote.RemoteConfigLoadingSucceeded += GetConfiguration;
        GetConfiguration(Config);
        return Task.CompletedTask;
    }

    public void Deinitialize() => remote.RemoteConfigLoadingSucceeded -= GetConfiguration;

    /// <summary>A tale of the network was seen.</summary>
    /// <param name="ad">Its maker may pay for that.</param>
    /// <param name="place">Where in the game.</param>
    public void TrackImpression(AdData ad, string place)
    {
        if (ad.Revenue is not { } paid) return;
        if (!Config.IsOn("QZSDK_DISABLE_SENDING_IMPRESSION_DATA_IS")) TrackImpression(paid);
        reports.LogEvent("ad_impression", new Dictionary<string, object?>
        {
            ["ad_platform"] = "ironSource", ["ad_source"] = Network, ["ad_format"] = $"{ad.Unit}", ["ad_unit_name"] = place, ["currency"] = Dollars, ["value"] = paid,
        });
        attribution.LogAdRevenue(Network, paid, Dollars);
    }

    /// <param name="revenue">What a tale has brought.</param>
    public void TrackImpression(double? revenue)
    {
        if (Config.IsOn("FB_TRACKING_AD_IMPRESSION") && social.IsSdkInitialized)
            social.LogEvent("AdImpression", (float?)revenue, new Dictionary<string, object?> { ["fb_currency"] = Dollars });
        lifetimeRevenue += revenue ?? 0;
        foreach (var floor in revenueFloors.Pass(lifetimeRevenue, orEqual: false)) reports.LogEventOnce(NameOf(floor));
        foreach (var floor in appsFlyerFloors.Pass(lifetimeRevenue, orEqual: false))
        {
            if (Config.IsOn("AF_TRACKING_IMPRESSION") && IsWelcome("AF_REVENUE")) attribution.SendEvent(NameOf(floor));
        }

        saver.Save(RevenueKey, lifetimeRevenue.ToString(CultureInfo.InvariantCulture));
        SendDynamicAdRevenueEvent();
        foreach (var floor in fbFloors.Pass(lifetimeRevenue, orEqual: true)) TellNetwork(floor);
    }

    private static string NameOf(double floor) => $"ad_revenue_over_{floor.ToString(CultureInfo.InvariantCulture).Replace('.', '_')}";

    private void GetConfiguration(IReadOnlyDictionary<string, string> config)
    {
        dynamicForFacebook |= config.IsOn("AD_REVENUE_DYNAMIC_FB");
        dynamicForMmp |= config.IsOn("AD_REVENUE_DYNAMIC_MMP");
        if ((dynamicForFacebook || dynamicForMmp) && config.TryGetValue("AD_REVENUE_DYNAMIC_THRESHOLD", out var text))
            dynamicThreshold = double.TryParse(text, CultureInfo.InvariantCulture, out var threshold) ? threshold : DefaultDynamicThreshold;
        dynamicReached = lifetimeRevenue >= dynamicThreshold;
    }

    /// <summary>Once, at an amount that can be changed while the game is out.</summary>
    private void SendDynamicAdRevenueEvent()
    {
        if (dynamicReached || lifetimeRevenue < dynamicThreshold || !(dynamicForFacebook || dynamicForMmp)) return;
        dynamicReached = true;
        if (dynamicForFacebook) social.LogEvent("ad_revenue_dynamic_fb");
        if (dynamicForMmp) attribution.SendEvent("ad_revenue_dynamic_mmp");
    }

    private void TellNetwork(double floor)
    {
        if (IsWelcome("FB_REVENUE")) social.LogEvent($"ad_revenue_{floor.ToString("0.00", CultureInfo.InvariantCulture).Replace('.', '_')}_usd");
        if (floor <= LastMirrored && Config.IsOn("FB_TRACKING_IMPRESSION") && social.IsSdkInitialized) social.LogPurchase(MirroredPurchase, Dollars);
    }

    /// <summary>Whether players from this one's source are told of.</summary>
    private bool IsWelcome(string partner)
    {
        var (allowed, source) = (Config.List($"{partner}_WHITELIST").ToList(), attribution.InstallSource);
        return !Config.List($"{partner}_BLACKLIST").Contains(source) && (allowed.Count == 0 || allowed.Contains(source));
    }
}
