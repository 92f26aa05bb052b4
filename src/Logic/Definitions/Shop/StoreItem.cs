namespace Ostrel.Logic.Definitions.Shop;

/// <summary>Something the shop sells for soft or hard currency.</summary>
public sealed class StoreItem
{
    /// <summary>The list with coins for gems.</summary>
    public const string CoinShop = "CoinShop";

    public const string ChestShop = "ChestShop";

    /// <summary>The list that says when each place for a card has a discount.</summary>
    public const string CardOffer = "CardOffer";

    public string Name { get; set; } = "";
    public int Amount { get; set; }
    public int HC { get; set; }
    public int HCDiscount { get; set; }

    /// <summary>When the discount ends, in Unix time.</summary>
    public long HCDiscountTimestamp { get; set; }

    public int Order { get; set; }
    public int SC { get; set; }
    public int SCDiscount { get; set; }
    public long SCDiscountTimestamp { get; set; }
    public string Value { get; set; } = "";

    /// <summary>What subscribers get instead.</summary>
    public string? VipValue { get; set; }

    public string IconName { get; set; } = "";
    public string Type { get; set; } = "";
    public string? Unlock { get; set; }
    public int Bonus { get; set; }
    public long BonusTimestamp { get; set; }

    /// <summary>The price at a Unix second: a discount holds until its end, one without an end always.</summary>
    public Cost GetCostAt(long utcNow) => SC > 0
        ? new() { Soft = Reduce(SC, SCDiscount, SCDiscountTimestamp, utcNow) }
        : new() { Hard = Reduce(HC, HCDiscount, HCDiscountTimestamp, utcNow) };

    /// <summary>The price of the chest that this item sells: chests have their own prices, the item says how long their discount holds.</summary>
    public Cost GetCostAt(SlotChestDefinition chest, long utcNow) => chest.PriceSC > 0
        ? new() { Soft = Reduce(chest.PriceSC, chest.DiscountSC, SCDiscountTimestamp, utcNow) }
        : new() { Hard = Reduce(chest.PriceHC, chest.DiscountHC, HCDiscountTimestamp, utcNow) };

    /// <summary>What one of it holds at a Unix second, the bonus included while it runs.</summary>
    public int GetAmountAt(long utcNow) => Amount + (IsRunning(BonusTimestamp, utcNow) ? Bonus : 0);

    /// <summary>Whether a discount or bonus that ends at that Unix second still holds; 0 is no end.</summary>
    public static bool IsRunning(long end, long utcNow) => end == 0 || utcNow < end;

    /// <summary>What has no price has no discount.</summary>
    private static int Reduce(int price, int discount, long end, long utcNow) => price > 0 && IsRunning(end, utcNow) ? price - discount : price;
}
