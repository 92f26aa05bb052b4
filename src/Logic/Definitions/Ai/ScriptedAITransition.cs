namespace Ostrel.Logic.Definitions.Ai;

/// <summary>A way out of a state, taken when its event happens.</summary>
public sealed class ScriptedAITransition
{
    /// <summary>Leads nowhere.</summary>
    public const int None = -1;

    public ScriptedAIEvent Event { get; set; }

    /// <summary>The event's seconds, ratio or threshold.</summary>
    public float Param { get; set; }

    /// <summary>Chosen in the editor; the battle's comparisons are fixed.</summary>
    public ConditionTypes ConditionType { get; set; }

    public int NextState { get; set; }

    /// <summary>When there are any, the next state is drawn among these.</summary>
    public List<int>? NextRandomState { get; set; }

    public ScriptedAITransition() { }

    public ScriptedAITransition(ScriptedAITransition source)
    {
        Event = source.Event;
        Param = source.Param;
        ConditionType = source.ConditionType;
        NextState = source.NextState;
        NextRandomState = source.NextRandomState is { } random ? [.. random] : null;
    }
}

/// <summary>"AI" is the script's own side, "Enemy" the human's.</summary>
public enum ScriptedAIEvent
{
    AIDamaged = 0,
    EnemyDamaged = 1,
    FirstEnemyUnitSpawned = 2,
    AIUnitReached = 3,
    EnemyUnitReached = 4,
    TimeElapsed = 5,
    TotalTimeElapsed = 6,
    AIUnitKilled = 7,
    EnemyUnitKilled = 8,
    TotalDamageReceived = 9,
    HunterScoreReached = 10,
    GroupTimeElapsed = 11,
}

public enum ConditionTypes
{
    LessThan = 0,
    LessOrEqual = 1,
    Equal = 2,
    EqualOrGreater = 3,
    Greater = 4,
}
