namespace Ostrel.Game.Sdk.CrossPromo;

/// <summary>The forms in which a tale appears.</summary>
public enum AdUnit
{
    EmbeddedSquare = 0,
    Banner = 1,
    Interstitial = 2,
    Rewarded = 3,

    /// <summary>The shelf of all tales, which has no queue.</summary>
    MoreGames = 4,

    InteractiveIcon = 5,
}

/// <summary>How the queue server calls a unit, and the file of a tale that the unit shows.</summary>
public static class AdUnits
{
    public static readonly IReadOnlyDictionary<AdUnit, (string Name, string Format, string OtherFormat)> All = new Dictionary<AdUnit, (string, string, string)>
    {
        [AdUnit.EmbeddedSquare] = ("embedded", "hdEmbeddedFormat", "hdEmbeddedFormat"),
        [AdUnit.Banner] = ("banner", "hdBannerFormat", "sdBannerFormat"),
        [AdUnit.Interstitial] = ("interstitial", "videoInterstitialFormatLandscape", "videoInterstitialFormat"),
        [AdUnit.Rewarded] = ("rewarded", "videoRewardedFormatLandscape", "videoRewardedFormat"),
        [AdUnit.InteractiveIcon] = ("interactiveIcons", "bigInteractiveIconsFormat", "smallInteractiveIconsFormat"),
    };
}
