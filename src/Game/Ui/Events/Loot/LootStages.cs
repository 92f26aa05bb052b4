using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Events.Loot;

/// <summary>What an event without battles offers to the player.</summary>
public enum LootStages
{
    /// <summary>The next thing can be drawn.</summary>
    Open,

    NoTickets,

    /// <summary>Everything is the player's.</summary>
    Complete,

    Ended,
}

public static class LootRules
{
    public static LootStages GetLootStage(this LiveOpsEvent definition, ActiveLiveOpsEvent active, long now) =>
        active.Status != ActiveLiveOpsEvent.Statuses.ONGOING || active.EndTime <= now ? LootStages.Ended
        : definition.TakesTickets ? definition.GetStamina(active.Stamina, active.LastStaminaTick, now).Stamina > 0 ? LootStages.Open : LootStages.NoTickets
        : active.Progress >= definition.GetMaxPoints() ? LootStages.Complete
        : LootStages.Open;
}
