namespace Ostrel.Logic.Definitions.Shop;

/// <summary>A pack of gems of a platform's store.</summary>
public sealed class StorePackage
{
    /// <summary>The type of the gems that everybody gets.</summary>
    public const string Free = "free";

    /// <summary>The type of the subscription, and the effect that runs with it. It brings its bonus at once and its amount daily.</summary>
    public const string Vip = "vip";

    public int GemAmount { get; set; }
    public int BonusGems { get; set; }
    public string ID { get; set; } = "";
    public string Type { get; set; } = "";
    public string IconName { get; set; } = "";
    public string Name { get; set; } = "";
    public bool DisplayedInShop { get; set; }
}
