using Ostrel.Logic.Battle.Engine;

namespace Ostrel.Game.Battle.Ending;

/// <summary>How a battle went, from its end until the last result screen is closed.</summary>
public sealed record PostBattleModel(MissionRecord BattleRecord, PreBattleModel InputBattleParams)
{
    public bool PlayerWon { get; init; }

    public BattleReply Reply { get; } = new();

    /// <summary>The player as he was before anything was won.</summary>
    public UserStatusData? Before { get; init; }

    /// <summary>In event battles, as the server counts it.</summary>
    public int DamageDone { get; set; }

    /// <summary>In event battles: kills by unit.</summary>
    public Dictionary<string, int> HunterKills { get; set; } = [];
}

/// <summary>What the result screens show.</summary>
public sealed record BattleResult(ResultStatus Status, int PlayerCrowns, int EnemyCrowns, PostBattleModel PostBattleModel);
