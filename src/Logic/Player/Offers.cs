using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Logic.Player;

/// <summary>The shop's card offers for the player. Times are milliseconds.</summary>
public sealed class Offers
{
    public List<CardOfferData> CardOffers { get; set; } = [];

    /// <summary>How many of each offer were bought, by its position.</summary>
    public List<int> CardOfferPurchases { get; set; } = [];

    public long RegenerationTimestamp { get; set; }
    public long NextCardOfferRefreshTimestamp { get; set; }

    /// <summary>The price of <paramref name="count"/> more items; the n-th item costs n times the discounted base cost.</summary>
    public static int GetPrice(int baseCost, int alreadyBought, int count, int baseDiscount) =>
        count * (baseCost - baseDiscount) * (count + 2 * alreadyBought + 1) / 2;

    /// <summary>What the next one costs at a Unix second; a discount holds as long as the shop says for its place.</summary>
    public static Cost GetCostAt(CardOfferData offer, int alreadyBought, StoreItem? place, long utcNow) => offer.BaseSCCost > 0
        ? new() { Soft = GetPrice(offer.BaseSCCost, alreadyBought, 1, StoreItem.IsRunning(place?.SCDiscountTimestamp ?? 0, utcNow) ? offer.BaseSCDiscount : 0) }
        : new() { Hard = GetPrice(offer.BaseHCCost, alreadyBought, 1, StoreItem.IsRunning(place?.HCDiscountTimestamp ?? 0, utcNow) ? offer.BaseHCDiscount : 0) };

    public static bool IsFree(CardOfferData offer) => offer is { BaseSCCost: 0, BaseHCCost: 0 };

    public sealed class CardOfferData
    {
        /// <summary>The unit on offer.</summary>
        public string PrototypeId { get; set; } = "";

        public int BaseSCCost { get; set; }
        public int BaseHCCost { get; set; }
        public int BaseSCDiscount { get; set; }
        public int BaseHCDiscount { get; set; }
        public int Amount { get; set; }
    }
}
