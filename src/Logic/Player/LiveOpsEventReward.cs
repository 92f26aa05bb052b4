using Ostrel.Logic.Definitions;

namespace Ostrel.Logic.Player;

/// <summary>One line of an event's rewards, as the inbox and the leaderboards show it.</summary>
public sealed class LiveOpsEventReward
{
    public int SC { get; set; }
    public int HC { get; set; }
    public string? CardId { get; set; }
    public int CardAmount { get; set; }
    public string? ChestId { get; set; }
    public Reward? ChestReward { get; set; }
    public string? GearId { get; set; }
}
