namespace Ostrel.Logic.Definitions.Campaign;

/// <summary>A league of an arena: its span of trophies and what winning it gives.</summary>
public sealed class LeagueDefinition
{
    public string Arena { get; set; } = "";
    public string League { get; set; } = "";
    public int Start { get; set; }
    public int End { get; set; }
    public int TrophyReward { get; set; }
    public int MedalReward { get; set; }
    public string ArenaName { get; set; } = "";
    public string LeagueName { get; set; } = "";
    public string? LeagueVictoryCard { get; set; }
    public string? LeagueVictoryCardAmount { get; set; }
    public string? LeagueVictoryChest { get; set; }
    public string? LeagueVictoryChestAmount { get; set; }
    public string? GoldenChest { get; set; }
    public int GoldenChestAmount { get; set; }
    public string? SilverChest { get; set; }
    public int SilverChestAmount { get; set; }
    public string? WoodenChest { get; set; }
    public int WoodenChestAmount { get; set; }
}

/// <summary>Something that reaching a league unlocks.</summary>
public sealed class LeagueUnlock
{
    public string UnlockType { get; set; } = "";
    public string UnlockId { get; set; } = "";
}

/// <summary>The computer opponent's energy in a league.</summary>
public sealed class LeagueEnergyCoefs
{
    public float RechargeCoef { get; set; }
    public int InitialEnergy { get; set; }
}
