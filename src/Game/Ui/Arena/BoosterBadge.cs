namespace Ostrel.Game.Ui.Arena;

/// <summary>Announces a bonus that holds for some days, for as long as it runs.</summary>
public sealed class BoosterBadge : UiComponent
{
    public LiveOpsBooster.BoosterTypes BoosterType { get; set; }

    public Label countdown = null!;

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
        if (Object.ActiveSelf) countdown.Text = TimeUtils.FormatTime((booster!.EndTime - now) / 1000f);
    }
}
