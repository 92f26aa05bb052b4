using Ostrel.Logic.Player.Inbox;
using Ostrel.Server.Content;

namespace Ostrel.Server.Rules;

/// <summary>The arena has seasons. When one has ended, everybody with trophies gets a prize for his place in his league.</summary>
internal static class Seasons
{
    /// <param name="place">The player's place in his league; asked for only when a season has ended.</param>
    public static void EndSeason(this Visit visit, Func<int> place)
    {
        var season = visit.Content.Calendar.Season;
        var start = LiveOps.LatestStart(visit.Time, season.First, season.EveryHours).ToUnixTimeMilliseconds();
        var last = visit.Memory.Season;
        if (start <= last || start > visit.Now)
            return;
        visit.Memory.Season = start;
        if (last == 0 || visit.Trophies == 0)
            return;

        // Whoever had left the rankings meanwhile has no place in them.
        if (place() is > 0 and var position)
            visit.SendPrize(season, position, visit.CurrentLeague + 1);
        visit.ClearShelf(season);
    }

    private static void SendPrize(this Visit visit, Season season, int position, int league)
    {
        var prize = season.Prizes.Find(prize => position <= prize.Top) ?? season.Prizes[^1];
        visit.Send(new LocalizedMessage
        {
            Text = "STR_SEASON_RESULT",
            Params = ["param1", $"{position}", "param2", $"{league}"],
            Reward = new Reward { Soft = prize.SC * league, Hard = prize.HC },
        });
    }

    /// <summary>Nobody runs away from the others for good: what he has won beyond the shelf becomes gems.</summary>
    private static void ClearShelf(this Visit visit, Season season)
    {
        var gems = (visit.Trophies - season.Shelf) / season.TrophiesPerGem;
        if (gems <= 0)
            return;
        var spare = gems * season.TrophiesPerGem;
        visit.AddTrophies(visit.MainArena, -spare);
        visit.Send(new TrophyExchangeMessage { Trophies = spare, Reward = new Reward { Hard = gems } });
    }
}
