namespace Ostrel.Logic.Definitions.Shop;

/// <summary>Something that the shop gives away again and again.</summary>
/// <param name="Lock">The kind of timed lock that stands until the next one is due.</param>
/// <param name="Hours">From one to the next.</param>
public sealed record FreeItem(string Lock, int Hours)
{
    public static readonly FreeItem Chest = new("FreeChest", 4);
    public static readonly FreeItem Coins = new("FreeSCBundle", 8);
    public static readonly FreeItem Gems = new("FreeHCBundle", 24);
    public static readonly FreeItem Card = new("FreeCardOffer", 24);

    /// <summary>The daily gems of subscribers. Whoever comes at about the same time each day finds them ready.</summary>
    public static readonly FreeItem Subscription = new("vipPickedUp", 20);

    /// <summary>The same for the older subscription.</summary>
    public static readonly FreeItem Monthly = new("monthlyPickedUp", 20);

    /// <summary>What everybody gets.</summary>
    public static readonly IReadOnlyList<FreeItem> All = [Chest, Coins, Gems, Card];

    /// <summary>The free item that the shop has under this id; null for what it sells.</summary>
    public static FreeItem? Find(string shopId, Globals globals) =>
        shopId == globals.FreeCoinsId ? Coins
        : shopId == globals.FreeChestId ? Chest
        : shopId == globals.FreeAndroidGemsId || shopId == globals.FreeIOSGemsId || shopId == globals.FreeAmazonGemsId ? Gems
        : null;

    /// <summary>The daily gems of a kind of subscription.</summary>
    public static FreeItem DailyGems(string subscription) => subscription == StorePackage.Monthly ? Monthly : Subscription;

    /// <summary>How much more subscribers get.</summary>
    public int Times(bool isVip) => isVip && (this == Coins || this == Card) ? 2 : 1;

    public bool IsReady(IEnumerable<ITimedLock> locks, DateTimeOffset now) => !locks.Any(running => running.EffectType == Lock && now < running.End);
}
