/*
 * Fills the shop's card offers anew once the last ones have run out, and otherwise leaves them
 * alone. Each entry of Places draws one random card that the player can find and that is not on
 * offer yet, priced by its own rarity.
 */
namespace Ostrel.Server.Rules;

/// <summary>The cards that the shop offers for a day; the first is free.</summary>
internal static class CardOffers
{
    /// <summary>
    /// Counted from the visit that renews the offers, not from midnight.
    /// </summary>
    private static readonly TimeSpan Rotation = TimeSpan.FromDays(1);

    /// <summary>What one purchase of a card holds and costs, the first time.</summary>
    private static readonly Dictionary<string, OffersSection.CardOffer> Prices = new()
    {
        [Rarities.Common] = new() { Count = 5, BaseSC = 40 },
        [Rarities.Rare] = new() { Count = 2, BaseSC = 80 },
        [Rarities.Epic] = new() { Count = 1, BaseSC = 400 },
        [Rarities.Legendary] = new() { Count = 1, BaseHC = 60 },
        [Rarities.Ultimate] = new() { Count = 1, BaseHC = 150 },
    };

    private static readonly string[] Places = [Rarities.Common, Rarities.Common, Rarities.Common, Rarities.Rare, Rarities.Rare, Rarities.Epic];

    public static void RenewCardOffers(this Visit visit)
    {
        var offers = visit.Offers;
        if (visit.Now < offers.NextCardOfferRefreshTimestamp)
            return;
        offers.CardOfferRefreshTimestamp = visit.Now;
        offers.NextCardOfferRefreshTimestamp = visit.Now + (long)Rotation.TotalMilliseconds;
        offers.CardOffers = [];
        foreach (var rarity in Places)
        {
            // Now and then the last place holds something rarer.
            var wanted = rarity == Rarities.Epic && visit.Random.Next(5) == 0 ? Rarities.Legendary : rarity;
            var cards = visit.Data.Units.Values
                .Where(unit => visit.CanFind(unit.Id) && !offers.CardOffers.Exists(offer => offer.PrototypeId == unit.Id))
                .ToList();
            // If no card of the wanted rarity is left, the draw falls back to whatever else the
            // player can find.
            if (cards.Exists(unit => unit.Rarity == wanted))
                cards.RemoveAll(unit => unit.Rarity != wanted);
            // Later places would draw from the same empty pool, so the shop shows fewer offers.
            if (cards.Count == 0)
                break;
            var card = cards[visit.Random.Next(cards.Count)];
            // The copy made by "with" keeps the shared price table unchanged.
            var price = Prices[card.Rarity] with { PrototypeId = card.Id };
            offers.CardOffers.Add(offers.CardOffers.Count == 0 ? price with { Count = 1, BaseSC = 0, BaseHC = 0 } : price);
        }
        // One zero for each offer, at the same index, so it must be made after the offers are
        // complete.
        offers.CardOfferPurchases = [.. new int[offers.CardOffers.Count]];
    }
}
