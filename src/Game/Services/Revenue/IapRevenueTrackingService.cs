/*
 * Keeps a lifetime sum of purchase costs in the saver and sends an event to the attribution and
 * social partners as the sum reaches each configured amount. Initialize loads the sum, then
 * subscribes to the store and the remote values. Both store events filter their purchases into
 * TrackPurchase, which adds, tells and saves. Each arrival of remote values rebuilds both lists of
 * amounts against the current sum.
 */
using System.Globalization;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Core.Analytics;
using Ostrel.Game.Services.Partners;

namespace Ostrel.Game.Services.Revenue;

/// <summary>Adds up what a player has paid, and tells partners when it reaches amounts that the server names. Without any it tells nothing.</summary>
public sealed class IapRevenueTrackingService(IInAppPurchasesService store, IFirebaseRemoteConfigService remote, IAttributionService attribution, IFacebookService social, IDataSaver saver) : ICoreService
{
    private const string RevenueKey = "QZ_LIFETIME_IAP_REVENUE";

    private double lifetimeRevenue;
    private RevenueFloors mmpThresholds = new();
    private RevenueFloors fbThresholds = new();

    public Task Initialize(CancellationToken cancel)
    {
        // Has to come before GetConfiguration, which skips amounts by this sum; text that cannot
        // be parsed leaves it at 0.
        _ = double.TryParse(saver.GetString(RevenueKey), CultureInfo.InvariantCulture, out lifetimeRevenue);
        store.PurchaseUpdated += PurchaseUpdated;
        store.SubscriptionRenewed += SubscriptionUpdated;
        remote.RemoteConfigLoadingSucceeded += GetConfiguration;
        GetConfiguration(remote.RemoteConfig);
        return Task.CompletedTask;
    }

    public void Deinitialize()
    {
        store.PurchaseUpdated -= PurchaseUpdated;
        store.SubscriptionRenewed -= SubscriptionUpdated;
        remote.RemoteConfigLoadingSucceeded -= GetConfiguration;
    }

    private void GetConfiguration(IReadOnlyDictionary<string, string> config)
    {
        fbThresholds = ReadThresholdList(config, "IAP_REVENUE_FB_THRESHOLD_LIST");
        mmpThresholds = ReadThresholdList(config, "IAP_REVENUE_MMP_THRESHOLD_LIST");
    }

    /// <summary>What is no whole positive number is left out.</summary>
    private RevenueFloors ReadThresholdList(IReadOnlyDictionary<string, string> config, string key)
    {
        // Text that is no int becomes 0 and is dropped with the negatives: "5,x,-3,10" leaves 5
        // and 10.
        var thresholds = new RevenueFloors([.. config.List(key).Select(static text => int.TryParse(text, CultureInfo.InvariantCulture, out var amount) ? amount : 0.0).Where(static amount => amount > 0)]);
        // A new list has passed nothing yet, so without this a sum of 12 would tell 5 and 10
        // again.
        thresholds.SkipTo(lifetimeRevenue);
        return thresholds;
    }

    private void PurchaseUpdated(Purchase purchase)
    {
        if (!purchase.Restored && purchase.Type != ProductType.Subscription) TrackPurchase(purchase);
    }

    /// <summary>
    /// Subscriptions count only through this event, as PurchaseUpdated turns them away; one raised
    /// through both is added once.
    /// </summary>
    private void SubscriptionUpdated(Purchase purchase)
    {
        if (purchase.Type == ProductType.Subscription) TrackPurchase(purchase);
    }

    private void TrackPurchase(Purchase purchase)
    {
        if ((purchase.Sandboxed && !remote.RemoteConfig.IsOn("QZSDK_Test_Purchase")) || purchase.State != PurchaseState.Succeeded) return;
        // A cost that does not parse, such as "$4.99", adds nothing.
        if (double.TryParse(purchase.BaseCost, CultureInfo.InvariantCulture, out var cost)) lifetimeRevenue += cost;
        // One purchase can pass several amounts: from 4 to 12 tells 5 and 10, and exactly 10 would
        // do for the latter.
        foreach (var amount in mmpThresholds.Pass(lifetimeRevenue, orEqual: true)) attribution.SendEvent($"iap_revenue_over_{amount}_mmp");
        foreach (var amount in fbThresholds.Pass(lifetimeRevenue, orEqual: true)) social.LogEvent($"iap_revenue_over_{amount}_fb");
        saver.Save(RevenueKey, lifetimeRevenue.ToString(CultureInfo.InvariantCulture));
    }
}
