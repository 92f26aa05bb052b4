using System.Text.Json.Serialization;
using Ostrel.Logic.Definitions.Document;

namespace Ostrel.Logic.Definitions.Ai;

/// <summary>
/// The scripts of the campaign's computer opponents. The game has them from the world; an editor loads them from a file of
/// their own, to which every change is saved at once.
/// </summary>
public sealed class ScriptedAIDb
{
    public const int CurrentVersion = 2;

    public int Version { get; set; }
    public DbDictionary<string, ScriptedAIPattern> Definitions { get; set; } = [];

    /// <summary>Number of the next new script.</summary>
    public int IDCounter { get; set; }

    public DbDictionary<string, ScriptedAIMission> Missions { get; set; } = [];

    /// <summary>The file that changes are saved to.</summary>
    [JsonIgnore]
    public string? File { get; set; }

    /// <summary>The scripts of the file, or null when there is none.</summary>
    public static ScriptedAIDb? LoadAiDb(string file)
    {
        if (!System.IO.File.Exists(file)) return null;
        var scripts = WorldJson.Read<ScriptedAIDb>(System.IO.File.ReadAllText(file));
        scripts.File = file;
        return scripts;
    }

    /// <summary>The box of a new state at this place.</summary>
    public static EditorRect CreateRect(LightVector2 position) => new(position.x, position.y, 250, 100);

    /// <summary>Adds a script that the editor can open and returns its id.</summary>
    public string CreateNew()
    {
        var id = $"ai{IDCounter++}";
        Definitions.Add(id, new()
        {
            DirectSpawnRate = true,
            EnemyTeam = new() { Name = "DummyBoss", SkinId = "DummyBoss", Health = 1, Level = 1, Units = [] },
        });
        Save();
        return id;
    }

    /// <summary>Removes the script; missions that name it keep the name.</summary>
    public void Delete(string id)
    {
        Definitions.Remove(id);
        Save();
    }

    /// <summary>Gives the script another id; missions that name the old one keep it.</summary>
    public void Rename(string id, string newId)
    {
        var script = Definitions[id];
        Definitions.Add(newId, script);
        Definitions.Remove(id);
        Save();
    }

    public void Save()
    {
        Version = CurrentVersion;
        IOUtils.Serialize(this, File ?? throw new InvalidOperationException("These scripts belong to the world and have no file of their own."));
    }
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
