namespace Ostrel.Logic.Definitions;

public enum MissionTypes
{
    /// <summary>Boss and minor boss missions of the map.</summary>
    MapCamp = 0,

    /// <summary>The other missions of the map against the computer.</summary>
    MapMain = 1,

    MapPvp = 2,
    Event = 3,
}

/// <summary>A battle that the player can start from the map or an event.</summary>
public sealed class Mission
{
    public string Id { get; set; } = "";

    /// <summary>Chapter of the map, from 1; 0 for event missions.</summary>
    public int League { get; set; }

    /// <summary>Region within the chapter; 0 for event missions.</summary>
    public int Tier { get; set; }

    public int Order { get; set; }
    public string EnvironmentId { get; set; } = "";

    /// <summary>The mission that unlocks this one.</summary>
    public string? PreviousMissionId { get; set; }

    public string? MapIcon { get; set; }
    public Cost Cost { get; set; } = new();

    /// <summary>Length of the lane.</summary>
    public int Length { get; set; }

    public MissionTypes MissionType { get; set; }

    /// <summary>The scripted team; none for PvP missions.</summary>
    public EnemyDefinition? EnemyTeam { get; set; }

    public int EnrageTimer { get; set; }

    /// <summary>Bounds of a generated opponent's team power.</summary>
    public int TeamPower { get; set; }

    public int MaxTeamPower { get; set; }

    /// <summary>The mission's own entry in <see cref="IData.CustomSettings"/>.</summary>
    public string? CustomSetings { get; set; }
}

/// <summary>The battlefield that the server chose for a started mission.</summary>
public sealed class MissionEnvSetup
{
    public string? EnvironmentId { get; set; }

    /// <summary>The mission whose environment is used.</summary>
    public string? EnvMissionId { get; set; }

    public int Length { get; set; }
}
