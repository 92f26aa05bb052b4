using Ostrel.Logic.Definitions;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Logic.Player;

/// <summary>One line of an event's rewards, as the inbox and the leaderboards show it.</summary>
public sealed class LiveOpsEventReward : IEventPrize
{
    public int SC { get; set; }
    public int HC { get; set; }
    public string? CardId { get; set; }
    public int CardAmount { get; set; }
    public string? ChestId { get; set; }
    public Reward? ChestReward { get; set; }
    public string? GearId { get; set; }
}
