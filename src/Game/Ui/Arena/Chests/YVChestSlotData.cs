using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Game.Ui.Arena.Chests;

public enum ChestSlotState
{
    Locked = 0,
    Unlocking = 1,
    Open = 2,

    /// <summary>Another chest is being unlocked: this one opens for gems only.</summary>
    LockedForGems = 3,

    Empty = 4,
}

/// <summary>How one of the places for chests stands. All of it follows from the player's profile and the time.</summary>
/// <param name="Slot">Null in an empty place, as is the chest.</param>
public readonly record struct YVChestSlotData(ChestSlotState State, ChestSlot? Slot, SlotChestDefinition? Chest)
{
    /// <param name="user">The player.</param>
    /// <param name="place">From 0.</param>
    /// <param name="now">In Unix milliseconds of this device.</param>
    public static YVChestSlotData Of(IUser user, int place, long now)
    {
        var (own, isBusy) = ((ChestSlot?)null, false);
        foreach (var slot in user.ChestSlots)
        {
            if (slot.SlotId == place) own = slot;
            isBusy |= IsUnlocking(slot, now);
        }

        if (own is null || !user.Data.SlotChests.TryGetValue(own.ChestId, out var chest)) return new(ChestSlotState.Empty, null, null);
        var state = own.IsReady(now) ? ChestSlotState.Open
            : IsUnlocking(own, now) ? ChestSlotState.Unlocking
            : isBusy ? ChestSlotState.LockedForGems
            : ChestSlotState.Locked;
        return new(state, own, chest);
    }

    /// <summary>Gems to open it at once: less and less while it is being unlocked.</summary>
    public int GetSpeedUpHcCost(long now) => State switch
    {
        ChestSlotState.Empty or ChestSlotState.Open => 0,
        ChestSlotState.Unlocking => Chest!.GetOpenPrice(Slot!.UnlockingFrom, Slot.AvailableFrom, now),
        _ => Chest!.SpeedUpCostHC,
    };

    private static bool IsUnlocking(ChestSlot slot, long now) => slot.ChestStatus == ChestSlot.Status.Unlocking && !slot.IsReady(now);
}
