namespace Ostrel.Logic.Battle.Engine;

/// <summary>When a match ends and when its end spurt begins.</summary>
public sealed class BattleTimeLimits
{
    public bool Enabled { get; set; }
    public int MatchDuration { get; set; }
    public int BoostStartMs { get; set; }
    public int BoostDurationMs { get; set; }

    /// <summary>Factor on both characters' energy during the boost.</summary>
    public float BoostCoef { get; set; }

    /// <summary>The health ratios at which crowns are won.</summary>
    public List<float> CrownHealthRatios { get; set; } = [];
}

/// <summary>All tunables of one battle. Times are milliseconds, speeds per millisecond.</summary>
public sealed class GlobalBattleParams
{
    public float SlowFactor { get; set; } = 0.3f;
    public float HasteFactor { get; set; } = 0.25f;
    public float BerserkFactor { get; set; } = 0.5f;
    public int PoisonTickMs { get; set; } = 1000;
    public float PoisonHealthPercent { get; set; } = 0.05f;
    public float KnockbackDurationPerDistance { get; set; } = 50;
    public float KnockbackBaseDuration { get; set; } = 75;
    public int KnockbackImmunityPeriod { get; set; } = 2000;
    public float FeatherWeightCoef { get; set; } = 2;

    /// <summary>The longest pause that a weighted opponent makes between two cards.</summary>
    public int BaseAISlowdown { get; set; } = 3000;
    public int AuraTickMs { get; set; } = 1000;

    /// <summary>When the meteor storm of battles between players begins.</summary>
    public int PvpEnrageTimer { get; set; } = 180000;
    public float EnergyMax { get; set; } = 10;
    public float EnergyRechargeSpeedMs { get; set; } = 0.009f;
    public float InitialEnergyAmount { get; set; } = 10;
    public float MeteorPowerCoef { get; set; } = 1;
    public float MeteorInitialRateCoef { get; set; } = 1;
    public float MeteorMaxRateCoef { get; set; } = 2;
    public float MeteorMaxRateTime { get; set; } = 120000;
    public int MeteorFrequency { get; set; } = 2000;

    /// <summary>Factor on the cards' recharging while the energy is full.</summary>
    public float CooldownOverdriveBonus { get; set; } = 1;

    /// <summary>The recharge speed by how full the energy is; none without the rule.</summary>
    public List<EnergyPreset.NonLinearEnergy>? NonLinearEnergies { get; set; }

    /// <summary>The energy maximum by battle time; none without the rule.</summary>
    public List<EnergyPreset.EnergyStep>? EnergySteps { get; set; }

    /// <summary>Damage factor by attacker's and target's type; spells have none.</summary>
    public Dictionary<UnitTypes, Dictionary<UnitTypes, float>> RPSCoefs { get; set; } = [];

    /// <summary>When charging begins to grow faster, by how much a millisecond, and up to which factor.</summary>
    public int SpeedUpBeginTime { get; set; } = 30000;
    public float SpeedUpCoef { get; set; } = 0.00833f / 1000;
    public float SpeedUpMaxCoef { get; set; } = 2;

    /// <summary>Cards have a limited number of uses.</summary>
    public bool LimitedUnitsEnabled { get; set; }
    public float EnragedBonusDamageCoef { get; set; } = 3;
    public float FrozenExtraDamageCoef { get; set; } = 1.3f;
    public int FrozenTickMs { get; set; } = 1000;
    public float FrozenHealthPercent { get; set; } = 0.05f;
    public float HurricaneSpeed { get; set; } = 0.005f;
    public bool HalfHealthStunEnabled { get; set; }
    public bool SpellDamageOnPlayers { get; set; }
    public float DecayPercent { get; set; } = 0.05f;
    public int DecayTickMs { get; set; } = 2000;
    public float FearMovementCoef { get; set; } = 2;
    public bool PerfectTargetting { get; set; } = true;
    public bool UseStunAnimationForDazed { get; set; } = true;
    public BattleTimeLimits TimeLimits { get; set; } = new();

    /// <summary>Both sides play a hand drawn from a shuffled deck.</summary>
    public bool RandomDecks { get; set; }

    /// <summary>Crowns are won for the opponent's lost health and decide a match on time.</summary>
    public bool BattleEggs { get; set; }
    public OstrelDefense OstrelDefense { get; set; } = new();
    public AntiSnowball AntiSnowball { get; set; } = new();
    public BattleDamageCounter DamageCounter { get; set; } = new();
    public BattleHunterCounter HunterCounter { get; set; } = new();

    /// <summary>The units whose kills score in a hunter event, as they stood when the battle began.</summary>
    public IReadOnlyCollection<string>? HunterIds { get; set; }

    /// <param name="customSettings">The rules of this battle, complete.</param>
    public static GlobalBattleParams Create(IData data, CustomSettings customSettings, IExperimentation? flags = null)
    {
        var globals = data.Globals;
        var energy = customSettings.EnergyPreset ?? new();
        return new GlobalBattleParams
        {
            SlowFactor = globals.SlowFactor,
            HasteFactor = globals.HasteFactor,
            BerserkFactor = globals.BerserkFactor,
            PoisonTickMs = globals.PoisonTickMs,
            PoisonHealthPercent = globals.PoisonHealthPercent,
            KnockbackDurationPerDistance = globals.KnockbackDurationPerDistance,
            KnockbackBaseDuration = globals.KnockbackBaseDuration,
            KnockbackImmunityPeriod = globals.KnockbackImmunityPeriod,
            FeatherWeightCoef = globals.FeatherWeightCoef,
            BaseAISlowdown = globals.BaseAISlowdown,
            AuraTickMs = globals.AuraTickMs,
            PvpEnrageTimer = globals.PvpEnrageTimer,
            EnergyMax = energy.EnergyStepsEnabled ? energy.EnergyStepsInitialMaxEnergy : globals.EnergyMax,
            EnergyRechargeSpeedMs = globals.EnergyRechargeSpeedMs,
            InitialEnergyAmount = globals.InitialEnergyAmount,
            MeteorPowerCoef = globals.MeteorPowerCoef,
            MeteorInitialRateCoef = globals.MeteorInitialRateCoef,
            MeteorMaxRateCoef = globals.MeteorMaxRateCoef,
            MeteorMaxRateTime = globals.MeteorTimeUntilMaxRate * 1000,
            MeteorFrequency = globals.MeteorFrequency * 1000,
            // A preset without the factor must not stop the cards from recharging.
            CooldownOverdriveBonus = energy.CooldownOverdriveCoef > 0 ? energy.CooldownOverdriveCoef : 1,
            NonLinearEnergies = energy.NonLinearEnabled ? energy.NonLinearEnergies : null,
            EnergySteps = energy.EnergyStepsEnabled ? energy.EnergySteps : null,
            RPSCoefs = CreateRPSCoefs(globals),
            SpeedUpBeginTime = globals.SpeedUpBeginTime * 1000,
            SpeedUpCoef = globals.SpeedUpCoef / 1000,
            SpeedUpMaxCoef = globals.SpeedUpMaxCoef,
            LimitedUnitsEnabled = energy.LimitedAmountsEnabled,
            EnragedBonusDamageCoef = globals.EnragedBonusDamageCoef,
            FrozenExtraDamageCoef = globals.FrozenExtraDamageCoef,
            FrozenTickMs = globals.FrozenTickMs,
            FrozenHealthPercent = globals.FrozenHealthPercent,
            HurricaneSpeed = globals.HurricaneSpeed,
            HalfHealthStunEnabled = flags?.Passes(Experimentation.EnableHalfHealthStun) ?? false,
            SpellDamageOnPlayers = globals.SpellDamageOnPlayers,
            DecayPercent = globals.DecayPercent,
            DecayTickMs = (int)(globals.DecayTick * 1000),
            FearMovementCoef = globals.FearMovementCoef,
            PerfectTargetting = globals.PerfectTargetting,
            UseStunAnimationForDazed = globals.UseStunAnimationForDazed,
            TimeLimits = CreateTimeLimits(customSettings.TimePhases ?? new()),
            RandomDecks = data.RandomDecks.Enabled,
            BattleEggs = customSettings.BattleEggs?.Enabled ?? false,
            OstrelDefense = customSettings.OstrelDefense ?? new(),
            AntiSnowball = customSettings.AntiSnowball ?? new(),
            DamageCounter = customSettings.DamageCounter ?? new(),
            HunterCounter = customSettings.HunterCounter ?? new(),
        };
    }

    private static BattleTimeLimits CreateTimeLimits(TimePhases phases) => new()
    {
        Enabled = phases.Enabled,
        MatchDuration = (int)(phases.MatchDuration * 1000),
        BoostStartMs = (int)(phases.BoostStart * 1000),
        BoostDurationMs = (int)(phases.BoostDuration * 1000),
        BoostCoef = phases.BoostCoef,
        CrownHealthRatios = phases.Crowns ?? [],
    };

    private static Dictionary<UnitTypes, Dictionary<UnitTypes, float>> CreateRPSCoefs(Globals globals)
    {
        return new()
        {
            [UnitTypes.Fighter] = Row(1, globals.FighterOnRangerCoef, globals.FighterOnTankCoef),
            [UnitTypes.Ranger] = Row(globals.RangerOnFighterCoef, 1, globals.RangerOnTankCoef),
            [UnitTypes.Tank] = Row(globals.TankOnFighterCoef, globals.TankOnRangerCoef, 1),
            [UnitTypes.Wildcard] = Row(1, 1, 1),
        };

        static Dictionary<UnitTypes, float> Row(float onFighter, float onRanger, float onTank) => new()
        {
            [UnitTypes.Fighter] = onFighter,
            [UnitTypes.Ranger] = onRanger,
            [UnitTypes.Tank] = onTank,
            [UnitTypes.Wildcard] = 1,
        };
    }
}
