namespace Ostrel.Logic.Definitions.Shop;

/// <summary>A pack of gems of a platform's store.</summary>
public sealed class StorePackage
{
    /// <summary>The type of the gems that everybody gets.</summary>
    public const string Free = "free";

    /// <summary>The type of the subscription, and the effect that runs with it. It brings its bonus at once and its amount daily.</summary>
    public const string Vip = "vip";

    /// <summary>The type of the older subscription, and the effect that runs with it: a month that is paid once, with its amount at once and daily.</summary>
    public const string Monthly = "monthly";

    public int GemAmount { get; set; }
    public int BonusGems { get; set; }
    public string ID { get; set; } = "";
    public string Type { get; set; } = "";
    public string IconName { get; set; } = "";
    public string Name { get; set; } = "";
    public bool DisplayedInShop { get; set; }
}
