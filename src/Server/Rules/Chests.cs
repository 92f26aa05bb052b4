using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Server.Rules;

/// <summary>What lies in a chest.</summary>
internal static class Chests
{
    /// <summary>The type of chest that missions without one of their own give.</summary>
    public const string Regular = "wooden";

    /// <summary>The chest of this type for the highest league that the player reached; a chest's own id stands for itself.</summary>
    public static SlotChestDefinition ScaledChest(this Visit visit, string typeOrId)
    {
        var id = visit.Data.SlotChestProgression.TryGetValue(typeOrId, out var chests) ? chests[Math.Min(visit.HighestLeague, chests.Count - 1)] : typeOrId;
        return visit.Data.SlotChests.TryGetValue(id, out var chest) ? chest : throw new ImpossibleRequestException($"There is no chest \"{typeOrId}\".");
    }

    public static Reward Roll(this Visit visit, SlotChestDefinition chest)
    {
        var content = new Reward
        {
            Soft = visit.Random.Next(chest.MinSC, Math.Max(chest.MinSC, chest.MaxSC) + 1),
            Hard = visit.Random.Next(chest.MinHC, Math.Max(chest.MinHC, chest.MaxHC) + 1),
        };
        foreach (var draw in visit.ContentOf(chest))
        {
            if (visit.Random.NextSingle() < draw.IncludeChance)
                visit.Draw(draw.ItemList, visit.Random.Next(draw.MinAmount, Math.Max(draw.MinAmount, draw.MaxAmount) + 1), content.Units);
        }
        return content;
    }

    /// <summary>Exactly what the chest promises, for those who were shown the numbers before they paid. Only the cards are a surprise.</summary>
    public static Reward RollPromised(this Visit visit, SlotChestDefinition chest)
    {
        var content = new Reward { Soft = chest.MinSC, Hard = chest.MinHC };
        foreach (var draw in visit.ContentOf(chest).Where(static draw => draw.IsCertain))
            visit.Draw(draw.ItemList, draw.MinAmount, content.Units);
        return content;
    }

    /// <summary>How many cards of each rarity <see cref="Roll"/> can give this player, and how likely it gives any. What he cannot find yet is left out.</summary>
    public static Dictionary<string, Chance> ChancesOf(this Visit visit, SlotChestDefinition chest)
    {
        var chances = new Dictionary<string, Chance>();
        foreach (var draws in visit.ContentOf(chest).Where(draw => draw.IncludeChance > 0 && visit.CardsOf(draw.ItemList).Length > 0).GroupBy(draw => visit.Data.ItemListDefs[draw.ItemList].RarityHint))
        {
            var always = draws.Where(static draw => draw.IncludeChance >= 1).ToList();
            chances[draws.Key] = new(
                always.Count > 0 ? always.Sum(static draw => draw.MinAmount) : draws.Min(static draw => draw.MinAmount),
                draws.Sum(static draw => Math.Max(draw.MinAmount, draw.MaxAmount)),
                always.Count > 0 ? 1 : 1 - draws.Aggregate(1f, static (none, draw) => none * (1 - draw.IncludeChance)));
        }
        return chances;
    }

    private static List<ChestItemList> ContentOf(this Visit visit, SlotChestDefinition chest) =>
        visit.Data.ChestContent.TryGetValue(chest.ChestId, out var draws) ? draws : [];

    /// <summary>Spreads the amount over a few different cards of the list.</summary>
    private static void Draw(this Visit visit, string itemList, int left, Dictionary<string, int> units)
    {
        var cards = visit.CardsOf(itemList);
        if (cards.Length == 0)
            return;
        visit.Random.Shuffle(cards);
        var kinds = Math.Min(cards.Length, (int)Math.Ceiling(Math.Sqrt(left)));
        for (var i = 0; i < kinds; i++)
        {
            var last = i == kinds - 1;
            var count = last ? left : visit.Random.Next(1, left - (kinds - i - 1) + 1);
            units[cards[i]] = units.GetValueOrDefault(cards[i]) + count;
            left -= count;
        }
    }

    private static string[] CardsOf(this Visit visit, string itemList)
    {
        if (visit.Content.ItemLists.TryGetValue(itemList, out var cards))
            return [.. cards.Where(visit.CanFind)];
        var rarity = visit.Data.ItemListDefs[itemList].RarityHint;
        return [.. visit.Data.Units.Values.Where(unit => unit.Rarity == rarity && visit.CanFind(unit.Id)).Select(unit => unit.Id)];
    }

    public static bool CanFind(this Visit visit, string unitId) =>
        visit.FindCard(unitId) is not null || visit.Data.Units[unitId].CanBeFound(visit.HighestLeague, visit.HasWon);
}

/// <param name="Least">When there are any.</param>
/// <param name="Likelihood">1: always.</param>
internal readonly record struct Chance(int Least, int Most, float Likelihood);
