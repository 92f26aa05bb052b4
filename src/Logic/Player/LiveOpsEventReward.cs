using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Logic.Player;

/// <summary>One line of an event's rewards, as the inbox and the leaderboards show it.</summary>
public sealed class LiveOpsEventReward : LiveOpsPrize
{
    public Reward? ChestReward { get; set; }
}
