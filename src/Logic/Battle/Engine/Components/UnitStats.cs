using Ostrel.Logic.Battle.Rules.Skills;

namespace Ostrel.Logic.Battle.Engine.Components;

public enum UnitTypes
{
    Fighter = 0,
    Ranger = 1,
    Tank = 2,
    Wildcard = 3,
    Spell = 4,
}

public enum AuraTypes
{
    None = 0,
    FireAura = 1,
    HealingAura = 2,
    CustomPulsingAura = 3,
    StatusAura = 4,
}

/// <summary>
/// A unit card and the units it spawns. One record is shared by everything that comes from the card:
/// its button, its units, their projectiles and their souls. Times are milliseconds, distances lane units.
/// </summary>
public sealed class UnitStats
{
    public string Name { get; set; } = "";

    /// <summary>The prototype id, by which the unit's look is found.</summary>
    public string Id { get; set; } = "";

    /// <summary>The definition that the stats were made from.</summary>
    public string OriginalId { get; set; } = "";

    public int Level { get; set; }

    public int Stars { get; set; }

    public int Attack { get; set; }

    public float Range { get; set; }

    /// <summary>Lane units per millisecond.</summary>
    public float Speed { get; set; }

    /// <summary>Idle time after a strike.</summary>
    public int AttackCooldown { get; set; }

    /// <summary>From the start of an attack to its strike.</summary>
    public int AttackTiming { get; set; }

    /// <summary>The cooldown set when the attack strikes.</summary>
    public int AttackTimingEnd { get; set; }

    /// <summary>Energy that playing the card takes.</summary>
    public int Cost { get; set; }

    /// <summary>How long the card recharges after a play.</summary>
    public int SummonCooldown { get; set; }

    /// <summary>How long a computer opponent leaves the card alone after a play.</summary>
    public int AICooldown { get; set; }

    /// <summary>How long the unit is stunned, and how long it takes to die.</summary>
    public int StunDuration { get; set; }

    public int Health { get; set; }

    public UnitTypes UnitType { get; set; }

    /// <summary>Attacks with projectiles.</summary>
    public bool Ranged { get; set; }

    public float ProjectileSpeed { get; set; }

    /// <summary>Strikes hit an area.</summary>
    public bool Splash { get; set; }

    public float SplashRange { get; set; }

    /// <summary>The health bar shows all the time.</summary>
    public bool HPBar { get; set; }

    public bool Targettable { get; set; }

    /// <summary>Multiplies the card's weight for a computer opponent; 1 is neutral.</summary>
    public float AIWeightModifier { get; set; }

    /// <summary>Where a computer opponent likes to place the unit.</summary>
    public float AIHint { get; set; }

    /// <summary>The card casts an effect and spawns no unit.</summary>
    public bool EffectOnly { get; set; }

    /// <summary>The effect that the card casts.</summary>
    public EffectStats? EffectStats { get; set; }

    public List<UnitStats> SummonableUnits { get; set; } = [];

    public List<EffectStats> CastableEffects { get; set; } = [];

    /// <summary>The effect that the player fires by hand from the unit.</summary>
    public EffectStats? ManualEffect { get; set; }

    public List<string> Perks { get; set; } = [];

    /// <summary>The perks at work; made when the battle starts.</summary>
    public SkillTable Skills { get; set; } = new();

    /// <summary>Size, rarity and faction as bits.</summary>
    public int TraitMask { get; set; }

    /// <summary>How fast time passes for the unit's attacks; 1 is normal.</summary>
    public float TimeCoefAttack { get; set; }

    public float TimeCoefMovement { get; set; }

    /// <summary>Uses left of the card, -1 for unlimited.</summary>
    public int Count { get; set; }

    public AuraTypes Aura { get; set; }

    /// <summary>Above 0, a builder walks this far and builds the unit there.</summary>
    public float BuilderRange { get; set; }

    public bool Structure { get; set; }

    /// <summary>The player chooses where the card is placed.</summary>
    public bool Placeable { get; set; }

    /// <summary>The unit may walk off the lane.</summary>
    public bool CanLeaveBattlefield { get; set; }

    public float ProgressionRatio { get; set; }

    /// <summary>The card's keywords as bits.</summary>
    public int KeywordMask { get; set; }

    /// <summary>Made by another unit: leaves no soul behind.</summary>
    public bool Spawn { get; set; }

    /// <summary>Knockbacks push it farther.</summary>
    public bool Featherweight { get; set; }

    /// <summary>Spells hurt it more.</summary>
    public bool Fragile { get; set; }

    /// <summary>Its projectiles fly through their targets.</summary>
    public bool ProjectilePenetrating { get; set; }

    /// <summary>Its projectiles come back.</summary>
    public bool ProjectileLooping { get; set; }

    public bool ProjectileBlocker { get; set; }
}
