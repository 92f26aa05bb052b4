using Ostrel.Frame.Core;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Game.Ui.Events.Inbox;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Shop.Deals;

/// <summary>The inbox's special deals that coins or gems can buy. What a store would sell for money is none of them.</summary>
public static class SpecialOffers
{
    /// <summary>Those for the shop, the most important first.</summary>
    /// <param name="user">The player.</param>
    /// <param name="now">In Unix milliseconds.</param>
    public static List<ShopOfferMessage> InShop(IUser user, long now) =>
    [
        .. All(user, now).Where(static offer => offer.OfferTypes.ContainsKey(nameof(ShopOfferMessage.OfferType.Shop)))
            .OrderByDescending(static offer => offer.Priority).ThenByDescending(static offer => offer.Id),
    ];

    /// <summary>The oldest for those who play that event.</summary>
    /// <inheritdoc cref="InShop"/>
    public static ShopOfferMessage? InEvent(IUser user, long now, string eventId) => All(user, now).FirstOrDefault(offer => offer.OfferTypes.ContainsValue(eventId));

    public static Price PriceOf(ShopOfferMessage offer) => new(new Cost { Soft = offer.PriceSoft, Hard = offer.PriceHard });

    /// <summary>Opens its window. Whoever has seen it there is not shown it again by itself.</summary>
    /// <param name="offer">The deal.</param>
    /// <param name="location">Where the player has found it.</param>
    /// <param name="whenClosed">Runs when it was taken or left.</param>
    public static void Open(ShopOfferMessage offer, NewShopSpecialDealWindow.DisplayLocations location, Action whenClosed)
    {
        NewShopSpecialDealWindow.Open(new(offer, Leave, Leave, location));

        void Leave()
        {
            Root.Instance.Object.Get<InboxController>()?.SaveMessageId(offer.Id);
            whenClosed();
        }
    }

    private static IEnumerable<ShopOfferMessage> All(IUser user, long now) => user.Inbox.Messages.Values.OfType<ShopOfferMessage>()
        .Where(offer => offer is { IsIAP: false, IsInGamePurchase: true } && (offer.LastsUntil == BaseInboxMessage.NoEnd || offer.LastsUntil > now));
}
