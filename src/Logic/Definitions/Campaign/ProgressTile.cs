namespace Ostrel.Logic.Definitions.Campaign;

/// <summary>A region of the map.</summary>
public sealed class ProgressTile
{
    /// <summary>The icons of missions with a chest.</summary>
    public const string SilverIcon = "Silverchest", GoldenIcon = "Goldenchest";

    public string MapId { get; set; } = "";
    public string? MapVariant { get; set; }
    public string? TileQuestId { get; set; }
    public string? SilverChest { get; set; }
    public string? GoldenChest { get; set; }
    public int UnlockedInLeague { get; set; }

    /// <summary>The chest that a mission with that icon gives here.</summary>
    public string? GetChest(string icon) => icon == SilverIcon ? SilverChest : GoldenChest;
}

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
