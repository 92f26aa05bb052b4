/*
 * Gives the row types for several tables of JsonDb: Missions, PvpMissions, MissionMinions,
 * OverrideTeams and SeasonRewards. A member that a row omits keeps its starting value: empty for
 * the texts that start so, null for the optional ones, 0 or false for the rest. A written null
 * differs: it makes a text empty, and for a number or flag it is refused.
 */
namespace Ostrel.Logic.Definitions.Document;

/// <summary>A mission of the map against the computer, as it is written; <see cref="Mission"/> is what the game uses.</summary>
public sealed class PveMission
{
    public string Id { get; set; } = "";
    public int League { get; set; }
    public int Region { get; set; }
    public int Order { get; set; }
    public string? UnlocksThrough { get; set; }
    public string? EnemyOstrel { get; set; }
    public string? AIPattern { get; set; }
    public int EnrageTimer { get; set; }

    /// <summary>"Boss", "MinorBoss" or another kind.</summary>
    public string? Type { get; set; }

    public string? MapIcon { get; set; }
    /// <summary>
    /// The document must use exactly these letters, in any case. A member spelled otherwise counts
    /// as unknown and is skipped without an error, which leaves null here.
    /// </summary>
    public string? CustomSetings { get; set; }
}

/// <summary>A mission of the map against another player.</summary>
public sealed class PvpMission
{
    public string Id { get; set; } = "";
    public int League { get; set; }
    public int Region { get; set; }
    public int Order { get; set; }
    public string? UnlocksThrough { get; set; }
    public int OstrelXp { get; set; }
    public bool RegionEnd { get; set; }
    public bool LeagueEnd { get; set; }
    public string? MapIcon { get; set; }
    public int TeamPower { get; set; }
    public int MaxTeamPower { get; set; }
    public string? CustomSetings { get; set; }
}

/// <summary>
/// A row has no id, so its place in the list is all that tells it from its neighbours.
/// </summary>
public sealed class MinionSpawn
{
    public float Cooldown { get; set; }
    public int LevelBonus { get; set; }
    public string Minion { get; set; } = "";
    public bool ShowHealthbar { get; set; }
    public string? Perk1 { get; set; }
    public string? Perk2 { get; set; }
    public string? Perk3 { get; set; }
    /// <summary>
    /// Omitted, this reads as 0 and not as 1, and it cannot be told from a written 0.
    /// </summary>
    public float DamageModifier { get; set; }
    public float HealthModifier { get; set; }
}

public sealed class OverrideTeamUnit
{
    public string Minion { get; set; } = "";
    public bool InParty { get; set; }
    public int Level { get; set; }
    public string? Perk1 { get; set; }
    public string? Perk2 { get; set; }
    public string? Perk3 { get; set; }
}

public sealed class SeasonalReward
{
    public string Item { get; set; } = "";
    public int Top1 { get; set; }
    public int Top3 { get; set; }
    public int Top5 { get; set; }
    public int Top10 { get; set; }
    public int MinAmount { get; set; }
}
