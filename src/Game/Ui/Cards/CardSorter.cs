/*
 * Sorts unit definitions or owned cards in place, with comparers nested from the first key to the
 * last. NameComparer has no second key and so ends a chain, and RarityComparer2 leads from owned
 * cards to their definitions: level, rarity, name is LevelComparer around RarityComparer2 around
 * NameComparer. List.Sort is not stable, so entries equal in all keys come out in no fixed order.
 */
using System.Globalization;
using Ostrel.Game.Battle.Figures.Prototypes;

namespace Ostrel.Game.Ui.Cards;

/// <summary>Orders cards by several keys: each comparer asks the next one when its own key is equal.</summary>
public static class CardSorter
{
    public static void Sort(List<UnitDefinition> units, IComparer<UnitDefinition> comparer) => units.Sort(comparer);

    public static void Sort(List<CardInfo> cards, IComparer<CardInfo> comparer) => cards.Sort(comparer);

    public sealed class NameComparer : IComparer<UnitDefinition>
    {
        /// <summary>
        /// The invariant culture keeps the order the same whatever the system's language.
        /// </summary>
        public int Compare(UnitDefinition? x, UnitDefinition? y) =>
            CultureInfo.InvariantCulture.CompareInfo.Compare(x!.Name, y!.Name);
    }

    /// <summary>The most common first; unknown rarities before all.</summary>
    public sealed class RarityComparer(IComparer<UnitDefinition> secondaryComparer) : IComparer<UnitDefinition>
    {
        private readonly string[] rarities = PrototypeDefs.RarityList();

        public int Compare(UnitDefinition? x, UnitDefinition? y) =>
            Array.IndexOf(rarities, x!.Rarity).CompareTo(Array.IndexOf(rarities, y!.Rarity)) is not 0 and var order ? order : secondaryComparer.Compare(x, y);
    }

    public sealed class FractionComparer(IComparer<UnitDefinition> secondaryComparer) : IComparer<UnitDefinition>
    {
        private readonly string[] factionList = PrototypeDefs.FactionList();

        /// <summary>
        /// The position in FactionList decides, not the alphabet; a faction missing there has index
        /// -1 and comes first.
        /// </summary>
        public int Compare(UnitDefinition? x, UnitDefinition? y) =>
            Array.IndexOf(factionList, x!.Faction).CompareTo(Array.IndexOf(factionList, y!.Faction)) is not 0 and var order ? order : secondaryComparer.Compare(x, y);
    }

    /// <summary>Owned cards, the rarest first when <paramref name="opposite"/>; that does not turn the second key round.</summary>
    public sealed class RarityComparer2(IComparer<UnitDefinition> secondaryComparer, bool opposite) : IComparer<CardInfo>
    {
        private readonly string[] rarities = PrototypeDefs.RarityList();

        public int Compare(CardInfo? x, CardInfo? y)
        {
            var order = Array.IndexOf(rarities, x!.Definition.Rarity).CompareTo(Array.IndexOf(rarities, y!.Definition.Rarity));
            // Indexes 0 and 2 compare as -1, which opposite turns into 1; an unknown rarity, at
            // -1, then comes last.
            return order == 0 ? secondaryComparer.Compare(x.Definition, y.Definition) : opposite ? -order : order;
        }
    }

    /// <summary>Owned cards, the highest level first.</summary>
    public sealed class LevelComparer(IComparer<CardInfo> secondaryComparer) : IComparer<CardInfo>
    {
        /// <summary>
        /// Comparing y with x makes it descending: for levels 7 and 3, 3 against 7 gives -1, so 7
        /// stays ahead.
        /// </summary>
        public int Compare(CardInfo? x, CardInfo? y) => y!.Level.CompareTo(x!.Level) is not 0 and var order ? order : secondaryComparer.Compare(x, y);
    }
}
