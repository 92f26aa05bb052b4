/*
 * Four enumerations, each with a method that returns its names as text, ordered by their numbers.
 */
namespace Ostrel.Game.Battle.Figures.Prototypes;

/// <summary>The kinds by which cards are drawn, heard and sorted. Their order is the order in which cards are listed.</summary>
public static class PrototypeDefs
{
    public enum Faction
    {
        Villagers = 0,
        Horde = 1,
        Dwarves = 2,
        Elves = 3,
        Robots = 4,
        Pirates = 5,
        Misc = 6,
        Dragons = 7,
    }

    public enum Classes
    {
        Tank = 0,
        Fighter = 1,
        Ranger = 2,
        Wildcard = 3,
        Spell = 4,
    }

    public enum WeaponType
    {
        /// <summary>
        /// Being 0, this is what an unset WeaponType holds; an unset Faction is Villagers, since
        /// Misc is 6 there.
        /// </summary>
        Misc = 0,
        Cutting = 1,
        Blunt = 2,
        Explosion = 3,
        Small = 4,
        Smack = 5,
    }

    public enum Rarities
    {
        Common = 0,
        Rare = 1,
        Epic = 2,
        Legendary = 3,
        Ultimate = 4,
    }

    /// <summary>
    /// Enum.GetNames sorts by value, so a name's index equals its number while the values run from
    /// 0 without gaps: "Elves" stands at 3.
    /// </summary>
    public static string[] FactionList() => Enum.GetNames<Faction>();

    public static string[] ClassesList() => Enum.GetNames<Classes>();

    public static string[] WeaponTypeList() => Enum.GetNames<WeaponType>();

    public static string[] RarityList() => Enum.GetNames<Rarities>();
}
