namespace Ostrel.Logic.Definitions;

/// <summary>The names of the card rarities, as definitions, tables and pictures use them.</summary>
public static class Rarities
{
    public const string Common = "Common";
    public const string Rare = "Rare";
    public const string Epic = "Epic";
    public const string Legendary = "Legendary";
    public const string Ultimate = "Ultimate";

    /// <summary>All rarities, from the most common to the rarest.</summary>
    public static readonly IReadOnlyList<string> All = [Common, Rare, Epic, Legendary, Ultimate];

    /// <summary>0 for Common to 4 for Ultimate; 0 for anything else.</summary>
    public static int IndexOf(string? rarity) => rarity switch
    {
        Rare => 1,
        Epic => 2,
        Legendary => 3,
        Ultimate => 4,
        _ => 0,
    };

    /// <summary>1 for Common to 5 for Ultimate; 0 for anything else.</summary>
    public static int NumberOf(string rarity) => All.Contains(rarity) ? IndexOf(rarity) + 1 : 0;
}
