using Ostrel.Game.Services.Store;
using Ostrel.Logic.Definitions.Shop;
using static Ostrel.Game.Ui.Shop.ShopItemData;

namespace Ostrel.Game.Ui.Shop;

/// <summary>
/// What the shop has for a player at a moment. Prices and amounts come from the rules by which the server charges and pays, so
/// the shelves, the stalls and the purchase all read them here.
/// </summary>
/// <param name="user">The player.</param>
/// <param name="now">The moment.</param>
/// <param name="store">Sells for pennies, at its own prices; null: it has not answered.</param>
public sealed class ShopStock(IUser user, DateTimeOffset now, StoreCounter? store = null)
{
    /// <summary>The list of packages and the name by which free gems are claimed.</summary>
    public const string Platform = "Android";

    private readonly long seconds = now.ToUnixTimeSeconds();

    /// <summary>A subscription can end while the shop is open.</summary>
    private readonly bool isVip = user.Vip && !user.TimedEffects.Exists(effect => effect.EffectType == StorePackage.Vip && ((ITimedLock)effect).End <= now);

    public static ShopStock Now => new(Root.User, Root.Instance.UiManager.Clock.UnixTime, PennyStore.Current.Counter);

    /// <summary>The player wanted something that has left the shop meanwhile.</summary>
    public static void SayTooLate() => UiMessageBox.Say("STR_SHOP_TOO_LATE");

    /// <summary>What can be had for nothing once in a while.</summary>
    public List<ShopItemData> Free => [.. AllGems.Concat(AllCoins).Concat(AllChests).Concat(AllCards).Where(static item => item.FreeItem is not null)];

    public List<ShopItemData> Coins => Sold(AllCoins);

    public List<ShopItemData> Chests => Sold(AllChests);

    public List<ShopItemData> Cards => Sold(AllCards);

    /// <summary>For pennies.</summary>
    public List<ShopItemData> Gems => Sold(AllGems);

    private IData Data => user.Data;

    private IEnumerable<ShopItemData> AllCoins => ItemsOf(StoreItem.CoinShop).Select(CoinsOf);

    private IEnumerable<ShopItemData> AllChests => ItemsOf(StoreItem.ChestShop).Where(static item => item.Type == "Chest").Select(ChestOf);

    /// <summary>A card is bought by its place, so none may be left out before it is numbered.</summary>
    private IEnumerable<ShopItemData> AllCards => user.Offers.CardOffers.Index().Where(offer => Data.Units.ContainsKey(offer.Item.PrototypeId)).Select(offer => CardOf(offer.Item, offer.Index));

    private IEnumerable<ShopItemData> AllGems => Data.StorePackages.GetValueOrDefault(Platform, [])
        .Where(package => package.Type == StorePackage.Free || (package.Type is not (StorePackage.Vip or StorePackage.Monthly) && package.DisplayedInShop && store?.Wares.ContainsKey(package.ID) == true))
        .Select(GemsOf);

    /// <summary>Today's cards are over, and the next ones are on their way from the server.</summary>
    private bool AreCardsOver => user.Offers.NextCardOfferRefreshTimestamp is > 0 and var change && change <= now.ToUnixTimeMilliseconds();

    /// <summary>A card's name changes with its stars.</summary>
    public static string NameOf(IUser user, string card) => TextUtils.GetUnitName(user.Data.Units[card].Name, user.Cards.GetValueOrDefault(card)?.Stars ?? 1);

    /// <summary>The same thing as it is now; null when the shop does not have it any more.</summary>
    public ShopItemData? Find(ShopItemData item) =>
        (item.Type switch
        {
            ItemType.COIN => AllCoins,
            ItemType.CHEST => AllChests,
            ItemType.HERO => AreCardsOver ? [] : AllCards,
            _ => AllGems,
        }).FirstOrDefault(other => (other.ID, other.Order) == (item.ID, item.Order));

    private static List<ShopItemData> Sold(IEnumerable<ShopItemData> items) => [.. items.Where(static item => item.FreeItem is null)];

    private IEnumerable<StoreItem> ItemsOf(string shop) => Data.StoreItems.GetValueOrDefault(shop, []).OrderBy(static item => item.Order);

    private ShopItemData CoinsOf(StoreItem item)
    {
        var free = FreeItem.Find(item.Value, Data.Globals);
        var times = free?.Times(isVip) ?? 1;
        var coins = item.GetAmountAt(seconds) * times;
        return new()
        {
            ID = item.Value,
            Type = ItemType.COIN,
            Name = Amount(item.Amount * times, "STR_COINS_UI_CZECH"),
            Bonus = coins > item.Amount * times ? Amount(coins, "STR_COINS_UI_CZECH") : "",
            BonusTimestamp = item.BonusTimestamp,
            SpriteIcon = item.IconName,
            Price = PriceOf(free, Price.Of(item, seconds)),
            DiscountTimestamp = item.SC > 0 ? item.SCDiscountTimestamp : item.HCDiscountTimestamp,
            FreeItem = free,
            UnlockAt = UnlockOf(item),
            Vip = free is not null && isVip,
            Order = item.Order,
            Reward = new Reward { Soft = coins },
            StoreItem = item,
        };
    }

    private ShopItemData ChestOf(StoreItem item)
    {
        var free = FreeItem.Find(item.Value, Data.Globals);
        var isBetter = free is not null && isVip && !string.IsNullOrEmpty(item.VipValue);
        var chest = Data.SlotChests[Data.Utils.GetScaledChestId(isBetter ? item.VipValue! : item.Value, user)];
        return new()
        {
            ID = item.Value,
            Type = ItemType.CHEST,
            Name = Root.Instance.Text.GetText(chest.Name),
            SpriteIcon = chest.ChestType,
            Price = PriceOf(free, Price.Reduced(item.GetCostAt(chest, seconds), Cost.CoinsOrGems(chest.PriceSC, chest.PriceHC))),
            DiscountTimestamp = chest.PriceSC > 0 ? item.SCDiscountTimestamp : item.HCDiscountTimestamp,
            FreeItem = free,
            UnlockAt = UnlockOf(item),
            Vip = free is not null && isVip,
            Order = item.Order,
            Chest = chest,
            StoreItem = item,
        };
    }

    private ShopItemData GemsOf(StorePackage package)
    {
        var gems = package.GemAmount + package.BonusGems;
        var free = package.Type == StorePackage.Free ? FreeItem.Gems : null;
        return new()
        {
            ID = package.ID,
            Type = ItemType.GEM,
            Name = Amount(package.GemAmount, "STR_GEMS_UI_CZECH"),
            Bonus = package.BonusGems > 0 ? Amount(gems, "STR_GEMS_UI_CZECH") : "",
            SpriteIcon = package.IconName,
            Price = PriceOf(free, Price.AtStore(store?.Wares.GetValueOrDefault(package.ID)?.Price ?? "")),
            FreeItem = free,
            Reward = new Reward { Hard = gems },
        };
    }

    private ShopItemData CardOf(Offers.CardOfferData offer, int slot)
    {
        var bought = user.Offers.CardOfferPurchases.ElementAtOrDefault(slot);
        var place = ItemsOf(StoreItem.CardOffer).FirstOrDefault(item => item.Order == slot + 1);
        var free = Offers.IsFree(offer) ? FreeItem.Card : null;
        var copies = offer.Amount * (free?.Times(isVip) ?? 1);
        var regular = Cost.CoinsOrGems(Offers.GetPrice(offer.BaseSCCost, bought, 1, 0), Offers.GetPrice(offer.BaseHCCost, bought, 1, 0));
        return new()
        {
            ID = offer.PrototypeId,
            Type = ItemType.HERO,
            Name = TextUtils.GetCopies(copies, NameOf(user, offer.PrototypeId)),
            SpriteIcon = offer.PrototypeId,
            Price = PriceOf(free, Price.Reduced(Offers.GetCostAt(offer, bought, place, seconds), regular)),
            DiscountTimestamp = (offer.BaseSCCost > 0 ? place?.SCDiscountTimestamp : place?.HCDiscountTimestamp) ?? 0,
            FreeItem = free,
            Vip = free is not null && isVip,
            IsNew = !user.Cards.ContainsKey(offer.PrototypeId),
            Order = slot,
            Reward = new Reward { Units = { [offer.PrototypeId] = copies } },
        };
    }

    /// <summary>What is free has no other price, and waits until its lock has ended.</summary>
    private Price PriceOf(FreeItem? free, Price sold) => free is null ? sold : new Price(new Cost())
    {
        LockedUntil = user.TimedLocks
            .Where(running => running.EffectType == free.Lock)
            .Select(static running => ((ITimedLock)running).End)
            .Where(end => end > now)
            .Select(static end => end.ToUnixTimeMilliseconds())
            .DefaultIfEmpty().Max(),
    };

    private string UnlockOf(StoreItem item) => string.IsNullOrEmpty(item.Unlock) || user.IsMissionFinished(item.Unlock) ? "" : item.Unlock;

    private static string Amount(int amount, string word) => Root.Instance.Text.GetText(word, "value", TextUtils.GetNumberWithSpacing(amount));
}
