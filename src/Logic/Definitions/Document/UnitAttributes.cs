namespace Ostrel.Logic.Definitions.Document;

/// <summary>A unit as it is written; <see cref="UnitDefinition"/> is what the game uses.</summary>
public sealed class UnitAttributes
{
    public string Id { get; set; } = "";
    public string Name { get; set; } = "";
    public string Description { get; set; } = "";
    public string Faction { get; set; } = "";
    public byte Stars { get; set; }
    public float Damage { get; set; }
    public float Health { get; set; }
    public int EnergyCost { get; set; }

    /// <summary>Length of one attack cycle.</summary>
    public float AttackSpeed { get; set; }

    public float Cooldown { get; set; }
    public int EvolveSCCost { get; set; }
    public string? EvolvesInto { get; set; }
    public string? FirstKillDrop { get; set; }
    public bool IsRanged { get; set; }

    /// <summary>A factor on the base speed of the settings.</summary>
    public float MovementSpeed { get; set; }

    public float ProjectileSpeed { get; set; }
    public float Range { get; set; }

    /// <summary>A unit with a splash gets the perk "Cleave" by itself.</summary>
    public int SplashRange { get; set; }

    public float XPModifier { get; set; }
    public string Type { get; set; } = "";
    public string Size { get; set; } = "";
    public string Rarity { get; set; } = "";
    public float PowerScore { get; set; }
    public bool InTheGame { get; set; }
    public float BuilderRange { get; set; }
    public float EnergyLevelIncrease { get; set; }
    public string? Speciality { get; set; }
    public string? UnlockedInShop { get; set; }
    public string? UnlockedInGame { get; set; }
    public int UsageLimit { get; set; }
    public int UnlockedInLeague { get; set; }
    public bool Soon { get; set; }
}

/// <summary>When a unit's blow lands and how long its attack lasts, for units whose animation has its own rhythm.</summary>
public sealed class TimingDb
{
    public DbDictionary<string, float>? AttackTimings { get; set; }
    public DbDictionary<string, float>? AttackDurations { get; set; }
}

/// <summary>The level tables of all rarities in one record.</summary>
public sealed class StatsProgression
{
    public List<int> CommonCopies { get; set; } = [];
    public List<int> CommonDamage { get; set; } = [];
    public List<int> CommonHP { get; set; } = [];
    public List<int> CommonSC { get; set; } = [];
    public List<int> CommonEvo { get; set; } = [];
    public List<int> CommonXp { get; set; } = [];
    public List<int> RareCopies { get; set; } = [];
    public List<int> RareDamage { get; set; } = [];
    public List<int> RareHP { get; set; } = [];
    public List<int> RareSC { get; set; } = [];
    public List<int> RareEvo { get; set; } = [];
    public List<int> RareXp { get; set; } = [];
    public List<int> EpicCopies { get; set; } = [];
    public List<int> EpicDamage { get; set; } = [];
    public List<int> EpicHP { get; set; } = [];
    public List<int> EpicSC { get; set; } = [];
    public List<int> EpicEvo { get; set; } = [];
    public List<int> EpicXp { get; set; } = [];
    public List<int> LegendaryCopies { get; set; } = [];
    public List<int> LegendaryDamage { get; set; } = [];
    public List<int> LegendaryHP { get; set; } = [];
    public List<int> LegendarySC { get; set; } = [];
    public List<int> LegendaryEvo { get; set; } = [];
    public List<int> LegendaryXp { get; set; } = [];
    public List<int> UltimateCopies { get; set; } = [];
    public List<int> UltimateDamage { get; set; } = [];
    public List<int> UltimateHP { get; set; } = [];
    public List<int> UltimateSC { get; set; } = [];
    public List<int> UltimateEvo { get; set; } = [];
    public List<int> UltimateXp { get; set; } = [];
}
