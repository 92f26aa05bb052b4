namespace Ostrel.Logic.Definitions;

/// <summary>A piece of gear that the player's avatar can wear.</summary>
public sealed class OstrelGearDefinition
{
    /// <summary>The type of what is no piece of clothes, but a whole body.</summary>
    public const string Body = "bodyId";

    /// <summary>The bare chest.</summary>
    public const string NoShirt = "naked";

    public string ID { get; set; } = "";
    public int SC { get; set; }
    public int HC { get; set; }
    public string Icon { get; set; } = "";

    /// <summary>The slot that the gear is worn in.</summary>
    public string Type { get; set; } = "";

    public int Order { get; set; }
    public bool InShop { get; set; }
}
