using Ostrel.Frame.Ui.Shop;
using Ostrel.Game.Ui.Hud;
using Ostrel.Game.Ui.Shop.Stalls;
using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Game.Ui.Shop.Pennies;

/// <summary>Sells the store's gems and the subscription, and presents what they bring.</summary>
public static class GemPacksPurchaser
{
    /// <summary>The store's sheet asks first.</summary>
    public static void Buy(ShopItemData pack) => StoreSheetWindow.Open(new(
        pack.ID,
        pack.Bonus.Length > 0 ? pack.Bonus : pack.Name,
        $"Sprites/Shop/{pack.SpriteIcon}",
        reward => ShopGemsThxWindow.Thank(Bought(reward, pack.SpriteIcon))));

    public static void Subscribe(StorePackage subscription) => StoreSheetWindow.Open(new(
        subscription.ID,
        Root.Instance.Text.GetText(subscription.Name),
        "Sprites/Shop/Hen/emblem",
        static reward => ShopGemsThxWindow.Thank(Keep(reward, null, "STR_VIP_BOUGHT_TITLE", "STR_VIP_BOUGHT"))));

    /// <summary>Picks up the day's gems.</summary>
    public static SentRequest CollectSubscription(StorePackage subscription) => Root.User.Actions.ClaimFreeGems(
        subscription.Type,
        ShopStock.Platform,
        _ => ShopGemsThxWindow.Thank(Keep(new Reward { Hard = subscription.GemAmount }, null, "STR_VIP_MONTHLY_PACK", "STR_SUBSCRIPTION_COLLECTED"))).Covered();

    /// <summary>Thanks for gems that were bought.</summary>
    /// <returns>Opens the window; until then the player's gems leave them out.</returns>
    public static Func<WindowController?> ProcessReward(Reward reward)
    {
        var gift = Bought(reward, "gems_3");
        return () => ShopGemsThxWindow.Open(gift);
    }

    /// <summary>Who came because he was short of them goes back to what he wanted.</summary>
    private static ShopGemsThxWindow.Gift Bought(Reward reward, string picture) =>
        Keep(reward, picture, "STR_AWESOME", "STR_CONFIRMATION_HC_BUY", static () => ShopErrand.End(ObjectNames.Shop.GemsShopCategory));

    private static ShopGemsThxWindow.Gift Keep(Reward reward, string? picture, string title, string words, Action? then = null)
    {
        var countUp = HudHelper.HoldBack(reward);
        return new(reward.Hard, picture, title, words, () =>
        {
            countUp();
            then?.Invoke();
        });
    }
}
