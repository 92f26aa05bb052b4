namespace Ostrel.Server.Rules;

/// <summary>The cards that a player gives his clan, so many in a day that begins with the first.</summary>
internal static class Donations
{
    /// <summary>Why the player cannot give a copy now; null when he can.</summary>
    /// <param name="visit">The player.</param>
    /// <param name="cardId">What he would give.</param>
    /// <param name="given">So many has he given to the same request.</param>
    public static DonationLimit? FindDonationLimit(this Visit visit, string cardId, int given = 0)
    {
        var rarity = visit.Data.Units[cardId].Rarity;
        var today = IsNewDay(visit) ? 0 : visit.Match.DonatesDone.GetValueOrDefault(rarity);
        return visit.FindCard(cardId) is not { } card
            ? DonationLimit.NoCopies
            : ClanRules.FindLimit(card.Count, card.Level >= visit.Data.Globals.GetMaxUnitLevel(rarity), visit.Data.ClanDonations.GetValueOrDefault(rarity), given, today);
    }

    public static void CountDonation(this Visit visit, string rarity)
    {
        if (IsNewDay(visit))
            (visit.Match.DailyDonateTimestamp, visit.Match.DonatesDone) = (visit.Now, []);
        visit.Match.DonatesDone[rarity] = visit.Match.DonatesDone.GetValueOrDefault(rarity) + 1;
    }

    private static bool IsNewDay(Visit visit) => ClanRules.DayEnd(visit.Match.DailyDonateTimestamp, visit.Data.Globals) <= visit.Now;
}
