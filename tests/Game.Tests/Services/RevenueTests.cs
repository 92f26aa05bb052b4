/*
 * Tests which partner hears of which revenue from ads and purchases. The class plays all the
 * services around the trackers itself and hands itself over as each of them. What they are told
 * lands in one list, marked r for IFirebaseService, a for IAttributionService and s for
 * IFacebookService. Configure sets the remote configuration and comes before a tracker's
 * Initialize, as IsRemoteConfigLoaded is true from the start. Trackers made in one test share the
 * saver, so a second one acts like a new start of the game.
 */
using Ostrel.Game.Services.Core.Analytics;
using Ostrel.Game.Services.Partners;
using Ostrel.Game.Services.Revenue;

namespace Ostrel.Game.Tests.Services;

/// <summary>What partners hear of the money that players bring.</summary>
public sealed class RevenueTests : IDisposable, IFirebaseRemoteConfigService, IFirebaseService, IAttributionService, IFacebookService, IInAppPurchasesService
{
    private readonly TestFolder folder = new();
    private readonly DeviceDataSaver saver;
    private readonly List<string> told = [];
    /// <summary>
    /// Names that LogEventOnce has let through. They last as long as the test, so also beyond the
    /// change to a second tracker.
    /// </summary>
    private readonly HashSet<string> once = [];

    /// <summary>
    /// Made here because a field initializer cannot use another instance field; folder is already
    /// set when the constructor body runs.
    /// </summary>
    public RevenueTests() => saver = new DeviceDataSaver(folder, "");

    public event Action<IReadOnlyDictionary<string, string>>? RemoteConfigLoadingSucceeded;

    public event Action<Purchase>? PurchaseUpdated;

    public event Action<Purchase>? SubscriptionRenewed;

    /// <summary>
    /// Handlers for this event and the two below are dropped, since the matching state properties
    /// say true from the start and no test raises them.
    /// </summary>
    event Action? IFirebaseRemoteConfigService.RemoteConfigLoadingFailed { add { } remove { } }

    event Action? IAttributionService.AttributionProviderStarted { add { } remove { } }

    event Action? IFacebookService.SdkInitialized { add { } remove { } }

    public string InstallSource { get; private set; } = "organic";

    public IReadOnlyDictionary<string, string> RemoteConfig { get; private set; } = new Dictionary<string, string>();

    bool IFirebaseRemoteConfigService.IsRemoteConfigLoaded => true;

    bool IAttributionService.IsAttributionProviderStarted => true;

    bool IFacebookService.IsSdkInitialized => true;

    string IFirebaseService.AppInstanceId => "";

    /// <summary>Half a dollar at once passes every amount below it; one that is just reached counts for the network alone, also after a new start.</summary>
    [Theory]
    [InlineData("", "organic", "r:over_0_1 r:over_0_2 r:over_0_3 r:over_0_4 s:0_10 s:0_20 s:0_30 s:0_40 s:0_50")]
    [InlineData("AF_TRACKING_IMPRESSION=true FB_REVENUE_BLACKLIST=other,organic", "organic", "r:over_0_1 r:over_0_2 r:over_0_3 r:over_0_4 a:over_0_3 a:over_0_4")]
    [InlineData("AF_TRACKING_IMPRESSION=TRUE AF_REVENUE_WHITELIST=organic FB_REVENUE_WHITELIST=organic", "Organic", "r:over_0_1 r:over_0_2 r:over_0_3 r:over_0_4")]
    public async Task Each_amount_is_told_once_to_those_who_may_hear_it(string config, string source, string expected)
    {
        // In the second row the blacklist contains the source, so s hears nothing, while
        // AF_TRACKING_IMPRESSION opens a for 0.3 and 0.4. In the third the source is Organic and
        // the lists say organic: neither a nor s hears of an amount.
        InstallSource = source;
        Configure(config);
        var tracker = new AdImpressionTracker(this, this, this, this, saver);
        await tracker.Initialize(CancellationToken.None);
        tracker.TrackImpression(null);
        Assert.Empty(told);
        tracker.TrackImpression(0.5);
        // Entries about the payment itself are left out, and ad_revenue_ and _usd are cut from the
        // names to keep the expected rows short.
        Assert.Equal(expected, string.Join(' ', told.Where(static what => !what.Contains("paid")).Select(static what => what.Replace("ad_revenue_", "").Replace("_usd", ""))));

        told.Clear();
        // The same saver goes to a new tracker, which must not tell the passed amounts again
        // merely because it starts.
        tracker = new AdImpressionTracker(this, this, this, this, saver);
        await tracker.Initialize(CancellationToken.None);
        tracker.TrackImpression(null);
        Assert.Empty(told);
    }

    [Fact]
    public async Task The_servers_own_amount_and_the_small_purchases_are_told_where_it_wants_them()
    {
        Configure("AD_REVENUE_DYNAMIC_FB=true AD_REVENUE_DYNAMIC_MMP=true AD_REVENUE_DYNAMIC_THRESHOLD=0.7 FB_TRACKING_IMPRESSION=true");
        var tracker = new AdImpressionTracker(this, this, this, this, saver);
        await tracker.Initialize(CancellationToken.None);
        // No single 0.25 reaches the 0.7, so the sum counts: it passes at the third impression
        // with 0.75. The event comes once, although the sum goes on to 2.5.
        foreach (var _ in Enumerable.Range(0, 10)) tracker.TrackImpression(0.25);
        Assert.Single(told, "s:ad_revenue_dynamic_fb");
        Assert.Single(told, "a:ad_revenue_dynamic_mmp");
        // Each impression also reaches s as a purchase of 0.1, not of the 0.25 that it brought.
        Assert.Equal(10, told.Count(static what => what == "s:purchase 0.1"));
    }

    [Fact]
    public async Task Purchases_count_when_money_has_flowed()
    {
        // Only 5 and 20 ever lead to an event; the zero, the word and the gap between the commas
        // are passed over.
        Configure("IAP_REVENUE_MMP_THRESHOLD_LIST=5,0,word,,20 IAP_REVENUE_FB_THRESHOLD_LIST=8");
        var service = new IapRevenueTrackingService(this, this, this, this, saver);
        await service.Initialize(CancellationToken.None);
        var purchase = new Purchase("gems", ProductType.Consumable, PurchaseState.Succeeded, "4.99");
        // This 4.99 is the only one up to the next check that counts. Had another of the same
        // price been added, the sum of 9.98 would have passed both 5 and 8.
        PurchaseUpdated!(purchase);
        PurchaseUpdated(purchase with { Restored = true });
        PurchaseUpdated(purchase with { Sandboxed = true });
        PurchaseUpdated(purchase with { State = PurchaseState.Pending });
        PurchaseUpdated(purchase with { Type = ProductType.Subscription });
        SubscriptionRenewed!(purchase);
        PurchaseUpdated(purchase with { BaseCost = "free" });
        Assert.Empty(told);
        // A renewal counts even when marked as restored. 4.99 and 0.01 make 5, and reaching an
        // amount exactly is enough.
        SubscriptionRenewed(purchase with { Type = ProductType.Subscription, BaseCost = "0.01", Restored = true });
        Assert.Equal(["a:iap_revenue_over_5_mmp"], told);
        // The sum is now 35, which passes 20 for a and 8 for s; the 5 is not told again.
        PurchaseUpdated(purchase with { BaseCost = "30" });
        Assert.Equal(["a:iap_revenue_over_5_mmp", "a:iap_revenue_over_20_mmp", "s:iap_revenue_over_8_fb"], told);

        Configure("IAP_REVENUE_MMP_THRESHOLD_LIST=10,35");
        // The sum of 35 covers both new amounts, yet neither the new list nor a purchase of 0 sets
        // off an event.
        PurchaseUpdated(purchase with { BaseCost = "0" });
        Assert.Equal(3, told.Count);
        service.Deinitialize();
        // An event without handlers is null, so this shows that the service has let go of it.
        Assert.Null(PurchaseUpdated);
    }

    public void Dispose() => folder.Dispose();

    void IFirebaseRemoteConfigService.FetchRemoteConfig()
    {
    }

    void IFirebaseService.LogEvent(string name, IReadOnlyDictionary<string, object?>? parameters) => told.Add($"r:{name}");

    void IFirebaseService.LogEventOnce(string name)
    {
        if (once.Add(name)) told.Add($"r:{name}");
    }

    void IFirebaseService.SetUserPropertyString(string name, string value)
    {
    }

    void IAttributionService.SendEvent(string name, IReadOnlyDictionary<string, string>? parameters) => told.Add($"a:{name}");

    void IAttributionService.TrackPurchase(double revenue, string currency, string contentId)
    {
    }

    void IAttributionService.LogAdRevenue(string monetizationNetwork, double revenue, string revenueCurrency) => told.Add("a:paid");

    void IFacebookService.LogEvent(string logEvent, float? valueToSum, IReadOnlyDictionary<string, object?>? parameters) => told.Add($"s:{logEvent}");

    /// <summary>
    /// Invariant formatting keeps the decimal point, so "s:purchase 0.1" matches whatever the
    /// culture of the machine.
    /// </summary>
    void IFacebookService.LogPurchase(float amount, string currency) => told.Add(FormattableString.Invariant($"s:purchase {amount}"));

    /// <param name="values">"KEY=VALUE KEY=VALUE".</param>
    private void Configure(string values)
    {
        // Each entry needs a "=", and a key given twice makes ToDictionary throw.
        RemoteConfig = values.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static value => value.Split('=')).ToDictionary(static value => value[0], static value => value[1]);
        // RemoteConfig is replaced before the event is raised, so a handler that reads the
        // property finds the new values.
        RemoteConfigLoadingSucceeded?.Invoke(RemoteConfig);
    }
}
