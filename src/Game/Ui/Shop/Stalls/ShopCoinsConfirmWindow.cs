using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Shop;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Logic.Protocol;

namespace Ostrel.Game.Ui.Shop.Stalls;

/// <summary>Coins for gems.</summary>
public sealed class ShopCoinsConfirmWindow : StallWindow<ShopCoinsConfirmWindow>
{
    protected override string Speech => Context.TextManager.GetText("STR_QUESTION_BUY_COINS");

    protected override SentRequest Buy() => Context.User.Actions.BuyCoins(Item.StoreItem!.Amount, _ =>
    {
        stall.Jump();
        Close();

        // Who came because he was short of coins goes back to what he wanted.
        Grants.Show(Item.Reward, then: static () => ShopErrand.End(ObjectNames.Shop.CoinsShopCategory));
    });
}
