namespace Ostrel.Logic.Definitions.Shop;

/// <summary>The price of one repetition of a purchase that grows dearer.</summary>
public sealed class CumulativeCost
{
    public string Type { get; set; } = "";
    public float Coef { get; set; }
    public int DirectHC { get; set; }
    public int DirectSC { get; set; }
}
