using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Rules;

/// <summary>Everything that moves by itself is brought up to now before a batch runs.</summary>
internal static class Clock
{
    private static readonly long Minute = (long)TimeSpan.FromMinutes(1).TotalMilliseconds;

    /// <param name="rank">The player's place in an event's leaderboard.</param>
    public static void BringUpToNow(this Visit visit, Func<LiveOpsEventsSection.Event, int> rank)
    {
        visit.Reason = "time";
        visit.DropExpired();
        visit.FinishUnlocking();
        visit.FollowCalendar(rank);
        visit.RenewCardOffers();
        visit.RenewQuests();
        visit.DeliverLetters();
        if (visit.Now - visit.Memory.LastSeen >= Minute)
            visit.Memory.LastSeen = visit.Now;
    }
}
