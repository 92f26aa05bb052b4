using Ostrel.Logic.Definitions.Shop;
using static Ostrel.Logic.Definitions.Campaign.QuestDefinition;

namespace Ostrel.Server.Rules;

/// <summary>Effects and locks that run out, and purchases that grow dearer until they do.</summary>
internal static class Timers
{
    public static void DropExpired(this Visit visit)
    {
        visit.Info.TimedEffects.RemoveAll(effect => effect.LastsUntil <= visit.Time);
        visit.Info.TimedLocks.RemoveAll(timer => timer.LastsUntil <= visit.Time);
        visit.Info.IsVip = visit.Info.TimedEffects.Exists(effect => effect.EffectType == StorePackage.Vip);
        visit.Info.SubsAutorenew &= visit.Info.IsVip;
    }

    /// <summary>Begins a month of the subscription, or goes on with it.</summary>
    public static void Subscribe(this Visit visit, DateTimeOffset until)
    {
        if (until <= visit.Time)
            return;
        visit.Prolong(StorePackage.Vip, until);
        visit.Info.IsVip = visit.Info.SubsAutorenew = true;
    }

    /// <summary>An effect lasts until then, whether it has begun or not.</summary>
    public static void Prolong(this Visit visit, string type, DateTimeOffset until)
    {
        if (visit.Info.TimedEffects.Find(effect => effect.EffectType == type) is { } running)
            running.LastsUntil = until;
        else
            visit.Info.TimedEffects.Add(visit.Start(type, until - visit.Time));
    }

    /// <summary>Null when that effect does not run.</summary>
    public static DateTimeOffset? EndOf(this Visit visit, string type) => visit.Info.TimedEffects.Find(effect => effect.EffectType == type)?.LastsUntil;

    public static void Lock(this Visit visit, string type, TimeSpan duration) =>
        visit.Info.TimedLocks.Add(visit.Start(type, duration));

    /// <summary>Pays the next repetition of a purchase; the price starts anew after a day.</summary>
    public static void PayAgain(this Visit visit, string type)
    {
        var effect = visit.Info.TimedEffects.Find(effect => effect.EffectType == type);
        visit.Pay(visit.Data.Utils.GetDirectCumulativeCost(type, effect?.Counter ?? 0));
        if (effect is null)
            visit.Info.TimedEffects.Add(visit.Start(type, TimeSpan.FromDays(1)));
        else
            effect.Counter++;
    }

    /// <summary>Uses up a watched advertisement.</summary>
    public static void UseAd(this Visit visit)
    {
        if (visit.Property.AdWatchesAvailable <= 0)
            throw new RefusedException("There is no advertisement to watch.", RefusedException.NoTale);
        visit.Property.AdWatchesAvailable--;
        visit.Property.ConsumedAds++;
        visit.Count(TaskType.watchAds);
    }

    private static InfoSection.Timed Start(this Visit visit, string type, TimeSpan duration) =>
        new() { EffectType = type, StartedAt = visit.Time, LastsUntil = visit.Time + duration, Counter = 1 };
}
