using Ostrel.Frame.Core;
using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Game.Ui.Arena;

/// <summary>Counts on the "Arena" button how many chests can be opened, once the player has won there.</summary>
public sealed class YVArenaNotifController : NotificationIconBase
{
    private int shown;

    protected override void OnStart() => Root.Instance.UiManager.OnTimerTick += Refresh;

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting) Root.Instance.UiManager.OnTimerTick -= Refresh;
    }

    private void Refresh()
    {
        var user = Root.Instance.UiManager.Context.User;
        if (user is null) return;
        var count = user.Progress.PvpBattlesWon > 0 ? YVArenaUtils.ArenaChestReadyCount(user, Clock.UnixTime.ToUnixTimeMilliseconds()) : 0;
        if (count != shown) Show(shown = count);
    }
}
