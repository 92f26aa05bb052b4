/*
 * Raises the level of cards and takes arena chests from locked to opened. A slot starts as Locked,
 * StartUnlocking sets it to Unlocking with a ReadyTime, SpeedUpUnlocking brings that time nearer,
 * and OpenChest removes the slot and pays the reward. All times are milliseconds on the scale of
 * visit.Now. A request that no longer fits the state of the card or slot ends in a
 * TooLateException.
 */
using Ostrel.Server.Rules;
using static Ostrel.Logic.Definitions.Campaign.QuestDefinition;

namespace Ostrel.Server.Handlers;

/// <summary>Levelling cards up, and the arena's chests.</summary>
internal static class CardMethods
{
    /// <summary>Clocks and lines differ a little: a chest opens for free so long before its time.</summary>
    private const long Patience = 1000;

    public static LevelUpUnitResponse LevelUp(Visit visit, LevelUpUnitRequest request)
    {
        var card = visit.FindCard(request.UnitId) ?? throw new ImpossibleRequestException($"The player does not own \"{request.UnitId}\".");
        var (unit, formulas) = (visit.Data.Units[card.TypeId], visit.Data.Utils);
        var copies = formulas.GetLevelUpCount(card.Level, unit.Rarity);
        // Refused at the highest level for the rarity or with too few copies; exactly as many as
        // needed will do.
        if (card.Level >= visit.Data.Globals.GetMaxUnitLevel(unit.Rarity) || card.Count < copies)
            throw new TooLateException($"\"{card.TypeId}\" cannot rise above level {card.Level} now.");

        // Price, copies and experience all belong to the level being left, so they are worked out
        // before card.Level++.
        visit.Pay(new Cost { Soft = formulas.GetLevelUpPrice(card.Level, unit.Rarity) });
        visit.AddCopies(card, -copies);
        var experience = formulas.GetLevelUpXpGain(card.Level, unit.Rarity);
        card.Level++;
        visit.AddExperience(experience);
        visit.Count(TaskType.minionLeveledUp);
        visit.Count(TaskType.leveledMinionFromFaction, 1, faction => faction == unit.Faction);
        // The level has already risen here, so Level - 1 is the old one. Rising from 4 to 5 counts
        // as evolving if level 5 has more stars than level 4.
        if (formulas.GetStarsFromLevel(card.Level, unit.Rarity) > formulas.GetStarsFromLevel(card.Level - 1, unit.Rarity))
            visit.Count(TaskType.evolveMinion);
        return new() { XpGained = experience };
    }

    public static StartUnlockingChestResponse StartUnlocking(Visit visit, StartUnlockingChestRequest request)
    {
        var slot = visit.FindSlot(request.SlotId);
        if (slot.Status != ChestSlot.Status.Locked || visit.ChestSlots.Exists(other => other.Status == ChestSlot.Status.Unlocking))
            throw new TooLateException("Only one chest can be unlocked at a time.");
        // The boost is a factor on the waiting time: 8 hours at 0.5 become 4 hours, or 14,400,000
        // milliseconds.
        var hours = visit.Data.SlotChests[slot.ChestId!].Hours * visit.Boost(LiveOpsBooster.BoosterTypes.CHEST_SLOT_COOLDOWN);
        slot.Status = ChestSlot.Status.Unlocking;
        slot.StartTime = visit.Now;
        slot.ReadyTime = visit.Now + (long)TimeSpan.FromHours(hours).TotalMilliseconds;
        return new();
    }

    public static EmptyResponse SpeedUpUnlocking(Visit visit, SpeedUpUnlockingChestRequest request)
    {
        var slot = visit.FindSlot(request.SlotId);
        // It got ready while the tale was told.
        if (slot.Status == ChestSlot.Status.Ready)
            return new();
        if (slot.Status != ChestSlot.Status.Unlocking)
            throw new TooLateException("Nobody is at work on this chest.");
        if (slot.AdWatchesAvailable <= 0)
            throw new RefusedException("No tale helps with this chest any more.", RefusedException.NoTale);
        visit.UseAd();
        slot.AdWatchesAvailable--;
        // Moves the end and leaves StartTime alone. FinishUnlocking has to come afterwards to see
        // the new time.
        slot.ReadyTime -= (long)TimeSpan.FromMinutes(visit.Data.SlotChests[slot.ChestId!].AdSpeedupTimeM).TotalMilliseconds;
        visit.FinishUnlocking();
        return new();
    }

    public static OpenChestResponse OpenChest(Visit visit, OpenChestRequest request)
    {
        var slot = visit.FindSlot(request.SlotId);
        var chest = visit.Data.SlotChests[slot.ChestId!];
        // Paying for a chest that is Ready costs nothing, as it takes the other branch. A locked
        // chest costs the full price, one being unlocked a price reckoned from its times.
        if (request.Pay && slot.Status != ChestSlot.Status.Ready)
        {
            visit.Pay(new Cost
            {
                Hard = slot.Status == ChestSlot.Status.Locked ? chest.SpeedUpCostHC : chest.GetOpenPrice(slot.StartTime, slot.ReadyTime, visit.Now),
            });
        }
        else if (slot.Status == ChestSlot.Status.Locked || slot.ReadyTime > visit.Now + Patience)
        {
            throw new TooLateException("This chest is not ready yet.");
        }

        visit.ChestSlots.Remove(slot);
        var reward = visit.Roll(chest);
        // The boost applies to the coins alone, and fractions are dropped.
        reward.Soft = (int)(reward.Soft * visit.Boost(LiveOpsBooster.BoosterTypes.ARENA_GOLD));
        visit.Receive(reward);
        visit.Count(TaskType.openChestInArena, 1, type => type == chest.ChestType);
        return new() { Reward = reward };
    }
}
