namespace Ostrel.Logic.Definitions;

/// <summary>A card and the unit that it spawns. Times are seconds, coefficients multiply the level tables.</summary>
public sealed class UnitDefinition
{
    public string Id { get; set; } = "";
    public string PrototypeId { get; set; } = "";
    public string Name { get; set; } = "";
    public string Description { get; set; } = "";
    public string Faction { get; set; } = "";
    public byte Stars { get; set; }
    public float Cooldown { get; set; }
    public int EnergyCost { get; set; }
    public float AttackCoef { get; set; }
    public float HealthCoef { get; set; }
    public float MovementSpeed { get; set; }

    /// <summary>Length of the whole attack cycle.</summary>
    public float AttackSpeedCoef { get; set; }

    /// <summary>The moment within the attack cycle at which the blow lands.</summary>
    public float AttackSpeed { get; set; }

    /// <summary>What remains of the cycle after the blow.</summary>
    public float AttackCooldown { get; set; }

    public float AttackDuration { get; set; }
    public float Range { get; set; }
    public bool Ranged { get; set; }
    public float ProjectileSpeed { get; set; }
    public bool Splash { get; set; }
    public float SplashRange { get; set; }
    public float StunDuration { get; set; }
    public string? FirstKillDrop { get; set; }
    public float XPModifier { get; set; }
    public List<UnitPerk> Perks { get; set; } = [];
    public string UnitSize { get; set; } = "";
    public string UnitType { get; set; } = "";
    public string Rarity { get; set; } = "";
    public float PowerScore { get; set; }
    public bool InTheGame { get; set; }
    public string? UnlockedInGame { get; set; }
    public string? UnlockedInShop { get; set; }
    public int UnlockedInLeague { get; set; }
    public bool ComingSoon { get; set; }
    public float BuilderRange { get; set; }
    public float EnergyLevelIncrease { get; set; }

    /// <summary>The spell that the unit casts, or that a spell card is.</summary>
    public string? Speciality { get; set; }

    public int UsageLimit { get; set; }

    /// <summary>The keywords that list the unit, then its type.</summary>
    public List<string> Keywords { get; set; } = [];

    public bool IsSpell => UnitType == "Spell";

    /// <summary>Cards turn up in chests and in the shop once the player has reached what unlocks them.</summary>
    /// <param name="highestLeague">That he has reached in the main arena, from 0.</param>
    /// <param name="hasWon">Whether he has won a mission.</param>
    public bool CanBeFound(int highestLeague, Predicate<string> hasWon) =>
        InTheGame && !ComingSoon && UnlockedInLeague <= highestLeague + 1 && (string.IsNullOrEmpty(UnlockedInGame) || hasWon(UnlockedInGame));

    public override string ToString() => $"[UnitDefinition: {Id}]";
}

/// <summary>A perk of a unit, unlocked once the card has the stars.</summary>
public sealed class UnitPerk
{
    public string Perk { get; set; } = "";
    public int Star { get; set; }
}
