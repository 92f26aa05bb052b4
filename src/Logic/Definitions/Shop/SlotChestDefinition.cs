namespace Ostrel.Logic.Definitions.Shop;

/// <summary>A chest: what it holds at least and at most, what it costs and how long it takes to open.</summary>
public sealed class SlotChestDefinition
{
    public string ChestId { get; set; } = "";
    public string ChestType { get; set; } = "";
    public string Name { get; set; } = "";
    public string Description { get; set; } = "";
    public int MinSC { get; set; }
    public int MaxSC { get; set; }
    public int MinHC { get; set; }
    public int MaxHC { get; set; }
    public int PriceSC { get; set; }
    public int PriceHC { get; set; }
    public int SpeedUpCostHC { get; set; }
    public int DiscountHC { get; set; }
    public int DiscountSC { get; set; }

    /// <summary>Time to unlock.</summary>
    public int Hours { get; set; }

    /// <summary>Minutes that one advertisement saves.</summary>
    public int AdSpeedupTimeM { get; set; }

    public int AdWatchesAvailable { get; set; }
    public int Stars { get; set; }

    /// <summary>Gems to open a chest that is being unlocked now: the share of the full price that is left of its time, never nothing.</summary>
    public int GetOpenPrice(long unlockingFrom, long availableFrom, long now)
    {
        var left = availableFrom <= unlockingFrom ? 0 : 1 - (float)(now - unlockingFrom) / (availableFrom - unlockingFrom);
        return Math.Max(1, (int)MathF.Ceiling(Math.Clamp(left, 0, 1) * SpeedUpCostHC));
    }
}

/// <summary>One draw of a chest: how many cards of which list, and how likely.</summary>
public sealed class ChestItemList
{
    public int MinAmount { get; set; }
    public int MaxAmount { get; set; }

    /// <summary>Id in <see cref="Data.ItemListDefs"/>.</summary>
    public string ItemList { get; set; } = "";

    public float IncludeChance { get; set; }

    public bool IsCertain => IncludeChance >= 0.999f;
}

public sealed class ItemListInfo
{
    /// <summary>The rarity of the list's cards.</summary>
    public string RarityHint { get; set; } = "";
}

/// <summary>What a chest promises of one rarity.</summary>
public sealed class ChestHint
{
    public int Guaranteed { get; set; }
    public bool Chance { get; set; }
}
