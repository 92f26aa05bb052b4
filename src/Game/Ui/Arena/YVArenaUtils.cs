using Ostrel.Game.Ui.Arena.Chests;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Ui.Arena;

/// <summary>What others ask about the chests of the arena.</summary>
public static class YVArenaUtils
{
    /// <summary>A chest that is won now has somewhere to go.</summary>
    public static bool ExistsFreeSlot(IUser user) => user.ChestSlots.Count < ChestSlot.Places;

    /// <summary>How many can be opened at this time, in Unix milliseconds.</summary>
    public static int ArenaChestReadyCount(IUser user, long now) => user.ChestSlots.Count(slot => YVChestSlotData.IsReady(slot, now));
}
