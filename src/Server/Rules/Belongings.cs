/*
 * Moves coins, gems, cards, experience and trophies in and out of a visit's state. Pay takes a
 * price and Receive hands out a reward; both go through small Add methods that change a balance
 * and pass the same amount to Note, so that balance and ledger move together. Quest progress is
 * counted by the callers of those methods, not inside AddSoft or AddHard. A balance changed
 * elsewhere would be missing from the ledger.
 */
using static Ostrel.Logic.Definitions.Campaign.QuestDefinition;

namespace Ostrel.Server.Rules;

/// <summary>The one road on which coins, gems, cards and experience come and go.</summary>
internal static class Belongings
{
    /// <summary>Takes a price that the client has tested before it asked.</summary>
    public static void Pay(this Visit visit, Cost cost)
    {
        // A negative price would pass the balance test below and pay the player instead.
        if (cost.Soft < 0 || cost.Hard < 0)
            throw new ImpossibleRequestException("Nothing costs less than nothing.");
        // Both balances are tested before either is touched, so a refused price takes nothing.
        if (visit.Property.Soft < cost.Soft || visit.Property.Hard < cost.Hard)
            throw new RefusedException($"This costs {cost.Soft} coins and {cost.Hard} gems, which the player cannot pay.", RefusedException.NotEnough);
        visit.AddSoft(-cost.Soft);
        visit.AddHard(-cost.Hard);
        visit.Count(TaskType.spentSoft, cost.Soft);
        visit.Count(TaskType.spentHard, cost.Hard);
    }

    public static void Receive(this Visit visit, Reward reward)
    {
        visit.AddSoft(reward.Soft);
        visit.AddHard(reward.Hard);
        visit.Count(TaskType.gotSoft, reward.Soft);
        visit.Count(TaskType.gotHard, reward.Hard);
        foreach (var (unitId, count) in reward.Units)
            visit.ReceiveCards(unitId, count);
        foreach (var card in reward.LeveledCards)
        {
            visit.ReceiveCards(card.Id, card.Count);
            // ReceiveCards has just made sure that the card is owned. Its level is raised but not
            // lowered: owned at 3 and given at 5 makes 5, owned at 7 stays 7.
            var owned = visit.FindCard(card.Id)!;
            owned.Level = Math.Max(owned.Level, card.Level);
        }
        // Except also drops repeats within the reward, so each piece is added once.
        foreach (var gear in reward.OstrelGear.Except(visit.Property.UnlockedOstrelGear).ToList())
            visit.Property.UnlockedOstrelGear.Add(gear);
        visit.AddExperience(reward.Experience);
    }

    /// <summary>Copies of a card; the first of its kind brings the card itself.</summary>
    private static void ReceiveCards(this Visit visit, string unitId, int count)
    {
        var unit = visit.Data.Units[unitId];
        var card = visit.FindCard(unitId);
        if (card is null)
        {
            card = new UnitsSection.OwnedCard { TypeId = unitId, Level = 1 };
            visit.Units.All.Add(card);
        }
        visit.AddCopies(card, count);
        visit.Count(TaskType.gotMinion, count);
        visit.Count(TaskType.gotMinionWithRarity, count, rarity => rarity == unit.Rarity);
        visit.Count(TaskType.gotMinionType, count, type => type == unit.UnitType);
    }

    public static void AddCopies(this Visit visit, UnitsSection.OwnedCard card, int count)
    {
        card.Count += count;
        visit.Note(LedgerEntry.Card + card.TypeId, count);
    }

    /// <summary>Raises the player's level as far as the experience goes; each level reached pays out.</summary>
    public static void AddExperience(this Visit visit, int amount)
    {
        var info = visit.Info;
        info.Xp += amount;
        visit.Note(LedgerEntry.Experience, amount);
        // Row() follows info.Level: before the increment it gives the price of the next level,
        // after it the payout of the level reached. If levels 1 and 2 need 100 and 150, a player
        // at level 1 with 290 goes to level 2 with 190, then to level 3 with 40. At the highest
        // level experience just piles up.
        while (info.Level < visit.Data.Globals.MaxOstrelLevel && info.Xp >= Row().XPNeeded)
        {
            info.Xp -= Row().XPNeeded;
            visit.Note(LedgerEntry.Experience, -Row().XPNeeded);
            info.Level++;
            visit.AddSoft(Row().SC);
            visit.AddHard(Row().HC);
            visit.Count(TaskType.leveledUp);
        }

        UserLevelDefinition Row() => visit.Data.UserLevels[info.Level - 1];
    }

    public static void AddTrophies(this Visit visit, string arena, int amount)
    {
        // An arena without an entry counts from 0. LoseTrophies passes a negative amount, limited
        // to what the player holds.
        visit.Match.Trophies[arena] = visit.Match.Trophies.GetValueOrDefault(arena) + amount;
        visit.Note(LedgerEntry.Trophies + arena, amount);
    }

    private static void AddSoft(this Visit visit, int amount)
    {
        // On overflow this throws before the balance or the ledger has changed.
        visit.Property.Soft = checked(visit.Property.Soft + amount);
        visit.Note(LedgerEntry.Soft, amount);
    }

    private static void AddHard(this Visit visit, int amount)
    {
        visit.Property.Hard = checked(visit.Property.Hard + amount);
        visit.Note(LedgerEntry.Hard, amount);
    }

    private static void Note(this Visit visit, string item, int amount)
    {
        if (amount != 0)
            visit.Ledger.Add(new LedgerEntry(visit.Reason, item, amount));
    }
}
