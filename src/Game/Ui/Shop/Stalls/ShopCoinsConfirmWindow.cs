using Ostrel.Engine.Graphics;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Shop;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Logic.Protocol;

namespace Ostrel.Game.Ui.Shop.Stalls;

/// <summary>Coins for gems.</summary>
public sealed class ShopCoinsConfirmWindow : StallWindow<ShopCoinsConfirmWindow>
{
    /// <summary>By the thing that holds the coins.</summary>
    private static readonly Dictionary<string, string> Clinks = new()
    {
        ["coins_2"] = "ClinkSock",
        ["coins_3"] = "ClinkTeapot",
        ["coins_4"] = "ClinkBath",
        ["coins_5"] = "ClinkBoat",
    };

    protected override string Speech => Context.TextManager.GetText("STR_QUESTION_BUY_COINS");

    public Label lblBonus = null!;

    protected override void Refresh()
    {
        base.Refresh();
        var bonus = Item.Reward.Soft - Item.StoreItem!.Amount;
        lblBonus.Text = bonus > 0 ? Context.TextManager.GetText("STR_SHOP_BONUS", "coins", TextUtils.GetNumberWithSpacing(bonus)) : "";
    }

    protected override SentRequest Buy() => Context.User.Actions.BuyCoins(Item.StoreItem!.Amount, _ =>
    {
        Context.SoundManager.PlaySfx(Clinks.GetValueOrDefault(Item.SpriteIcon, "ClinkCup"));
        stall.Jump();
        Close();

        // Who came because he was short of coins goes back to what he wanted.
        Grants.Show(Item.Reward, then: static () => ShopErrand.End(ObjectNames.Shop.CoinsShopCategory));
    });
}
