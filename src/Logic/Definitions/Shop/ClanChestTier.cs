namespace Ostrel.Logic.Definitions.Shop;

/// <summary>The chest for a number of clan victories.</summary>
public sealed class ClanChestTier
{
    public int Victories { get; set; }
    public string ChestId { get; set; } = "";
}
