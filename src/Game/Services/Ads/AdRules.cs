namespace Ostrel.Game.Services.Ads;

/// <summary>Who is offered a tale, and whom one may interrupt.</summary>
/// <param name="user">The player.</param>
/// <param name="flags">What the server has switched on.</param>
/// <param name="lesson">The lesson that runs, if one does.</param>
/// <param name="battlesPlayed">On this device; null before the first.</param>
public sealed class AdRules(User user, IExperimentation flags, string? lesson = null, int? battlesPlayed = null)
{
    private const string ShopLesson = "ShopFreeItems";
    private const string ShopMission = "l01_t01_pve02";

    private bool OffersVideos => user.IsMissionFinished(user.Data.Globals.VideoAdsEnabler);

    public bool CanShowRewardedVideo() => OffersVideos && user.Profile.AdWatchesAvailable > 0;

    /// <summary>For the shop's free items, whose own locks limit them.</summary>
    public bool CanShowShopRewardedVideo() =>
        flags.Passes(Experimentation.FreeShopStuffAds) && OffersVideos && lesson != ShopLesson
        && (user.Tutorial.GetValueOrDefault(ShopLesson) || user.IsMissionFinished(ShopMission));

    /// <summary>Never players who pay.</summary>
    public bool CanShowInterstitial(AdPlaces? place = null)
    {
        if (user.Vip || user.Profile.AnalyticsData is { PaymentCount: > 0 } || !flags.Passes(Experimentation.InterstitialAds)) return false;
        var globals = user.Data.Globals;
        var battles = battlesPlayed ?? -1;
        if (!flags.Passes(Experimentation.MoreInterstitials))
            return globals.ShowInterstitialEachXMission is not 0 and var each && battles % each == 0;
        return place switch
        {
            AdPlaces.INT_BeforeBattle => globals.ShowInterstitialsBeforeBattle,
            AdPlaces.INT_AfterBattle => globals.ShowInterstitialsAfterBattle && battles % 2 == 0,
            AdPlaces.INT_UnpauseBattle => globals.ShowInterstitialsUnpauseBattle,
            AdPlaces.INT_Resume => globals.ShowInterstitialsReturnSuspend,
            _ => true,
        };
    }
}
