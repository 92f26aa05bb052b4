/*
 * Checks AdRules with players described by a few words. Create turns the words into completed
 * missions, lessons, payments and experiment flags and builds the rules from them, so a test case
 * is one line of state and the answers expected.
 */
using Ostrel.Game.Services.Ads;
using Ostrel.Game.Tests.Ui;

namespace Ostrel.Game.Tests.Services;

/// <summary>Who is offered a tale, and whom one may interrupt.</summary>
[Collection(TestGame.Collection)]
public sealed class AdRulesTests
{
    /// <summary>
    /// Outside the shop a tale needs the enabler mission and a watch left. The shop does not look
    /// at the watches, as 0 left still gives true, but wants its flag and either the mission
    /// l01_t01_pve02 or the finished lesson, and refuses while that lesson runs. Without the
    /// enabler both refuse.
    /// </summary>
    [Theory]
    [InlineData("", 1, false, false)]
    [InlineData("enabler", 0, false, false)]
    [InlineData("enabler", 1, true, false)]
    [InlineData("enabler free_shop_stuff_ads", 0, false, false)]
    [InlineData("enabler free_shop_stuff_ads l01_t01_pve02", 0, false, true)]
    [InlineData("enabler free_shop_stuff_ads lesson", 3, true, true)]
    [InlineData("enabler free_shop_stuff_ads lesson running", 3, true, false)]
    [InlineData("free_shop_stuff_ads l01_t01_pve02", 3, false, false)]
    public void Offered(string state, int watchesLeft, bool anywhere, bool inShop)
    {
        using var game = new TestUi();
        var rules = Create(state, out var user, null);
        user.Profile.AdWatchesAvailable = watchesLeft;
        Assert.Equal((anywhere, inShop), (rules.CanShowRewardedVideo(), rules.CanShowShopRewardedVideo()));
    }

    /// <summary>
    /// Five battles are enough and four are not, and an unknown number (null) refuses, as do vip
    /// and payer. With more_interstitials three are enough before a battle, but after one it takes
    /// four.
    /// </summary>
    [Theory]
    [InlineData("", 5, null, false)]
    [InlineData("interstitial_ads", 5, null, true)]
    [InlineData("interstitial_ads", 10, null, true)]
    [InlineData("interstitial_ads", 4, null, false)]
    [InlineData("interstitial_ads", null, null, false)]
    [InlineData("interstitial_ads vip", 5, null, false)]
    [InlineData("interstitial_ads payer", 5, null, false)]
    [InlineData("interstitial_ads more_interstitials", 3, AdPlaces.INT_BeforeBattle, true)]
    [InlineData("interstitial_ads more_interstitials", 3, AdPlaces.INT_AfterBattle, false)]
    [InlineData("interstitial_ads more_interstitials", 4, AdPlaces.INT_AfterBattle, true)]
    public void Interrupting(string state, int? battles, AdPlaces? place, bool allowed)
    {
        using var game = new TestUi();
        Assert.Equal(allowed, Create(state, out _, battles).CanShowInterstitial(place));
    }

    private static AdRules Create(string state, out User user, int? battles)
    {
        var words = state.Split(' ');
        user = TestPlayer.Create(null!);
        if (words.Contains("enabler")) user.Progress.CompletedMissions.Add(user.Data.Globals.VideoAdsEnabler);
        if (words.Contains("l01_t01_pve02")) user.Progress.CompletedMissions.Add("l01_t01_pve02");
        if (words.Contains("lesson")) user.Tutorial["ShopFreeItems"] = true;
        user.Profile.Vip = words.Contains("vip");
        user.Profile.AnalyticsData = new AnalyticsData { PaymentCount = words.Contains("payer") ? 1 : 0 };
        // Each word becomes a flag that is on, also those such as "vip" that serve another purpose
        // above. A word given twice would make ToDictionary throw.
        var flags = new Experimentation { Data = words.ToDictionary(static word => word, static _ => true) };
        return new AdRules(user, flags, words.Contains("running") ? "ShopFreeItems" : null, battles);
    }
}
