using Ostrel.Game.Ui.Shop.Pennies;

namespace Ostrel.Game.Ui.Shop;

/// <summary>Counts on the "Shop" button what can be had there for nothing, once the player has won a second time. The hen's gems are paid for, but wait there, too.</summary>
public sealed class ShopNotifController : CountingBadge
{
    protected override int Count(IUser user) => user.GetFinishedMissionCount() > 1 ? UiHelper.ShopFreeItemsReadyCount() + (Hen.Now.HasLaid ? 1 : 0) : 0;
}
