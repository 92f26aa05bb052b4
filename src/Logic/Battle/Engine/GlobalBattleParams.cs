using Ostrel.Logic.Battle.Engine.Components;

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
    public int BaseAISlowdown { get; set; } = 3000;
    public int AuraTickMs { get; set; } = 1000;
    public int PvpEnrageTimer { get; set; } = 180000;
    public float EnergyMax { get; set; } = 10;
    public float EnergyRechargeSpeedMs { get; set; } = 0.009f;
    public float InitialEnergyAmount { get; set; } = 10;
    public float MeteorPowerCoef { get; set; } = 1;
    public float MeteorInitialRateCoef { get; set; } = 1;
    public float MeteorMaxRateCoef { get; set; } = 2;
    public float MeteorMaxRateTime { get; set; } = 120000;
    public int MeteorFrequency { get; set; } = 2000;

    /// <summary>Damage factor by attacker's and target's type; spells have none.</summary>
    public Dictionary<UnitTypes, Dictionary<UnitTypes, float>> RPSCoefs { get; set; } = [];
    public int SpeedUpBeginTime { get; set; } = 30000;
    public float SpeedUpCoef { get; set; } = 0.00833f / 1000;
    public float SpeedUpMaxCoef { get; set; } = 2;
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
}
