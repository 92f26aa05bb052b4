using System.Numerics;
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Definitions.Ai;

/// <summary>How hard a scripted opponent pushes for a while. The lists run along the enemy team's cards.</summary>
public sealed class AIState
{
    public const int ChildTransitions = 100;

    public int Id { get; set; }
    public string? Name { get; set; }
    public float Pressure { get; set; }
    public List<int> Ratios { get; set; } = [];

    /// <summary>Cards to spawn at once when the state is entered.</summary>
    public List<bool> ImmediateSpawns { get; set; } = [];

    /// <summary>Seconds between two spawns of a card.</summary>
    public List<float> FixedSpawnRate { get; set; } = [];

    public LightVector2 Position { get; set; }
    public List<ScriptedAITransition> Transitions { get; set; } = [];
    public List<AIState>? ChildStates { get; set; }
    public EditorRect Rect { get; set; }
    public float Height { get; set; }
    public Dictionary<string, bool> Foldouts { get; set; } = new() { ["Triggers"] = true, ["Minions"] = false };

    [JsonIgnore]
    public bool IsGroupState => ChildStates is { Count: > 0 };

    public AIState() { }

    public AIState(AIState source)
    {
        Id = source.Id;
        Name = source.Name;
        CopySettingsFrom(source, ignorePosition: false);
    }

    /// <summary>Takes over what the state does and where it leads, as copies of its own.</summary>
    public void CopySettingsFrom(AIState source, bool ignorePosition)
    {
        Pressure = source.Pressure;
        ImmediateSpawns = [.. source.ImmediateSpawns];
        FixedSpawnRate = [.. source.FixedSpawnRate];
        if (!ignorePosition) Position = source.Position;
        Transitions = source.Transitions.ConvertAll(t => new ScriptedAITransition(t));
        ChildStates = source.ChildStates?.ConvertAll(s => new AIState(s));
        Foldouts = new(source.Foldouts);
    }

    /// <summary>Unlinks a removed state from every way out of this one.</summary>
    public void ResetTransitionsToState(int id)
    {
        foreach (var transition in Transitions)
        {
            if (transition.NextRandomState is { } random)
            {
                for (var i = 0; i < random.Count; i++)
                    if (random[i] == id) random[i] = ScriptedAITransition.None;
            }
            else if (transition.NextState == id)
            {
                transition.NextState = ScriptedAITransition.None;
            }
        }
        foreach (var child in ChildStates ?? []) child.ResetTransitionsToState(id);
    }
}

/// <summary>A place in the editor.</summary>
public record struct LightVector2(float x, float y)
{
    public LightVector2(Vector2 vector) : this(vector.X, vector.Y) { }
}

/// <summary>The box of a state in the editor.</summary>
public record struct EditorRect(float x, float y, float width, float height);
