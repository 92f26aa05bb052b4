namespace Ostrel.Logic.Battle.Engine;

/// <summary>The log of a battle, which the server judges it by.</summary>
public sealed class MissionRecordData
{
    /// <summary>In milliseconds: nobody reaches the opponent and beats it sooner.</summary>
    public const int ShortestVictory = 5000;

    public List<MissionRecordEvent> Events { get; set; } = [];
    public int Version { get; set; } = 1;
}

public sealed class MissionRecordEvent
{
    /// <summary>Play time in milliseconds.</summary>
    public int Time { get; set; }

    public int Entity { get; set; }
    public MissionRecordEventTypes EventType { get; set; }
    public float Pos { get; set; }
    public CombatSide Side { get; set; }
    public string Value { get; set; } = "";
    public string Value2 { get; set; } = "";

    /// <summary>Logic steps done.</summary>
    public int Frame { get; set; }
}

public enum MissionRecordEventTypes
{
    UnitSpawn,
    UnitDeath,
    PlayerDeath,
    Trigger,
    Ability,
    WaveReached,
    TimeOut,
    HealthDamage,
    PlayerSpawn,
    CardUsed,
    PlayerQuits,
    UnitSkillUsed,
    UnitKilledUnit,

    // The last four are for debugging.
    Movement,
    Attack,
    GainedStatus,
    LostStatus,
}
