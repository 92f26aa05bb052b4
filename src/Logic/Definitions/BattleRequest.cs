namespace Ostrel.Logic.Definitions;

public enum BattleModes
{
    Pve = 0,
    Pvp = 1,
    Hotseat = 2,

    /// <summary>Real-time PvP.</summary>
    Sync = 3,

    Validation = 4,
}

/// <summary>What decides the rules of a battle. <see cref="EventId"/> is empty outside events.</summary>
public sealed record BattleRequest(BattleModes Mode, string? Arena, string? MissionId, string? EventId = null);
