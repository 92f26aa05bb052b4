using Ostrel.Logic.Player;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Rules;

/// <summary>Events and boosters come and go by the calendar.</summary>
internal static class LiveOps
{
    public static void FollowCalendar(this Visit visit)
    {
        visit.LiveOps.AssignedBoosters =
        [
            .. from entry in visit.Content.Calendar.Boosters
               let start = LatestStart(visit.Time, entry.First, entry.EveryHours)
               where start <= visit.Time && visit.Time < start.AddHours(entry.RunHours)
               group new LiveOpsEventsSection.Booster
               {
                   BoosterType = Enum.Parse<LiveOpsBooster.BoosterTypes>(entry.Type),
                   BoosterCoef = entry.Coef,
                   StartTime = start.ToUnixTimeMilliseconds(),
                   EndTime = start.AddHours(entry.RunHours).ToUnixTimeMilliseconds(),
               }
               by entry.Type into sameType
               select sameType.First(),
        ];
    }

    /// <summary>What the booster multiplies by, 1 while there is none.</summary>
    public static float Boost(this Visit visit, LiveOpsBooster.BoosterTypes type) =>
        visit.LiveOps.AssignedBoosters.Find(booster => booster.BoosterType == type)?.BoosterCoef ?? 1;

    /// <summary>The beginning of the round that runs at the time, or of the first one when there was none yet.</summary>
    public static DateTimeOffset LatestStart(DateTimeOffset time, DateTimeOffset first, int everyHours) =>
        time <= first ? first : first.AddHours(Math.Floor((time - first).TotalHours / everyHours) * everyHours);
}
