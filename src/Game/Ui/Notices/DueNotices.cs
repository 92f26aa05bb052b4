namespace Ostrel.Game.Ui.Notices;

/// <summary>What only the clock decides, the game knows by itself: each thing is told when its time comes, once.</summary>
public sealed class DueNotices
{
    private static readonly long Day = (long)TimeSpan.FromDays(1).TotalMilliseconds;

    /// <summary>There is still time for a battle or two.</summary>
    private static readonly TimeSpan LastCall = TimeSpan.FromHours(1);

    private long? last;

    /// <param name="now">In Unix milliseconds.</param>
    /// <returns>What has come due since the last time. What happened before the first time is no news.</returns>
    public List<Notice> Take(IUser user, long now)
    {
        var since = last ?? now;
        last = now;
        return now <= since ? [] : [.. Due(user).Where(due => due.Time > since && due.Time <= now).Select(static due => due.Notice)];
    }

    private static IEnumerable<(long Time, Notice Notice)> Due(IUser user)
    {
        foreach (var slot in user.ChestSlots.Where(static slot => slot.ChestStatus != ChestSlot.Status.Locked)) yield return (slot.AvailableFrom, new(Notice.Chest, []));
        foreach (var running in user.GetEvents(ActiveLiveOpsEvent.Statuses.ONGOING).Where(running => user.AreEventsUnlocked && running.Progress > 0))
        {
            var values = new Dictionary<string, string> { ["key"] = running.Id, ["event"] = user.Data.LiveOpsEvents[running.Id].Name, ["time"] = TimeUtils.FormatRoughly(LastCall) };
            yield return (running.EndTime - (long)LastCall.TotalMilliseconds, new(Notice.Event, values));
        }

        if (user.QuestProgress is { DailyRegenerationTimestamp: > 0 and var renewed }) yield return (renewed + Day, new(Notice.Quests, []));
    }
}
