using Ostrel.Logic.Definitions.Ai;
using Ostrel.Logic.Definitions.Campaign;
using static Ostrel.Logic.Battle.Engine.Setup.Rounding;

namespace Ostrel.Logic.Battle.Engine.Setup;

/// <summary>One side of a battle.</summary>
public sealed class PlayerConfig
{
    public required CharacterStats Stats { get; init; }

    /// <summary>The deck, in order.</summary>
    public List<UnitStats> Team { get; set; } = [];

    /// <summary>How a scripted opponent plays.</summary>
    public ScriptedAIPattern? AISetup { get; set; }
}

/// <summary>The mission and where it is fought. The screen may choose another environment and length before the battle is made.</summary>
public sealed class LevelConfig
{
    public string? MissionId { get; set; }
    public string? EnvMissionId { get; set; }
    public string? EnvironmentId { get; set; }

    /// <summary>Length of the lane.</summary>
    public int Distance { get; set; }
}

/// <summary>A battle that cannot be fought as it was asked for.</summary>
public sealed class BattleConfigException : Exception
{
    public BattleConfigException()
    {
    }

    public BattleConfigException(string message) : base(message)
    {
    }

    public BattleConfigException(string message, Exception inner) : base(message, inner)
    {
    }
}

/// <summary>
/// Everything that a battle starts from. Made by a constructor, one of the Init operations and, for events, <see cref="MarkAsEventBattle"/>;
/// then <see cref="BattleECSFactory"/> builds the battle from it.
/// </summary>
public sealed class BattleConfig
{
    private readonly IData data;
    private readonly IExperimentation? flags;
    private readonly IUser? user;

    /// <param name="customSettings">The rules of this battle, complete (<see cref="DBUtils.SelectBattleSettings"/>).</param>
    public BattleConfig(IData data, CustomSettings customSettings, IExperimentation? flags = null)
    {
        this.data = data;
        this.flags = flags;
        PrototypeSettings = customSettings;
        GlobalParams = GlobalBattleParams.Create(data, customSettings, flags);
        UnitStatsFactory = new UnitStatsFactory(data, customSettings);
        Patterns = new KeywordDecoder(data).Patterns;
        UseGen2AI = data.Globals.UseGen2AI;
        AutoPlay = flags?.Passes(Experimentation.AutoPlay) ?? false;
    }

    public BattleConfig(IUser user, CustomSettings customSettings, IExperimentation? flags = null)
        : this(user.Data, customSettings, flags) => this.user = user;

    /// <summary>The side on the left.</summary>
    public PlayerConfig Player { get; set; } = null!;

    /// <summary>The side on the right.</summary>
    public PlayerConfig Enemy { get; set; } = null!;

    public LevelConfig Level { get; private set; } = new();

    public GlobalBattleParams GlobalParams { get; set; }

    /// <summary>Milliseconds until the meteor storm; the largest int for none.</summary>
    public int StormCountdown { get; set; }

    public int StormPower { get; private set; }

    /// <summary>What the battle is called in its record.</summary>
    public string BattleId { get; private set; } = "";

    public string Arena { get; private set; } = "";

    public CustomSettings PrototypeSettings { get; }

    /// <summary>Which of the two weighted opponents plays.</summary>
    public bool UseGen2AI { get; set; }

    /// <summary>The local side plays by itself from the start.</summary>
    public bool AutoPlay { get; set; }

    public UnitStatsFactory UnitStatsFactory { get; }

    /// <summary>The card patterns of the weighted opponents.</summary>
    public List<AIKeywordPattern> Patterns { get; }

    private IUser User => user ?? throw new InvalidOperationException("This battle needs a player.");

    /// <summary>A campaign battle against a scripted opponent.</summary>
    public void InitScriptedBattle(IEnumerable<CardInfo?> team, Mission? mission, MissionEnvSetup? environment, BattleRandom rng)
    {
        RefreshParams();
        Level = CreatePveLevelConfig(mission, environment);
        var enemyTeam = mission!.EnemyTeam!;

        Player = ConfigureUser(team);
        if (GlobalParams.RandomDecks && !IsOnboardingMission(mission))
            Player.Team.Shuffle(rng);

        if (enemyTeam.Level < 1)
            throw new BattleConfigException($"The team \"{enemyTeam.Name}\" has the level {enemyTeam.Level}.");
        var damage = ToNearest(enemyTeam.ProjectilePower * data.Utils.ScaleCharacterAttack(enemyTeam.Level));
        Enemy = new PlayerConfig
        {
            Stats = CreateCharacter(enemyTeam.Name, enemyTeam.SkinId, [], enemyTeam.Health, damage),
            AISetup = FindScript(mission.Id),
            Team = CreateScriptedTeam(enemyTeam),
        };
        SetOpponentEnergy(Enemy.Stats, mission.League, mission.MapIcon);

        BattleId = mission.Id;
        var counts = GlobalParams.DamageCounter.Enabled || GlobalParams.HunterCounter.Enabled;
        StormCountdown = counts ? int.MaxValue : mission.EnrageTimer * 1000;
        StormPower = counts ? 0 : GetStormPower(enemyTeam.Level);
    }

    /// <summary>A battle against another player's deck.</summary>
    /// <param name="asSecondPlayer">The local player fights from the right.</param>
    /// <param name="mapBattle">A battle of the campaign's map, not of an arena.</param>
    public void InitPvpBattle(
        string arena, IEnumerable<CardInfo?> team, UserInfo enemy, bool asSecondPlayer, bool mapBattle,
        Mission mission, MissionEnvSetup environment, BattleRandom rng)
    {
        Arena = arena;
        RefreshParams();
        Player = ConfigureUser(team);
        Enemy = ConfigureEnemy(enemy, mission.League, mapBattle ? mission.MapIcon : null);
        ShuffleRandomDecks(rng);
        if (asSecondPlayer)
            (Player, Enemy) = (Enemy, Player);

        Level = CreatePvpLevelConfig(mapBattle ? mission : null, environment);
        BattleId = mapBattle ? mission.Id : enemy.Key;
        SetPvpStorm(User.Level, enemy.LastKnownLevel);
    }

    /// <summary>
    /// A battle in real time. Both players' programs and the server build it from the same two profiles, so that it is the
    /// same one everywhere; only the look of the local player's side differs.
    /// </summary>
    public void InitSyncBattle(string arena, UserInfo left, UserInfo right, bool isLocalRight, MissionEnvSetup environment, BattleRandom rng)
    {
        Arena = arena;
        RefreshParams();
        Player = ConfigureRealTimePlayer(left, isLocal: !isLocalRight);
        Enemy = ConfigureRealTimePlayer(right, isLocal: isLocalRight);
        ShuffleRandomDecks(rng);
        Level = CreatePvpLevelConfig(null, environment);
        BattleId = $"{left.Key}|{right.Key}";
        SetPvpStorm(left.LastKnownLevel, right.LastKnownLevel);
    }

    /// <summary>A battle of two public profiles, both played by the computer.</summary>
    public void InitAutoBattle(string arena, UserInfo player1, UserInfo player2, MissionEnvSetup environment, BattleRandom rng)
    {
        const int league = 3;
        Arena = arena;
        RefreshParams();
        Player = ConfigureEnemy(player1, league, null);
        Enemy = ConfigureEnemy(player2, league, null);
        ShuffleRandomDecks(rng);
        Level = CreatePvpLevelConfig(null, environment);
        BattleId = $"{player1.Key}|{player2.Key}";
        SetPvpStorm(player1.LastKnownLevel, player2.LastKnownLevel);
    }

    /// <summary>Turns the prepared battle into one of an event.</summary>
    /// <param name="claimedTier">The last reward tier that the player has claimed, -1 for none: the one in force names the hunters.</param>
    public void MarkAsEventBattle(string eventId, int claimedTier)
    {
        Arena = Globals.EVENT;
        BattleId = eventId;
        var definition = data.LiveOpsEvents.GetValueOrDefault(eventId);
        GlobalParams.HunterIds = definition?.GetTierInForce(claimedTier)?.GetHunterIds();
        if (definition?.HunterPerk is { } perk)
        {
            foreach (var card in Player.Team.Where(card => GlobalParams.HunterIds?.Contains(card.OriginalId) == true)) card.Perks.Add(perk);
        }
        Enemy.Stats.EnergyRechargeSpeed = GetEnemyEnergyRecharge(null);
    }

    private void RefreshParams() => GlobalParams = GlobalBattleParams.Create(data, PrototypeSettings, flags);

    private PlayerConfig ConfigureUser(IEnumerable<CardInfo?> team)
    {
        var config = ConfigurePlayer(Globals.OstrelMale, User.Customization, User.Level);
        config.Team = CreateTeam(team, UnitStatsFactory.CreateUnit);
        return config;
    }

    private PlayerConfig ConfigureEnemy(UserInfo enemy, int league, string? mapClass)
    {
        var config = ConfigurePlayer("enemyOstrel", enemy.Customization, enemy.LastKnownLevel);
        SetOpponentEnergy(config.Stats, league, mapClass);
        var powerStep = data.Globals.AITeamPowerStep;
        config.Stats.PvpTier = powerStep == 0 ? 0 : Math.Min(6, enemy.TeamPower / powerStep);
        config.Team = CreateTeam(enemy.Units, unit => UnitStatsFactory.CreateEnemyPvpUnit(unit));
        return config;
    }

    private PlayerConfig ConfigureRealTimePlayer(UserInfo player, bool isLocal)
    {
        var config = ConfigurePlayer(isLocal ? Globals.OstrelMale : "enemyOstrel", player.Customization, player.LastKnownLevel);
        config.Team = CreateTeam(player.Units, unit => UnitStatsFactory.CreateEnemyPvpUnit(unit, withPerks: true));
        return config;
    }

    private PlayerConfig ConfigurePlayer(string name, CustomizationConfig look, int level)
    {
        if (level < 1 || level > data.UserLevels.Count)
            throw new BattleConfigException($"There is no player level {level}.");
        var health = data.Utils.GetAvatarHealth(level, PrototypeSettings);
        return new PlayerConfig
        {
            Stats = CreateCharacter(name, look.BodyId, look.SpriteOptions, health, data.Utils.ScaleCharacterAttack(level)),
        };
    }

    private CharacterStats CreateCharacter(string name, string id, Dictionary<string, string> spriteOptions, int health, int damage) => new()
    {
        Name = name,
        Id = id,
        Health = health,
        EnergyRechargeSpeed = GlobalParams.EnergyRechargeSpeedMs,
        MaxEnergy = ToNearest(GlobalParams.EnergyMax),
        InitialEnergy = ToNearest(GlobalParams.InitialEnergyAmount),
        ChargeMode = ChargeModes.Mixed,
        SpriteOptions = spriteOptions,
        AttackStats = CreateCharacterAttackStats(damage, health),
    };

    private UnitStats? CreateCharacterAttackStats(int damage, int health) => PrototypeSettings.OstrelAttacks is { Enabled: true } attack
        ? new UnitStats
        {
            Id = "Shaman1",
            Range = attack.Range,
            ProjectileSpeed = attack.ProjectileSpeed / 1000,
            Attack = damage,
            AttackCooldown = ToMilliseconds(attack.AttackSpeed),
            AttackTiming = ToMilliseconds(attack.AttackTiming),
            AttackTimingEnd = ToMilliseconds(attack.AttackTimingEnd),
            Health = health,
            Ranged = true,
            SplashRange = attack.SplashRange,
            Splash = attack.SplashRange > 0,
        }
        : null;

    private void SetOpponentEnergy(CharacterStats stats, int league, string? mapClass)
    {
        stats.EnergyRechargeSpeed = GetEnemyEnergyRecharge(mapClass);
        stats.InitialEnergy = data.Utils.GetInitialAIEnergy(league);
    }

    private float GetEnemyEnergyRecharge(string? mapClass) => data.Utils.GetAiEnergyFlow() * mapClass switch
    {
        null or "" => 1,
        ProgressTile.SilverIcon => data.Globals.EnergyRechargeSilverBonus,
        ProgressTile.GoldenIcon => data.Globals.EnergyRechargeGoldenBonus,
        _ => data.Globals.EnergyRechargeRegularBonus,
    };

    /// <summary>A card that the definitions do not know, or not at its level, is left out; a deck of no other cards is refused.</summary>
    private static List<UnitStats> CreateTeam<T>(IEnumerable<T?> cards, Func<T, UnitStats> create) where T : class
    {
        List<UnitStats> team = [];
        foreach (var card in cards.OfType<T>())
        {
            try
            {
                team.Add(create(card));
            }
            catch (Exception e) when (IsBadCard(e))
            {
                Logging.Get("default").Error($"{card} is left out of the battle: {e.Message}");
            }
        }
        return team.Count > 0 ? team : throw new BattleConfigException("The deck has no card that can be played.");
    }

    /// <summary>The script's lists run along the team, so a card that cannot be made spoils the whole battle.</summary>
    private List<UnitStats> CreateScriptedTeam(EnemyDefinition enemyTeam)
    {
        try
        {
            return (enemyTeam.Units ?? []).ConvertAll(unit => UnitStatsFactory.CreateEnemyUnit(unit, enemyTeam.SpawnPressure));
        }
        catch (Exception e) when (IsBadCard(e))
        {
            throw new BattleConfigException($"The team \"{enemyTeam.Name}\" cannot be made: {e.Message}", e);
        }
    }

    /// <summary>A missing definition, a level outside its tables, an unknown trait, a perk that cannot be read.</summary>
    private static bool IsBadCard(Exception e) =>
        e is KeyNotFoundException or ArgumentException or NotSupportedException or InvalidOperationException or FormatException;

    private ScriptedAIPattern FindScript(string missionId)
    {
        var script = data.AiDb.Missions.TryGetValue(missionId, out var entry) ? data.AiDb.Definitions.GetValueOrDefault(entry.PatternId) : null;
        return script switch
        {
            null => throw new BattleConfigException($"The mission \"{missionId}\" has no script for its opponent."),
            { States.Count: 0, OverrideWithPvpAI: false } => throw new BattleConfigException($"The script of the mission \"{missionId}\" has no state."),
            _ => script,
        };
    }

    private void ShuffleRandomDecks(BattleRandom rng)
    {
        if (!GlobalParams.RandomDecks)
            return;
        Player.Team.Shuffle(rng);
        Enemy.Team.Shuffle(rng);
    }

    private static bool IsOnboardingMission(Mission mission) => mission is { League: 0 } or { League: 1, Order: 1 };

    private static LevelConfig CreatePveLevelConfig(Mission? mission, MissionEnvSetup? environment)
    {
        if (mission is null)
            throw new BattleConfigException("CreatePveLevelConfig: mission is null");
        if (environment is null)
            throw new BattleConfigException("CreatePveLevelConfig: envSetup is null");
        if (mission.EnemyTeam is null)
            throw new BattleConfigException("CreatePveLevelConfig: enemyTeam is null");
        return CreateLevelConfig(mission.Id, environment);
    }

    private static LevelConfig CreatePvpLevelConfig(Mission? mission, MissionEnvSetup environment) =>
        CreateLevelConfig(mission?.Id ?? environment.EnvMissionId, environment);

    private static LevelConfig CreateLevelConfig(string? missionId, MissionEnvSetup environment) => new()
    {
        MissionId = missionId,
        EnvMissionId = environment.EnvMissionId,
        EnvironmentId = environment.EnvironmentId,
        Distance = environment.Length,
    };

    private void SetPvpStorm(int level1, int level2)
    {
        StormCountdown = GlobalParams.PvpEnrageTimer;
        StormPower = GetStormPower((level1 + level2) / 2);
    }

    private int GetStormPower(int level) => data.Utils.ScaleSkillAttack(level, GlobalParams.MeteorPowerCoef, Rarities.Common);
}
