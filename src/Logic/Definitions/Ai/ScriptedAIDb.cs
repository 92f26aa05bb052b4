namespace Ostrel.Logic.Definitions.Ai;

/// <summary>The scripts of the campaign's computer opponents.</summary>
public sealed class ScriptedAIDb
{
    public const int CurrentVersion = 2;

    public int Version { get; set; }
    public DbDictionary<string, ScriptedAIPattern> Definitions { get; set; } = [];

    /// <summary>Number of the next new script.</summary>
    public int IDCounter { get; set; }

    public DbDictionary<string, ScriptedAIMission> Missions { get; set; } = [];
}

/// <summary>The script of a mission.</summary>
public sealed class ScriptedAIMission
{
    public string PatternId { get; set; } = "";
}

/// <summary>An enemy team and the graph of states by which it plays.</summary>
public sealed class ScriptedAIPattern
{
    public EnemyDefinition? EnemyTeam { get; set; }
    public string? Name { get; set; }

    /// <summary>Ignore the states and play like a PvP opponent.</summary>
    public bool OverrideWithPvpAI { get; set; }

    /// <summary>States spawn by <see cref="AIState.FixedSpawnRate"/> instead of pressure and ratios.</summary>
    public bool DirectSpawnRate { get; set; }

    public int BeginningState { get; set; }
    public SortedDictionary<int, AIState> States { get; set; } = [];

    /// <summary>Kept for the editor; battles do not use them.</summary>
    public List<ScriptedAITransition> GlobalTransitions { get; set; } = [];
}
