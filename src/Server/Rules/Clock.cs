namespace Ostrel.Server.Rules;

/// <summary>Everything that moves by itself is brought up to now before a batch runs.</summary>
internal static class Clock
{
    private static readonly long Minute = (long)TimeSpan.FromMinutes(1).TotalMilliseconds;

    public static void BringUpToNow(this Visit visit)
    {
        visit.Reason = "time";
        visit.DropExpired();
        visit.FinishUnlocking();
        visit.FollowCalendar();
        visit.RenewQuests();
        if (visit.Now - visit.Memory.LastSeen >= Minute)
            visit.Memory.LastSeen = visit.Now;
    }
}
