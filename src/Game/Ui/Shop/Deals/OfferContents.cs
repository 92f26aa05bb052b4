using Ostrel.Logic.Definitions.Shop;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Shop.Deals;

/// <summary>One of the things in a deal.</summary>
/// <param name="Text">How many, or how much.</param>
/// <param name="UnitId">The card; null for anything else.</param>
/// <param name="Picture">The path of what is no card.</param>
public sealed record OfferThing(string Text, string? UnitId, string Picture = "");

/// <summary>What a deal or a gift holds, the best first: cards, the cards that its chest promises, coins and gems.</summary>
public static class OfferContents
{
    /// <summary>From how much on the next larger picture of coins or gems serves.</summary>
    private static readonly int[] CoinSteps = [500, 1500, 4000, 10_000];
    private static readonly int[] GemSteps = [10, 30, 80, 200];

    /// <summary>Null for an offer without one.</summary>
    public static SlotChestDefinition? ChestOf(ShopOfferMessage offer, IUser user) => user.Data.SlotChests.GetValueOrDefault(user.Data.Utils.GetScaledChestId(offer.Chest ?? "", user));

    public static List<OfferThing> Of(ShopOfferMessage offer, IUser user)
    {
        var reward = offer.Reward ?? new Reward();
        var chest = ChestOf(offer, user);
        var things = reward.Units.Where(unit => user.Data.Units.ContainsKey(unit.Key)).Select(static unit => new OfferThing($"x{unit.Value}", unit.Key)).ToList();
        if (chest is not null)
        {
            var hints = user.Data.Utils.GetChestHints(chest.ChestId, user);
            things.AddRange(Rarities.All.Reverse().Where(rarity => hints[rarity].Guaranteed > 0)
                .Select(rarity => new OfferThing($"x{hints[rarity].Guaranteed}", null, $"Sprites/CardBacks/card_back_{rarity.ToLowerInvariant()}")));
        }

        Add(reward.Soft + (chest?.MinSC ?? 0), "coins", CoinSteps);
        Add(reward.Hard + (offer.PriceHard > 0 ? 0 : chest?.MinHC ?? 0), "gems", GemSteps);
        return things;

        void Add(int amount, string what, int[] steps)
        {
            if (amount > 0) things.Add(new OfferThing(TextUtils.GetNumberWithSpacing(amount), null, $"Sprites/Shop/{what}_{1 + steps.Count(step => amount >= step)}"));
        }
    }
}
