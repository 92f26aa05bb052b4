namespace Ostrel.Game.Ui.Arena;

/// <summary>Announces a bonus that holds for some days, for as long as it runs.</summary>
public sealed class BoosterBadge : UiComponent
{
    public LiveOpsBooster.BoosterTypes BoosterType { get; set; }

    public Label countdown = null!;

    /// <summary>How many times as much; chests that are one better have no number.</summary>
    public Label times = null!;

    protected override void OnCreated()
    {
        this.EverySecond(Refresh);
        Refresh();
    }

    private void Refresh()
    {
        var booster = Root.User?.GetLiveOpsBooster(BoosterType);
        var now = Clock.UnixMilliseconds;
        Object.ActiveSelf = booster?.IsRunning(now) == true;
        if (!Object.ActiveSelf) return;
        countdown.Text = TimeUtils.FormatTime((booster!.EndTime - now) / 1000f);
        times.Text = BoosterType == LiveOpsBooster.BoosterTypes.PREMIUM_ARENA_DROPS ? "" : booster.BoosterCoef == 0.5f ? "½" : string.Create(TextUtils.Numbers, $"x{booster.BoosterCoef:0.##}");
    }
}
