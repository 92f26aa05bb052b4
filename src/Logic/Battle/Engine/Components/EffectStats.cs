namespace Ostrel.Logic.Battle.Engine.Components;

/// <summary>A spell, a cast effect or a summon as a battle runs it. Times are milliseconds, distances lane units.</summary>
public sealed class EffectStats
{
    public const string SUMMON_UNIT = "SummonUnit";

    public string Name { get; set; } = "";

    public string Id { get; set; } = "";

    /// <summary>The key of the logic that carries the effect out.</summary>
    public string Type { get; set; } = "";

    /// <summary>Acts on the caster's own side.</summary>
    public bool Friendly { get; set; }

    public int VisualLevel { get; set; }

    public int Cost { get; set; }

    /// <summary>Damage, healing or strength of a status.</summary>
    public int Power { get; set; }

    public int ChargeUpTime { get; set; }

    public int Duration { get; set; }

    public int Delay { get; set; }

    /// <summary>Uses left, -1 for unlimited.</summary>
    public int Count { get; set; }

    /// <summary>Time between two strikes of a repeating effect.</summary>
    public int Frequency { get; set; }

    public int Cooldown { get; set; }

    public float Range { get; set; }

    /// <summary>The screen is told nothing of it.</summary>
    public bool LogicOnly { get; set; }

    /// <summary>The player aims it at a position.</summary>
    public bool Positional { get; set; }

    public bool Autoaim { get; set; }

    /// <summary>What the logic of the type needs besides: for a summon, the <see cref="UnitStats"/> of the unit.</summary>
    public object? Extras { get; set; }
}
