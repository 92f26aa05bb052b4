namespace Ostrel.Logic.Definitions;

/// <summary>
/// A named set of battle rules. The entry "default" has every part; other entries hold only the parts that they replace,
/// each as a whole.
/// </summary>
public sealed class CustomSettings
{
    /// <summary>The key of the base entry.</summary>
    public const string Default = "default";

    public OstrelAttacks? OstrelAttacks { get; set; }
    public TimePhases? TimePhases { get; set; }
    public GenericPrototype? LimitedUsage { get; set; }
    public GenericPrototype? BattleEggs { get; set; }
    public OstrelDefense? OstrelDefense { get; set; }
    public AntiSnowball? AntiSnowball { get; set; }
    public EnergyPreset? EnergyPreset { get; set; }
    public GenericCoefSetting? MeleeDamage { get; set; }
    public GenericCoefSetting? RangedDamage { get; set; }
    public GenericCoefSetting? ProjectileRange { get; set; }
    public GenericCoefSetting? Movement { get; set; }
    public GenericCoefSetting? CardCost { get; set; }
    public BattleDamageCounter? DamageCounter { get; set; }
    public BattleHunterCounter? HunterCounter { get; set; }

    /// <summary>A set in which every part is present and changes nothing.</summary>
    public static CustomSettings CreateEmpty() => new CustomSettings().Combine(new CustomSettings());

    /// <summary>This set with the parts of <paramref name="other"/> laid over it. Parts are shared, not copied.</summary>
    public CustomSettings Combine(CustomSettings? other) => other is null ? this : new CustomSettings
    {
        OstrelAttacks = other.OstrelAttacks ?? OstrelAttacks ?? new(),
        TimePhases = other.TimePhases ?? TimePhases ?? new(),
        LimitedUsage = other.LimitedUsage ?? LimitedUsage ?? new(),
        BattleEggs = other.BattleEggs ?? BattleEggs ?? new(),
        OstrelDefense = other.OstrelDefense ?? OstrelDefense ?? new(),
        AntiSnowball = other.AntiSnowball ?? AntiSnowball ?? new(),
        EnergyPreset = other.EnergyPreset ?? EnergyPreset ?? new(),
        MeleeDamage = other.MeleeDamage ?? MeleeDamage ?? new(),
        RangedDamage = other.RangedDamage ?? RangedDamage ?? new(),
        ProjectileRange = other.ProjectileRange ?? ProjectileRange ?? new(),
        Movement = other.Movement ?? Movement ?? new(),
        CardCost = other.CardCost ?? CardCost ?? new(),
        DamageCounter = other.DamageCounter ?? DamageCounter ?? new(),
        HunterCounter = other.HunterCounter ?? HunterCounter ?? new(),
    };
}

/// <summary>The avatar's own ranged attack.</summary>
public sealed class OstrelAttacks
{
    public bool Enabled { get; set; }
    public float Power { get; set; }
    public float Range { get; set; }
    public string? ProjectileId { get; set; }
    public float AttackSpeed { get; set; }
    public float AttackTiming { get; set; }
    public float AttackTimingEnd { get; set; }
    public float ProjectileSpeed { get; set; }
    public float SplashRange { get; set; }
}

/// <summary>A match on time, in seconds.</summary>
public sealed class TimePhases
{
    public bool Enabled { get; set; }
    public float MatchDuration { get; set; }
    public float BoostStart { get; set; }
    public float BoostDuration { get; set; }
    public float BoostCoef { get; set; }

    /// <summary>The health ratios at which crowns are won.</summary>
    public List<float>? Crowns { get; set; }
}

public sealed class GenericPrototype
{
    public bool Enabled { get; set; }
}

/// <summary>The avatar's defence.</summary>
public sealed class OstrelDefense
{
    public float HealthMultiplier { get; set; } = 1;
    public float DamageMultiplier { get; set; } = 1;
    public float HardCapPerHit { get; set; }
    public float SoftCapPerHit { get; set; }
    public float SoftCapRatio { get; set; }
    public bool ShieldEnabled { get; set; }
    public float ShieldDuration { get; set; }
    public bool KnockbackEnabled { get; set; }
    public float KnockbackStep { get; set; }
    public float KnockbackRange { get; set; }
    public float KnockbackDistance { get; set; }
    public bool Immunity { get; set; }
}

/// <summary>Help for the side that falls behind.</summary>
public sealed class AntiSnowball
{
    public bool SMEnergyBoost { get; set; }
    public float SMEnergyMultiplier { get; set; }
    public bool FrontlineEnergyBoost { get; set; }
    public float FrontlineEnergyBonus { get; set; }
}

public sealed class EnergyPreset
{
    public float EnergyKillRefundBonus { get; set; }
    public float EnergyKillChargeBonus { get; set; }
    public bool EnergyStepsEnabled { get; set; }
    public int EnergyStepsInitialMaxEnergy { get; set; }
    public List<EnergyStep>? EnergySteps { get; set; }
    public bool NonLinearEnabled { get; set; }
    public List<NonLinearEnergy>? NonLinearEnergies { get; set; }
    public float CooldownOverdriveCoef { get; set; }
    public bool LimitedAmountsEnabled { get; set; }

    /// <summary>The energy maximum from a moment of the battle on.</summary>
    public sealed class EnergyStep
    {
        public int ElapsedTime { get; set; }
        public int MaxEnergy { get; set; }
    }

    /// <summary>The recharge speed while the energy is below a share of its maximum.</summary>
    public sealed class NonLinearEnergy
    {
        public int Rating { get; set; }
        public float BelowEnergyPercent { get; set; }
        public float EnergyRechargeSpeedMs { get; set; }
    }
}

public sealed class GenericCoefSetting
{
    public float Coef { get; set; } = 1;
}
