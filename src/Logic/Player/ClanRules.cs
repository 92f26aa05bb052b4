using System.Text.RegularExpressions;
using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Logic.Player;

/// <summary>What clans allow. The screens keep to it, and the server checks it.</summary>
public static partial class ClanRules
{
    public const int LongestName = 30;
    public const int LongestPassword = 30;
    public const int LongestText = 300;

    /// <summary>Starts with a letter; letters, digits, spaces and underscores follow.</summary>
    public static bool IsName(string name) => name.Length <= LongestName && NameRule().IsMatch(name);

    /// <summary>Epic cards can be asked for only shortly before the clan's chest closes.</summary>
    /// <param name="chestEnd">In Unix milliseconds, as <paramref name="now"/>.</param>
    /// <param name="now">The time.</param>
    /// <param name="globals">The settings.</param>
    public static bool CanRequestEpicCards(long chestEnd, long now, Globals globals) => now < chestEnd && now > EpicTime(chestEnd, globals);

    /// <summary>From then on epic cards can be asked for.</summary>
    public static long EpicTime(long chestEnd, Globals globals) => chestEnd - globals.ClanEpicCardRequestDuration * 1000L;

    /// <param name="rarity">That of the card.</param>
    /// <param name="isMaxed">It has its highest level.</param>
    /// <param name="epicToo">It is the time for epic cards.</param>
    public static bool CanBeRequested(string rarity, bool isMaxed, bool epicToo) =>
        !isMaxed && (rarity is Rarities.Common or Rarities.Rare || epicToo && rarity == Rarities.Epic);

    /// <summary>Why a player cannot give one more copy to a request; null when he can.</summary>
    /// <param name="copies">So many has he.</param>
    /// <param name="isMaxed">His own card has its highest level.</param>
    /// <param name="rules">Those of its rarity; none: it is never given.</param>
    /// <param name="given">So many has he given to this request.</param>
    /// <param name="givenToday">So many of this rarity, to anybody, in the day that runs.</param>
    public static DonationLimit? FindLimit(int copies, bool isMaxed, ClanDonationDefinition? rules, int given, int givenToday) =>
        isMaxed ? DonationLimit.Maxed
        : copies < 1 ? DonationLimit.NoCopies
        : given >= (rules?.DonationAmount ?? 0) ? DonationLimit.Given
        : givenToday >= rules!.DailyLimit ? DonationLimit.Day
        : null;

    /// <summary>When the day ends in which donations are counted, in Unix milliseconds; it begins with a donation.</summary>
    public static long DayEnd(long dayStart, Globals globals) => dayStart + globals.DailyDonationResetTimer * 1000L;

    /// <summary>The tier that the clan works towards; the last one stays when all are reached.</summary>
    public static int ChestLevel(int victories, IReadOnlyList<ClanChestTier> tiers)
    {
        var level = 0;
        while (level < tiers.Count - 1 && tiers[level].Victories <= victories) level++;
        return level;
    }

    [GeneratedRegex(@"^[A-Za-z][A-Za-z0-9_ ]+\z")]
    private static partial Regex NameRule();
}

/// <summary>What keeps a player from giving a card.</summary>
public enum DonationLimit
{
    /// <summary>His own is as good as it gets.</summary>
    Maxed,

    NoCopies,

    /// <summary>This request has had from him what it may.</summary>
    Given,

    /// <summary>He has given enough today.</summary>
    Day,
}
