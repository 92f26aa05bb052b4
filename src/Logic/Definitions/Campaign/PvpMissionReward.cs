namespace Ostrel.Logic.Definitions.Campaign;

/// <summary>Experience for a PvP mission.</summary>
public sealed class PvpMissionReward
{
    public int OstrelXp { get; set; }
    public int MinionXp { get; set; }
}
