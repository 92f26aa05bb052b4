using Ostrel.Game.Battle.Ending;
using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Protocol.RealTime;

namespace Ostrel.Game.Battle;

/// <summary>Which battle to build. Whoever starts one hands it to the battle scene, and the result screens get it after the battle.</summary>
public sealed class PreBattleModel
{
    private int seed;
    private BattleRandom? random;

    /// <summary>The other player; none against a mission.</summary>
    public UserInfo? Opponent { get; set; }

    /// <summary>The local player as the server describes him; only in a real-time battle, which both sides build from the same.</summary>
    public UserInfo? Player { get; set; }

    public BattleModes Mode { get; set; }

    /// <summary>A battle against another player in the arena.</summary>
    public bool IsForTrophies(IUser user) => Mode is BattleModes.Pvp or BattleModes.Sync && Arena == user.MainArena;

    /// <summary>The line to a real-time opponent, or the devices of two players at one machine.</summary>
    public BattlePartners? Partners { get; set; }

    /// <summary>What the server makes of a real-time battle.</summary>
    public SyncResult? SyncResult { get; set; }

    /// <summary>What a battle between players is built from.</summary>
    public Mission? MissionTemplate { get; set; }

    public MissionEnvSetup? Environment { get; set; }

    public string MissionId { get; set; } = "";

    /// <summary>"Map", the arena's id, "Event", or empty for the campaign.</summary>
    public string Arena { get; set; } = "";

    /// <summary>Not empty in battles of a live event.</summary>
    public string EventId { get; set; } = "";

    /// <summary>The server's number of an arena battle.</summary>
    public long PvpMissionId { get; set; }

    public bool Revenge { get; set; }

    public bool Retry { get; set; }

    /// <summary>The local player fights from the other side.</summary>
    public bool AsEnemyPlayer { get; set; }

    /// <summary>Setting it starts the random source anew.</summary>
    public int Seed
    {
        get => seed;
        set => (seed, random) = (value, new BattleRandom(value));
    }

    public BattleRandom BattleRandom => random ??= new BattleRandom(seed);

    public static BattleModes ResolveBattleMode(VersusScreenModel screen) =>
        screen.SyncPvp ? BattleModes.Sync : screen.IsPvp ? BattleModes.Pvp : BattleModes.Pve;

    public static PreBattleModel CreateFromVersusScreenModel(VersusScreenModel screen)
    {
        // Both clients of a real-time battle must build the same one.
        var isPvp = screen.IsPvp || screen.SyncPvp;
        return new PreBattleModel
        {
            Mode = ResolveBattleMode(screen),
            MissionId = screen.MissionId,
            Arena = isPvp ? screen.Arena : "",
            Seed = isPvp && screen.Seed != VersusScreenModel.NoSeed ? screen.Seed : RandomSeed(),
            Opponent = isPvp ? screen.Opponent : null,
            Player = screen.Player,
            AsEnemyPlayer = isPvp && screen.AsEnemyPlayer,
            EventId = screen.EventId,
            Environment = screen.EnvSetup,
        };
    }

    public static PreBattleModel CreateForEvent(VersusScreenModel screen)
    {
        var model = CreateFromVersusScreenModel(screen);
        model.Arena = screen.Arena;
        return model;
    }

    /// <summary>A battle in real time.</summary>
    public static PreBattleModel CreataForSyncPvp(VersusScreenModel screen, IData data)
    {
        var model = CreateFromVersusScreenModel(screen);
        model.MissionTemplate = data.Missions[string.IsNullOrEmpty(screen.MissionTemplate) ? Globals.FirstMissionId : screen.MissionTemplate];
        model.Environment ??= GetDefaultEnvSetup(data);
        return model;
    }

    public static MissionEnvSetup GetDefaultEnvSetup(IData data) => CreateEnvSetup(data.Missions[Globals.FirstMissionId]);

    public static PreBattleModel CreateForPve(string missionId) => new() { MissionId = missionId, Mode = BattleModes.Pve, Seed = RandomSeed() };

    /// <summary>Two players at one machine.</summary>
    public static PreBattleModel CreateForQMRoMat(Mission mission, UserInfo opponent) => new()
    {
        Mode = BattleModes.Hotseat,
        Arena = Globals.FIRST_ARENA,
        Seed = RandomSeed(),
        Opponent = opponent,
        MissionTemplate = mission,
        Environment = CreateEnvSetup(mission),
    };

    private static MissionEnvSetup CreateEnvSetup(Mission mission) =>
        new() { EnvironmentId = mission.EnvironmentId, Length = mission.Length, EnvMissionId = mission.Id };

    private static int RandomSeed() => Random.Shared.Next(1_000_001);
}

/// <summary>What the screen before a battle knows of it.</summary>
public sealed record VersusScreenModel
{
    public const int NoSeed = -1;

    public int Seed { get; init; } = NoSeed;

    /// <summary>The opponent is another player's record.</summary>
    public bool IsPvp { get; init; }

    public bool AsEnemyPlayer { get; init; }

    /// <summary>A battle against a player on the world map.</summary>
    public bool IsFromSnake { get; init; }

    /// <summary>The battle begins as soon as the screen has opened.</summary>
    public bool AutomaticBattleStart { get; init; }

    /// <summary>Against a player in real time.</summary>
    public bool SyncPvp { get; init; }

    public string Arena { get; init; } = "";

    public string EventId { get; init; } = "";

    public string MissionId { get; init; } = "";

    /// <summary>The id of the mission that a real-time battle is built from.</summary>
    public string? MissionTemplate { get; init; }

    public MissionEnvSetup? EnvSetup { get; init; }

    public UserInfo? Opponent { get; init; }

    /// <summary>The local player as his opponent sees him, in a real-time battle.</summary>
    public UserInfo? Player { get; init; }

    /// <param name="battle">With both players in it.</param>
    /// <param name="isPlayer2">The local player is the second one.</param>
    public static VersusScreenModel CreateForSyncPvP(SyncPvpBattle battle, bool isPlayer2) => new()
    {
        Arena = Globals.FIRST_ARENA,
        IsPvp = true,
        SyncPvp = true,
        AutomaticBattleStart = true,
        AsEnemyPlayer = isPlayer2,
        Player = isPlayer2 ? battle.Player2 : battle.Player1,
        Opponent = isPlayer2 ? battle.Player1 : battle.Player2,
        Seed = battle.Seed,
        MissionTemplate = battle.MissionTemplate,
        EnvSetup = battle.EnvSetup,
    };
}
