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
