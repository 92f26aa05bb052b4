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
