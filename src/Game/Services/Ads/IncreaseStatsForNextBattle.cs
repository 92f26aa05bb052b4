/*
 * Ties one saved flag to a button and two labels. OnStart wires the button and calls Refresh,
 * which reads the flag and decides whether the offer stands; OnUpdate then shows the button only
 * in frames when a video is ready. A video watched to its end sets the flag and runs Refresh
 * again, which swaps the offer for the label of the waiting bonus.
 */
using System.Globalization;
using Ostrel.Engine.Animation.Tweens;

namespace Ostrel.Game.Services.Ads;

/// <summary>Offers a tale for a stronger team in the next battle, and tells when that is waiting.</summary>
public sealed class IncreaseStatsForNextBattle : Component
{
    private bool shouldShowRewardedVideoButton;

    public WatchAdButton watchAdContainer = null!;
    public Label increaseStatsLabel = null!;
    public Label statsImprovedLabel = null!;

    private static bool IsWaiting => Root.Instance.DataSaver.GetBool(KXUiConfig.DataKey.StatsForBattleImproved);

    protected override void OnStart()
    {
        watchAdContainer.Initialize(greyWhenOff: false);
        watchAdContainer.button.Clicked += () => AdHelper.Watch(AdPlaces.RV_IncreaseStastBeforeBattle, OnRVResult);
        Refresh();
    }

    protected override void OnUpdate() => watchAdContainer.Object.ActiveSelf = shouldShowRewardedVideoButton && WatchAdButton.GetStatus() == VideoStatus.Ready;

    private void Refresh()
    {
        var root = Root.Instance;
        var isOffered = root.Experimentation.Passes(Experimentation.IncreasedStatsForRV);
        watchAdContainer.Object.ActiveSelf = false;
        statsImprovedLabel.Object.ActiveSelf = isOffered && IsWaiting;
        if (!isOffered) return;
        shouldShowRewardedVideoButton = !IsWaiting && AdHelper.CanShowRewardedVideo();
        // The cast drops a fraction, so 12.9 would read 12.
        var percent = (int)Root.User.Data.Globals.IncreaseStatsForRVValue;
        increaseStatsLabel.Text = statsImprovedLabel.Text = root.Text.GetText("STR_ATTACK", "value", percent.ToString(CultureInfo.InvariantCulture));
    }

    private void OnRVResult(ShowResult result)
    {
        if (result != ShowResult.Finished) return;
        Root.Instance.DataSaver.Save(KXUiConfig.DataKey.StatsForBattleImproved, true);
        // The flag is saved before this check, so the reward is kept even if this component went
        // away during the video; only the visible part is skipped.
        if (IsDestroyed) return;
        Refresh();
        Root.Instance.Sound.PlaySfx("LanternLit");
        statsImprovedLabel.Object.Transform.LocalScale = new(1.3f);
        statsImprovedLabel.Object.ScaleTo(System.Numerics.Vector3.One, 0.4f).Ease(Eases.OutBack);
    }
}
