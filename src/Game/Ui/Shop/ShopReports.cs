/*
 * Turns what happens in the shop into analytics events. Opening the shop also notifies two further
 * tracking layers. A click on a ware reports its price and kind of payment, while the events about
 * offers share the fields that Describe builds, so a change there reaches them all.
 */
using Ostrel.Game.Services.Reports;
using Ostrel.Logic.Player.Inbox;
using static Ostrel.Game.Ui.Shop.Deals.NewShopSpecialDealWindow;

namespace Ostrel.Game.Ui.Shop;

/// <summary>Counts what players look at in the shop and what they take.</summary>
public static class ShopReports
{
    /// <summary>The day since which there is the offer: each name begins with it.</summary>
    private const int LengthOfDay = 9;

    public static void Opened()
    {
        AnalyticsManager.Track(AnalyticsEvent.shop_opened);
        FacebookLayer.ShopGemNotif();
        AppsFlyerLayer.TrackRichEvent("open_gem_shop");
    }

    public static void ItemClicked(ShopItemData item)
    {
        var cost = item.Price.Cost;
        // The first match wins: a store price in pennies, then gold, then gems, else "free". A
        // cost of 0 gold and 50 gems gives ("50", "gems"). The separate "free" field is false
        // while a free ware is still locked.
        var (price, type) = item.Price.Pennies is { } pennies ? (pennies, "schmeckles") : cost.Soft > 0 ? ($"{cost.Soft}", "gold") : cost.Hard > 0 ? ($"{cost.Hard}", "gems") : ("free", "free");
        AnalyticsManager.Track(AnalyticsEvent.shop_item_clicked, ("id", item.ID), ("price", price), ("price_type", type), ("free", item.IsFree), ("shopid", item.Shop), ("soft", cost.Soft), ("hard", cost.Hard));
    }

    public static void OfferShown(ShopOfferMessage offer, DisplayLocations location)
    {
        AnalyticsManager.Track(AnalyticsEvent.offer_show, Describe(offer, location));
        AnalyticsManager.Track(AnalyticsEvent.offer_interaction, [("interaction_type", "impression"), .. Describe(offer, location)]);
    }

    public static void OfferBought(ShopOfferMessage offer, DisplayLocations location) => AnalyticsManager.Track(AnalyticsEvent.offer_buy, Describe(offer, location, ("source", "popup")));

    private static (string Name, object? Value)[] Describe(ShopOfferMessage offer, DisplayLocations location, params ReadOnlySpan<(string, object?)> more)
    {
        var name = offer.Name ?? "";
        // A name of 12 characters keeps its last 3 as the clear name; one of 9 or fewer, or none,
        // gives an empty one.
        return [("offer_name", name), ("offer_name_clear", name.Length > LengthOfDay ? name[LengthOfDay..] : ""), .. more, ("location", $"{location}")];
    }
}
