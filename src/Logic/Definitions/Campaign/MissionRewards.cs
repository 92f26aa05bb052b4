namespace Ostrel.Logic.Definitions.Campaign;

/// <summary>What a mission gives beyond its chest.</summary>
public sealed class MissionRewards
{
    public string? SpecialCardReward { get; set; }
    public string? OneTimeCardReward { get; set; }
    public int OneTimeCardAmount { get; set; }
    public int OneTimeSC { get; set; }
    public int OneTimeHC { get; set; }
}

/// <summary>A chest or item that takes the place of the usual one.</summary>
public sealed class MissionRewardOverride
{
    public string Overriden { get; set; } = "";
    public int OverridenAmount { get; set; }
}
