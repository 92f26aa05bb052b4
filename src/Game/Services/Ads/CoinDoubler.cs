namespace Ostrel.Game.Services.Ads;

/// <summary>More coins for a reward, if the player watches a video.</summary>
/// <param name="place">Where it is offered.</param>
/// <param name="doublingType">Which reward.</param>
public sealed class CoinDoubler(string place, string doublingType)
{
    /// <summary>Whether it makes sense to offer one.</summary>
    public static bool IsAvailable => AdHelper.CanShowRewardedVideo() && Root.Instance.AdController.GetStatus() is VideoStatus.Ready or VideoStatus.Requesting;

    /// <param name="onEnd">Gets how the video ended; the offer stands as long as it was not seen.</param>
    /// <param name="onAdded">Gets the coins that have come.</param>
    public void Watch(Action<ShowResult> onEnd, Action<int> onAdded) => Root.Instance.AdController.Watch(place, result =>
    {
        onEnd(result);
        if (result != ShowResult.Finished) return;
        Root.User.Actions
            .DoubleReward(doublingType, reply =>
            {
                Root.Instance.Sound.PlaySfx("ChestItemReveal");
                onAdded(reply.Reward?.Soft ?? 0);
            })
            .Covered();
    });
}
