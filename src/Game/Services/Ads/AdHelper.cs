
namespace Ostrel.Game.Services.Ads;

/// <summary>
/// What screens ask before they offer a tale. They then show a <see cref="WatchAdButton"/> and, when
/// it is pressed, call <see cref="Watch"/>: it always answers, and the game goes on whatever the answer is.
/// </summary>
public static class AdHelper
{
    private static AdRules Rules
    {
        get
        {
            var (root, saver) = (Root.Instance, Root.Instance.DataSaver);
            var battles = saver.FindInt(KXUiConfig.DataKey.BattlesPlayedCount);
            return new AdRules((User)Root.User, root.Experimentation, root.UiManager.Tutorial?.GetActualTutorialStep(), battles);
        }
    }

    public static bool CanShowRewardedVideo() => Rules.CanShowRewardedVideo();

    /// <summary>For the free items of the shop.</summary>
    public static bool CanShowShopRewardedVideo() => Rules.CanShowShopRewardedVideo();

    public static bool CanShowInterstitial(AdPlaces? place = null) => Rules.CanShowInterstitial(place);

    /// <summary>Interrupts the player with a tale if that is allowed here, and goes on afterwards; most often at once.</summary>
    public static void Interrupt(AdPlaces place, Action then)
    {
        // Either few places, each after so many battles, or many.
        var isAfterReward = place is AdPlaces.INT_LastChestClick or AdPlaces.INT_EndlessMode;
        var isUsed = Root.Instance.Experimentation.Passes(Experimentation.MoreInterstitials) ? !isAfterReward && CanShowInterstitial(place) : isAfterReward;
        if (!isUsed || !ShowInterstitial(place, _ => then())) then();
    }

    /// <summary>The battle that begins now may be followed by a tale.</summary>
    public static void AllowAfterBattle()
    {
        if (CanShowInterstitial()) Root.Instance.PersistentData.PushData(KXUiConfig.DataKey.ShowInterstitial, true, overwrite: false);
    }

    private static bool ShowInterstitial(AdPlaces place, Action<ShowResult> onEnd)
    {
        var root = Root.Instance;
        if (root.AdController is not AdController ads || ads.GetStatus(Format.INTERSTITIAL) != VideoStatus.Ready) return false;
        if (!root.Experimentation.Passes(Experimentation.MoreInterstitials))
        {
            // The window before the battle has decided whether there is one after it.
            if (root.PersistentData.PopData(KXUiConfig.DataKey.ShowInterstitial) is null) return false;
        }

        return ads.Show(Format.INTERSTITIAL, $"{place}", onEnd);
    }

    /// <summary>Shows a tale; pay the player only when it has <see cref="ShowResult.Finished"/>.</summary>
    public static void Watch(AdPlaces place, Action<ShowResult> onEnd) => Root.Instance.AdController.Watch($"{place}", onEnd);
}
