namespace Ostrel.Logic.Battle.Engine.Components;

/// <summary>How a character earns energy.</summary>
public enum ChargeModes
{
    Default = 0,
    Mixed = 1,
    KillBased = 2,
}

/// <summary>A player's character: the avatar at one end of the lane.</summary>
public sealed class CharacterStats
{
    public string Name { get; set; } = "";

    /// <summary>The skin of the avatar.</summary>
    public string Id { get; set; } = "";

    public int Health { get; set; }

    public List<EffectStats> Skills { get; set; } = [];

    public int MaxEnergy { get; set; }

    /// <summary>Energy per millisecond.</summary>
    public float EnergyRechargeSpeed { get; set; }

    public int InitialEnergy { get; set; }

    public ChargeModes ChargeMode { get; set; }

    /// <summary>The opponent's tier in battles between players, at most 6.</summary>
    public int PvpTier { get; set; }

    /// <summary>Takes no damage.</summary>
    public bool Untouchable { get; set; }

    /// <summary>The chosen look, option by option.</summary>
    public Dictionary<string, string> SpriteOptions { get; set; } = [];

    /// <summary>The stats of the character's own attack; without them it does not fight.</summary>
    public UnitStats? AttackStats { get; set; }

    /// <summary>Crowns won in the battle.</summary>
    public int Crowns { get; set; }
}
