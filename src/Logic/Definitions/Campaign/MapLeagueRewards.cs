namespace Ostrel.Logic.Definitions.Campaign;

/// <summary>What finishing a chapter of the map gives.</summary>
public sealed class MapLeagueRewards
{
    /// <summary>The mission that completes the chapter.</summary>
    public string LastMission { get; set; } = "";

    public string? Reward { get; set; }
    public string? EmpowerBonus { get; set; }
    public string? Icon { get; set; }
    public string Name { get; set; } = "";
}
