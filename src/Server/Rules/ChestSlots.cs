namespace Ostrel.Server.Rules;

/// <summary>The chests won in the arena, which take their time to open.</summary>
internal static class ChestSlots
{
    /// <summary>Puts the next chest of the chain into a free slot; null when there is none, then the chest waits for the next victory.</summary>
    public static PropertySection.Slot? WinChest(this Visit visit)
    {
        var free = Enumerable.Range(0, ChestSlot.Places).Except(visit.ChestSlots.Select(slot => slot.SlotId)).Cast<int?>().FirstOrDefault();
        if (free is not { } slotId)
            return null;
        var chain = visit.Data.ChestChain[ChestSlot.Chain];
        var type = chain[visit.Memory.ArenaChests++ % chain.Count];
        // While the booster lasts, the common chests are one better.
        if (visit.Boost(LiveOpsBooster.BoosterTypes.PREMIUM_ARENA_DROPS) > 1)
            type = type switch { "wooden" => "silver", "silver" => "golden", _ => type };
        var chest = visit.ScaledChest(type);
        var slot = new PropertySection.Slot
        {
            SlotId = slotId,
            ChestId = chest.ChestId,
            ReceivedTime = visit.Now,
            FromLeague = visit.CurrentLeague,
            AdWatchesAvailable = chest.AdWatchesAvailable,
        };
        visit.ChestSlots.Add(slot);
        visit.ChestSlots.Sort((one, other) => one.SlotId.CompareTo(other.SlotId));
        return slot;
    }

    public static PropertySection.Slot FindSlot(this Visit visit, int slotId) =>
        visit.ChestSlots.Find(slot => slot.SlotId == slotId) ?? throw (slotId is >= 0 and < ChestSlot.Places
            ? new TooLateException($"There is no chest in slot {slotId} any more.")
            : new ImpossibleRequestException($"There is no slot {slotId}."));

    public static void FinishUnlocking(this Visit visit)
    {
        foreach (var slot in visit.ChestSlots)
        {
            if (slot.Status == ChestSlot.Status.Unlocking && slot.ReadyTime <= visit.Now)
                slot.Status = ChestSlot.Status.Ready;
        }
    }
}
