/*
 * Turns the trophies of an arena into a league and pays for progress. FollowTrophies finds the
 * league with LeagueAt, stores it as the current and, if higher, as the highest one, and collects
 * through AddVictoryReward what the newly passed leagues give. It only returns that reward;
 * handing it to the player is left to the caller.
 */
using System.Globalization;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Server.Rules;

internal static class Leagues
{
    /// <summary>The league of an arena that holds so many trophies, 0 for the first.</summary>
    public static int LeagueAt(this Data data, string arena, int trophies) => Math.Max(0, data.Leagues[arena].FindLastIndex(league => league.Start <= trophies));

    /// <summary>Moves the player's league after the trophies. What the leagues passed for the first time give, or null.</summary>
    public static Reward? FollowTrophies(this Visit visit, string arena)
    {
        var index = visit.Data.LeagueAt(arena, visit.Match.Trophies.GetValueOrDefault(arena));
        var highest = visit.Match.HighestLeagueIndexes.GetValueOrDefault(arena);
        // The current league may fall again, the highest may not. So climbing back pays nothing a
        // second time.
        visit.Match.LeagueIndexes[arena] = index;
        visit.Match.HighestLeagueIndexes[arena] = Math.Max(highest, index);
        if (index <= highest)
            return null;

        var reward = new Reward();
        // The end of the range is left out: going from 1 to 3 pays for leagues 1 and 2, and league
        // 3 pays once it is passed itself.
        foreach (var passed in visit.Data.Leagues[arena][highest..index])
            visit.AddVictoryReward(passed, reward);
        return reward;
    }

    private static void AddVictoryReward(this Visit visit, LeagueDefinition league, Reward reward)
    {
        reward.AddCard(league.LeagueVictoryCard, Amount(league.LeagueVictoryCardAmount));
        if (!string.IsNullOrEmpty(league.LeagueVictoryChest))
        {
            for (var i = 0; i < Amount(league.LeagueVictoryChestAmount); i++)
                reward.Add(visit.Roll(visit.ScaledChest(league.LeagueVictoryChest)));
        }
    }

    /// <summary>
    /// Only plain digits count. Missing text, a sign, a space or a number too large for an int
    /// gives 1, while "0" does give 0.
    /// </summary>
    private static int Amount(string? text) => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var amount) ? amount : 1;
}
