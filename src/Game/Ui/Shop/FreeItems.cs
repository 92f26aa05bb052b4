using Ostrel.Game.Services.Ads;
using Ostrel.Game.Ui.Hud;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Game.Ui.Shop.Stalls;
using Ostrel.Logic.Definitions.Shop;
using static Ostrel.Game.Ui.Shop.ShopItemData;

namespace Ostrel.Game.Ui.Shop;

/// <summary>Hands out what the shop has for nothing.</summary>
public static class FreeItems
{
    /// <summary>Who has not learned yet that the shop has presents gets them at once.</summary>
    private static bool IsLesson => Root.Instance.UiManager.Tutorial is { KnowsShop: false };

    /// <summary>A tale is to be heard first. When nobody tells one, the things are free all the same.</summary>
    public static bool CostTale => !IsLesson && AdHelper.CanShowShopRewardedVideo() && WatchAdButton.GetStatus() is VideoStatus.Ready or VideoStatus.Requesting;

    /// <param name="item">Can be taken now.</param>
    /// <param name="icon">Keeps the player company while the tale is still on its way.</param>
    /// <param name="then">Runs when it was taken, or could not be.</param>
    public static void Take(ShopItemData item, RectTransform icon, Action then)
    {
        if (!CostTale) Give();
        else if (WatchAdButton.GetStatus() == VideoStatus.Ready) Tell();
        else Root.Instance.UiManager.ShowRVLoading(Tell, icon, onGivenUp: Give);

        void Tell() => AdHelper.Watch(PlaceOf(item.Type), result =>
        {
            if (result == ShowResult.Finished) Give();
        });

        // A tale can double coins and cards.
        void Give()
        {
            if (!IsLesson && item.Type is ItemType.COIN or ItemType.HERO && AdHelper.CanShowRewardedVideo()) ShopWatchAdWindow.Open(new(item, then));
            else Claim(item, Present).Covered().Finally(then);
        }

        void Present(Reward reward)
        {
            if (item.Type == ItemType.GEM) ShopGemsThxWindow.Thank(new(reward.Hard, item.SpriteIcon, "STR_SHOP_GIFT_TITLE", "STR_CONFIRMATION_HC_SUBSCIPTION_BUY", HudHelper.HoldBack(reward)));
            else Grants.Show(reward, ChestOf(item), stars: item.Chest?.Stars ?? 0);
        }
    }

    /// <summary>Asks the server for it.</summary>
    /// <param name="item">What is free.</param>
    /// <param name="onGiven">Gets what has come.</param>
    public static SentRequest Claim(ShopItemData item, Action<Reward> onGiven)
    {
        // A subscription that has just ended brings no more than anybody gets.
        item = ShopStock.Now.Find(item) ?? item;
        var actions = Root.User.Actions;
        return item.Type switch
        {
            ItemType.CHEST => actions.BuyShopChest(item.ID, 1, StoreItem.ChestShop, reply => Tell("FreeChestCollected", Sum(reply.Rewards))),
            ItemType.COIN => actions.BuyCoins(item.StoreItem!.Amount, _ => Tell("FreeCoinsCollected", item.Reward)),
            ItemType.HERO => actions.BuyCardsOffer(item.ID, item.Order, _ => Tell("FreeCardCollected", item.Reward)),
            _ => actions.ClaimFreeGems(FreeItem.Gems.Lock, ShopStock.Platform, _ => Tell("FreeGemsCollected", item.Reward)),
        };

        void Tell(string what, Reward reward)
        {
            onGiven(reward);
            Event.Send(Types.ActionFinished, what);
        }
    }

    /// <summary>Several chests are opened as one.</summary>
    public static Reward Sum(IEnumerable<Reward> rewards)
    {
        var sum = new Reward();
        foreach (var reward in rewards) sum.Add(reward);
        return sum;
    }

    /// <summary>In what it is handed over; coins and gems need nothing.</summary>
    public static string? ChestOf(ShopItemData item) => item.Type == ItemType.HERO ? "free" : item.Chest?.ChestType;

    private static AdPlaces PlaceOf(ItemType type) => type switch
    {
        ItemType.COIN => AdPlaces.RV_ShopFreeCoins,
        ItemType.GEM => AdPlaces.RV_ShopFreeGems,
        ItemType.CHEST => AdPlaces.RV_ShopFreeChest,
        _ => AdPlaces.RV_ShopFreeCard,
    };
}
