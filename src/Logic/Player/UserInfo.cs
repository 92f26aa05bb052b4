namespace Ostrel.Logic.Player;

/// <summary>What anybody may know of another player.</summary>
public sealed class UserInfo
{
    public string Key { get; set; } = "";
    public string? ClanKey { get; set; }
    public string Id { get; set; } = "";
    public bool IsOnline { get; set; }
    public bool Vip { get; set; }
    public string Name { get; set; } = "";
    public CustomizationConfig Customization { get; set; } = new();
    public int LastKnownLevel { get; set; }
    public int TeamPower { get; set; }

    /// <summary>By arena, as the league indexes are.</summary>
    public Dictionary<string, int> LastKnownTrophies { get; set; } = [];

    public Dictionary<string, int> LeagueIndexes { get; set; } = [];
    public List<PublicUnit> Units { get; set; } = [];
}

/// <summary>One card of another player's team.</summary>
public sealed class PublicUnit
{
    public string Id { get; set; } = "";
    public int Level { get; set; }
    public List<string> EquippedPerks { get; set; } = [];

    public override string ToString() => $"[PublicUnit Id:{Id} Level:{Level}]";
}
