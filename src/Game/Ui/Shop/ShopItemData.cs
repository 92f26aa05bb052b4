using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Game.Ui.Shop;

/// <summary>Something that stands on a shelf: what it costs now, what it brings and what keeps the player from it.</summary>
public sealed record ShopItemData
{
    public enum ItemType
    {
        COIN = 0,
        GEM = 1,
        CHEST = 2,
        HERO = 3,
    }

    /// <summary>As the server knows it; a card goes by its unit.</summary>
    public required string ID { get; init; }

    public required ItemType Type { get; init; }

    public required string Name { get; init; }

    /// <summary>What it is with the bonus, as long as there is one; else empty.</summary>
    public string Bonus { get; init; } = "";

    /// <summary>When the bonus ends, in Unix time; 0: never.</summary>
    public long BonusTimestamp { get; init; }

    /// <summary>The picture in the shop, the type of the chest or the unit.</summary>
    public required string SpriteIcon { get; init; }

    public required Price Price { get; init; }

    /// <summary>When the discount ends, in Unix time; 0: never.</summary>
    public long DiscountTimestamp { get; init; }

    /// <summary>Null for what is sold.</summary>
    public FreeItem? FreeItem { get; init; }

    /// <summary>The mission that is to be won first; empty when nothing is.</summary>
    public string UnlockAt { get; init; } = "";

    /// <summary>A subscriber gets more of it.</summary>
    public bool Vip { get; init; }

    /// <summary>The player has no such card.</summary>
    public bool IsNew { get; init; }

    /// <summary>The place on its shelves; cards are bought by it.</summary>
    public int Order { get; init; }

    /// <summary>What the player receives, except for what lies in a chest.</summary>
    public Reward Reward { get; init; } = new();

    /// <summary>The list of the world in which it stands; empty for gems.</summary>
    public string Shop => Type switch
    {
        ItemType.COIN => StoreItem.CoinShop,
        ItemType.CHEST => StoreItem.ChestShop,
        ItemType.HERO => StoreItem.CardOffer,
        _ => "",
    };

    /// <summary>What is in it when it is a chest.</summary>
    public SlotChestDefinition? Chest { get; init; }

    /// <summary>What the purchase is asked for with.</summary>
    public StoreItem? StoreItem { get; init; }

    /// <summary>It can be taken for nothing, now.</summary>
    public bool IsFree => FreeItem is not null && UnlockAt.Length == 0 && Price.LockedUntil == 0;

    /// <summary>It was taken, and comes again.</summary>
    public bool IsCollected => FreeItem is not null && Price.LockedUntil > 0;
}
