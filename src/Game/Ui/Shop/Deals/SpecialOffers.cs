using Ostrel.Game.Services.Store;
using Ostrel.Game.Ui.Events.Inbox;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Shop.Deals;

/// <summary>The inbox's special deals: for coins, for gems, or for pennies at the store.</summary>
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

    /// <summary>Whether the player can buy it here: it has a price, or the store knows one.</summary>
    public static bool IsSold(ShopOfferMessage offer) => offer.IsIAP ? WareOf(offer) is not null : offer.IsInGamePurchase;

    public static Price PriceOf(ShopOfferMessage offer) => WareOf(offer) is { } ware ? Price.AtStore(ware.Price) : new(new Cost { Soft = offer.PriceSoft, Hard = offer.PriceHard });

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

    private static StoreWare? WareOf(ShopOfferMessage offer) => PennyStore.Current.Counter?.Wares.GetValueOrDefault(offer.StoreIds.GetValueOrDefault(PennyStore.Name, ""));

    private static IEnumerable<ShopOfferMessage> All(IUser user, long now) => user.Inbox.Messages.Values.OfType<ShopOfferMessage>()
        .Where(offer => IsSold(offer) && (offer.LastsUntil == BaseInboxMessage.NoEnd || offer.LastsUntil > now));
}
