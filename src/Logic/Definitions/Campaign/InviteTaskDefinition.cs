namespace Ostrel.Logic.Definitions.Campaign;

/// <summary>What an invited friend has to reach, and what the inviter receives for it.</summary>
public sealed class InviteTaskDefinition
{
    public string id { get; set; } = "";
    public string description { get; set; } = "";
    public string taskType { get; set; } = "";
    public string? taskParam { get; set; }
    public string? RewardChest { get; set; }
    public string? RewardCard { get; set; }
    public int RewardAmount { get; set; }
    public int RewardSC { get; set; }
    public int RewardHC { get; set; }
}
