using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Game.Ui.Arena.Chests;

public static class ChestDropUtils
{
    /// <summary>The chests that victories in this league bring, one of each type. What is missing in a league is as in the one before.</summary>
    /// <param name="league">From 0.</param>
    public static List<SlotChestDefinition> GetChestDrops(IData data, int league) =>
    [
        .. data.SlotChestProgression
            .Where(type => type.Value.Count > 0 && data.ChestChain[ChestSlot.Chain].Contains(type.Key))
            .Select(type => data.SlotChests[type.Value[Math.Min(league, type.Value.Count - 1)]]),
    ];
}
