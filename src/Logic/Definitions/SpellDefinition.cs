namespace Ostrel.Logic.Definitions;

/// <summary>A spell. The values hold at level 1; each level above adds its coefficient once.</summary>
public sealed class SpellDefinition
{
    public string Id { get; set; } = "";
    public string Type { get; set; } = "";
    public string Name { get; set; } = "";
    public string Description { get; set; } = "";
    public int VisualLevel { get; set; }

    /// <summary>Power coefficient.</summary>
    public float Value { get; set; }

    public float Time { get; set; }
    public float Cooldown { get; set; }
    public float Area { get; set; }
    public float TimeCoef { get; set; }
    public float CooldownCoef { get; set; }
    public float AreaCoef { get; set; }
}
