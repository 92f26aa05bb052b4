/*
 * Asks the player to confirm coins for gems, with any bonus and the time it has left. Buy orders
 * by the base amount, and Present then plays a sound and shows the coins as a reward.
 */
using Ostrel.Frame.Ui.Shop;
using Ostrel.Game.Ui.Rewards;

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

    public Label lblBonus = null!;

    protected override string Speech => Text("STR_QUESTION_BUY_COINS");

    protected override void Refresh()
    {
        base.Refresh();
        // With a base of 1000 and a reward of 1200 the bonus is 200.
        var bonus = Item.Reward.Soft - Item.StoreItem!.Amount;
        var text = bonus > 0 ? Text("STR_SHOP_BONUS", "coins", TextUtils.GetNumberWithSpacing(bonus)) : "";
        // A countdown from an earlier Refresh must not go on over a plain text.
        Countdown.On(lblBonus).Stop();
        // The timestamp is in seconds, the countdown takes milliseconds.
        if (bonus > 0 && Item.BonusTimestamp > 0) Countdown.On(lblBonus).Run(Item.BonusTimestamp * 1000, Refresh, text + " ({0})");
        else lblBonus.Text = text;
    }

    protected override SentRequest Buy()
    {
        // Kept for the reply, which comes later.
        var bought = Item;
        return Context.User.Actions.BuyCoins(bought.StoreItem!.Amount, _ => Present(bought));
    }

    private void Present(ShopItemData bought)
    {
        Context.SoundManager.PlaySfx(Clinks.GetValueOrDefault(bought.SpriteIcon, "ClinkCup"));
        stall.Jump();
        Close();

        // Who came because he was short of coins goes back to what he wanted.
        Grants.Show(bought.Reward, then: static () => ShopErrand.End(ObjectNames.Shop.CoinsShopCategory));
    }
}
