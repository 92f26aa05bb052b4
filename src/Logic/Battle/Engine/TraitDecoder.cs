/*
 * Packs a card's size, rarity and faction into one integer, each group of names owning its own run
 * of bits. A name's place in its array picks the bit, so reordering an array changes the mask, and
 * an unknown name throws.
 */
using System.Numerics;

namespace Ostrel.Logic.Battle.Engine;

/// <summary>Turns the traits of a card into the bits of <see cref="Components.UnitStats.TraitMask"/>.</summary>
public static class TraitDecoder
{
    private const int SizeBit = 1;
    /// <summary>
    /// Sizes fill bits 1 to 8, so rarities start at 16; the five ranks end at 256, just below the
    /// first faction bit.
    /// </summary>
    private const int RarityBit = 16;
    private const int FactionBit = 512;

    private static readonly string[] RarityNames = [.. Rarities.All];
    private static readonly string[] Sizes = ["small", "normal", "large", "giant"];
    private static readonly string[] Factions =
        ["villagers", "horde", "dwarves", "elves", "robots", "pirates", "misc", "dragons", "yokai"];

    public static int GetTraitForSize(string name) => GetTrait(Sizes, SizeBit, name, "Unknown size trait: ");

    public static int GetTraitForRarity(string name) => GetTrait(RarityNames, RarityBit, name, "Unrecognized rarity trait: ");

    public static int GetTraitForFaction(string name) => GetTrait(Factions, FactionBit, name, "Unrecognized faction trait: ");

    /// <summary>0 for common to 4 for ultimate.</summary>
    public static int GetRarityRank(int traitMask)
    {
        // The subtraction gives 496, the five rarity bits. A mask holding 64 leaves 64 / 16 = 4,
        // whose two trailing zeros are rank 2.
        var rarities = traitMask & (FactionBit - RarityBit);
        return rarities != 0
            ? BitOperations.TrailingZeroCount(rarities / RarityBit)
            : throw new NotSupportedException("Unrecognized rarity");
    }

    private static int GetTrait(string[] names, int firstBit, string name, string error)
    {
        var index = Array.FindIndex(names, known => known.Equals(name, StringComparison.OrdinalIgnoreCase));
        return index >= 0 ? firstBit << index : throw new NotSupportedException(error + name);
    }
}
