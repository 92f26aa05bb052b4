using Ostrel.Frame.Core;
using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Game.Ui.Shop;

/// <summary>Counts on the "Shop" button what can be had there for nothing, once the player has won a second time.</summary>
public sealed class ShopNotifController : NotificationIconBase
{
    private int shown;

    protected override void OnStart() => Root.Instance.UiManager.OnTimerTick += Refresh;

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting) Root.Instance.UiManager.OnTimerTick -= Refresh;
    }

    private void Refresh()
    {
        if (Root.Instance.UiManager.Context.User is not { } user) return;
        var count = user.GetFinishedMissionCount() > 1 ? UiHelper.ShopFreeItemsReadyCount() : 0;
        if (count != shown) Show(shown = count);
    }
}
