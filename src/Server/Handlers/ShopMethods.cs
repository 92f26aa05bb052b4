/*
 * Sells things for coins and gems and hands out what is free after a cooldown. A purchase looks up
 * the item or offer, takes the price through Buy or visit.Pay, and only then gives a Reward to
 * visit.Receive. Free things go through Take instead, which checks a timed lock and starts it
 * anew. Refusals are mostly exceptions: TooLateException for what is gone, owned or still locked,
 * ImpossibleRequestException for what cannot be had. RedeemCode and UnlockOffer report failure in
 * their answers.
 */
using Ostrel.Logic.Definitions.Shop;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Server.Rules;
using static Ostrel.Logic.Definitions.Campaign.QuestDefinition;

namespace Ostrel.Server.Handlers;

/// <summary>Everything that coins and gems buy, and what is free once in a while.</summary>
internal static class ShopMethods
{
    /// <summary>
    /// Upper bound for CheckAmount, which also limits how many chests one request can roll.
    /// </summary>
    private const int MostAtOnce = 100;
    private const int LongestCode = 64;

    public static EmptyResponse BuyCoins(Visit visit, BuyCoinsRequest request)
    {
        // The request names the listed amount; what is credited comes from GetAmountAt and may
        // differ with the time.
        var item = FindItem(visit, StoreItem.CoinShop, item => item.Amount == request.Amount);
        var coins = item.GetAmountAt(visit.Time.ToUnixTimeSeconds());
        if (FreeItem.Find(item.Value, visit.Data.Globals) == FreeItem.Coins)
        {
            Take(visit, FreeItem.Coins);
            // The factor is applied before the reward is made doublable, so the offer to double
            // covers the same sum that is received: 500 coins with a factor of 2 are 1000 in both.
            coins *= FreeItem.Coins.Times(visit.Info.IsVip);
            visit.MakeDoublable(DoubleRewardRequest.Shop, new Reward { Soft = coins });
        }
        else
        {
            Buy(visit, item, item.GetCostAt(visit.Time.ToUnixTimeSeconds()), 1);
        }
        visit.Receive(new Reward { Soft = coins });
        return new();
    }

    /// <summary>Chests are sold by type: the player's league decides which of that type it is.</summary>
    public static BuyShopChestResponse BuyChest(Visit visit, BuyShopChestRequest request)
    {
        var item = FindItem(visit, request.ShopId, item => item.Value == request.ChestId && item.Type == "Chest");
        CheckAmount(request.Amount);
        var isFree = FreeItem.Find(item.Value, visit.Data.Globals) == FreeItem.Chest;
        // The VIP variant replaces the chest only when it is free; a VIP who pays gets the
        // ordinary one.
        var chest = visit.ScaledChest(isFree && visit.Info.IsVip && !string.IsNullOrEmpty(item.VipValue) ? item.VipValue : item.Value);
        if (isFree)
        {
            if (request.Amount != 1)
                throw new ImpossibleRequestException("There is one free chest at a time.");
            Take(visit, FreeItem.Chest);
            visit.Count(TaskType.claimedFreeChest);
        }
        else
        {
            // The price depends on the scaled chest, so the scaling has to come first.
            Buy(visit, item, item.GetCostAt(chest, visit.Time.ToUnixTimeSeconds()), request.Amount);
        }
        // ToList rolls the chests once, so the answer shows exactly what the player received.
        var rewards = Enumerable.Range(0, request.Amount).Select(_ => visit.Roll(chest)).ToList();
        rewards.ForEach(visit.Receive);
        return new() { Rewards = rewards };
    }

    /// <summary>
    /// Buys a whole basket, line by line. Chests and free coins go through the handlers above, so
    /// their locks and prices apply here, too.
    /// </summary>
    public static EmptyResponse BuyItems(Visit visit, BuyItemsRequest request)
    {
        foreach (var line in request.Items)
        {
            // ContentAmount picks the item and Amount says how many of it: a line with 1000 and 3
            // buys three packs of 1000 coins.
            var item = FindItem(visit, request.Shop, item => item.Value == line.Value && item.Amount == line.ContentAmount && item.Type is "Coins" or "Chest");
            CheckAmount(line.Amount);
            if (item.Type == "Chest")
            {
                BuyChest(visit, new BuyShopChestRequest(item.Value, request.Shop, line.Amount));
            }
            else if (FreeItem.Find(item.Value, visit.Data.Globals) == FreeItem.Coins)
            {
                BuyCoins(visit, new BuyCoinsRequest(item.Amount));
            }
            else
            {
                Buy(visit, item, item.GetCostAt(visit.Time.ToUnixTimeSeconds()), line.Amount);
                visit.Receive(new Reward { Soft = item.GetAmountAt(visit.Time.ToUnixTimeSeconds()) * line.Amount });
            }
        }
        return new();
    }

    public static EmptyResponse BuyCard(Visit visit, BuyCardsOfferRequest request)
    {
        var offers = visit.Offers;
        // A slot outside the list, even a negative one, yields null and is refused.
        if (offers.CardOffers.ElementAtOrDefault(request.SlotId) is not { } offer)
            throw new ImpossibleRequestException("There is no such offer.");
        // The slot may hold another card by now. Comparing the prototype keeps the player from
        // paying for a card he did not choose.
        if (offer.PrototypeId != request.PrototypeId)
            throw new TooLateException($"\"{request.PrototypeId}\" is not on offer there any more.");
        var reward = new Reward { Units = { [request.PrototypeId] = offer.Count } };
        // An offer without any base price is the free card, which has a cooldown instead of a
        // purchase count.
        if (offer is { BaseSC: 0, BaseHC: 0 })
        {
            Take(visit, FreeItem.Card);
            reward.Units[request.PrototypeId] *= FreeItem.Card.Times(visit.Info.IsVip);
            visit.MakeDoublable(DoubleRewardRequest.Shop, reward);
        }
        else
        {
            // The price is reckoned from the purchases made before this one: the first passes 0,
            // the second 1.
            var bought = offers.CardOfferPurchases[request.SlotId]++;
            // Slots count from 0 and Order from 1, so slot 0 belongs to the item with Order 1.
            var place = visit.Data.StoreItems[StoreItem.CardOffer].Find(item => item.Order == request.SlotId + 1);
            visit.Pay(Offers.GetCostAt(offer.ToData(), bought, place, visit.Time.ToUnixTimeSeconds()));
        }
        visit.Receive(reward);
        return new();
    }

    /// <summary>A special deal, or a gift: both are messages of the inbox, and gone once taken.</summary>
    public static BuyOfferResponse BuyOffer(Visit visit, BuyOfferRequest request)
    {
        // Offers for real money are refused here, as this path takes only coins and gems.
        if (visit.Inbox.Messages.Values.OfType<ShopOfferMessage>().FirstOrDefault(offer => offer.Key == request.OfferKey) is not { IsIAP: false } offer)
        {
            throw visit.Memory.Letters.Contains(request.OfferKey)
                ? new TooLateException($"The offer \"{request.OfferKey}\" is gone.")
                : new ImpossibleRequestException($"There is no offer \"{request.OfferKey}\".");
        }
        if (offer.IsFree)
            visit.Reason = "inbox";
        visit.Pay(new Cost { Soft = offer.PriceSoft, Hard = offer.PriceHard });
        return new() { Reward = HandOver(visit, offer) };
    }

    /// <summary>The offer is gone once it was taken.</summary>
    public static Reward HandOver(Visit visit, ShopOfferMessage offer)
    {
        // Nothing is charged here: the caller must have taken the payment already, as BuyOffer
        // does.
        visit.Inbox.Messages.Remove(offer.Id);
        var reward = new Reward();
        if (offer.Reward is not null)
            reward.Add(offer.Reward);
        // Only gems out of the chest are dropped, not those in offer.Reward. If the offer costs 50
        // gems and the chest rolls 10 gems and 200 coins, the chest adds just the coins.
        if (!string.IsNullOrEmpty(offer.Chest))
        {
            var content = visit.RollPromised(visit.ScaledChest(offer.Chest));
            // Nobody pays gems for gems.
            if (offer.PriceHard > 0)
                content.Hard = 0;
            reward.Add(content);
        }
        visit.Receive(reward);
        return reward;
    }

    public static UnlockOfferResponse UnlockOffer(Visit visit, UnlockOfferRequest request)
    {
        // Only letters marked ByLink can be fetched this way. An unknown key, or a letter that
        // Deliver turns down, gives a null UnlockedId.
        var letter = visit.Content.Letters.Find(letter => letter.ByLink && letter.Key == request.OfferId);
        return new() { UnlockedId = letter is not null && visit.Deliver(letter) ? letter.Key : null };
    }

    /// <summary>The gems that everybody gets, or those of a subscription.</summary>
    public static EmptyResponse ClaimFreeGems(Visit visit, ClaimFreeGems request)
    {
        // The name of the lock is accepted as another word for the free package.
        var type = request.PackageType == FreeItem.Gems.Lock ? StorePackage.Free : request.PackageType;
        if (type is not (StorePackage.Free or StorePackage.Vip or StorePackage.Monthly) || !visit.Data.StorePackages.TryGetValue(request.Platform, out var packages)
            || packages.Find(package => package.Type == type) is not { } package)
            throw new ImpossibleRequestException($"There are no gems to claim for \"{request.PackageType}\".");
        // Free gems wait for the cooldown, while the subscriptions are left to
        // PurchaseMethods.PickUp.
        if (type == StorePackage.Free)
            Take(visit, FreeItem.Gems);
        else
            PurchaseMethods.PickUp(visit, type);
        // Bonus gems come with the free package alone: 20 gems and a bonus of 5 make 25 there, but
        // 20 for a subscription.
        visit.Receive(new Reward { Hard = package.GemAmount + (type == StorePackage.Free ? package.BonusGems : 0) });
        return new();
    }

    public static ConsumePromoCodeResponse RedeemCode(Visit visit, ConsumePromoCodeRequest request)
    {
        // Codes are compared in capitals without outer spaces, so the keys of PromoCodes must be
        // in capitals to be found.
        var code = request.Code.Trim().ToUpperInvariant();
        if (code.Length > LongestCode || !visit.Content.PromoCodes.TryGetValue(code, out var promotion))
            return new() { Result = ConsumePromoCodeResponse.Results.Invalid };
        // This stands before the expiry check, so a code that was redeemed and has since run out
        // reports UsedUp. At the very moment of Until a code has already expired.
        if (visit.Property.PromoCodes.Contains(code))
            return new() { Result = ConsumePromoCodeResponse.Results.UsedUp };
        if (promotion.Until <= visit.Time)
            return new() { Result = ConsumePromoCodeResponse.Results.Expired };
        visit.Property.PromoCodes.Add(code);
        visit.Receive(promotion.Reward);
        return new() { Result = ConsumePromoCodeResponse.Results.Valid, Reward = promotion.Reward };
    }

    public static EmptyResponse BuyGear(Visit visit, BuyOstrelGearRequest request)
    {
        if (visit.Data.OstrelGear.Find(gear => gear.ID == request.GearId) is not { InShop: true } gear)
            throw new ImpossibleRequestException($"\"{request.GearId}\" is not for sale.");
        // Gear is owned once, so a second purchase is refused before it costs anything.
        if (visit.Property.UnlockedOstrelGear.Contains(gear.ID))
            throw new TooLateException($"The player has \"{request.GearId}\" already.");
        visit.Pay(new Cost { Soft = gear.SC, Hard = gear.HC });
        visit.Receive(new Reward { OstrelGear = [gear.ID] });
        return new();
    }

    /// <summary>
    /// Claims a free item or throws while its lock still runs. Call it before giving the reward, or
    /// the item could be had during its cooldown.
    /// </summary>
    private static void Take(Visit visit, FreeItem item)
    {
        if (!item.IsReady(visit.Info.TimedLocks, visit.Time))
            throw new TooLateException("This is free again later.");
        visit.Reason = "free_item";
        // The booster scales the cooldown: 4 hours with a boost of 0.5 lock the item for 2.
        visit.Lock(item.Lock, TimeSpan.FromHours(item.Hours * visit.Boost(LiveOpsBooster.BoosterTypes.SHOP_COOLDOWN)));
        visit.Count(TaskType.collectFreeItems);
    }

    private static void Buy(Visit visit, StoreItem item, Cost cost, int amount)
    {
        // Without this, an item that lacks a price in both currencies would be given away.
        if (cost is { Soft: <= 0, Hard: <= 0 })
            throw new ImpossibleRequestException($"\"{item.Value}\" has no price in coins or gems.");
        // An overflow throws here instead of wrapping around to a wrong, perhaps negative, price.
        visit.Pay(new Cost { Soft = checked(cost.Soft * amount), Hard = checked(cost.Hard * amount) });
    }

    /// <summary>
    /// Zero or less must not get through, since prices and coins are multiplied by the amount.
    /// </summary>
    private static void CheckAmount(int amount)
    {
        if (amount is < 1 or > MostAtOnce)
            throw new ImpossibleRequestException($"The shop sells 1 to {MostAtOnce} at once.");
    }

    /// <summary>
    /// Finds the first match in the named shop. If that one is still locked the request fails, even
    /// if a later item would match, too.
    /// </summary>
    private static StoreItem FindItem(Visit visit, string shop, Predicate<StoreItem> wanted)
    {
        if (!visit.Data.StoreItems.TryGetValue(shop, out var items) || items.Find(wanted) is not { } item)
            throw new ImpossibleRequestException($"\"{shop}\" does not have this.");
        // An item without an Unlock is open to everybody; otherwise the player must have won what
        // it names.
        return string.IsNullOrEmpty(item.Unlock) || visit.HasWon(item.Unlock)
            ? item
            : throw new ImpossibleRequestException($"\"{item.Value}\" is not to be had yet.");
    }
}
