using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Game.Ui.Shop.Pennies;

/// <summary>How the player stands with the subscription, who is a hen: a very important one, or where nobody knows her as such, one that comes for a month.</summary>
public sealed class Hen
{
    private Hen(IUser user, DateTimeOffset now)
    {
        // Whoever has the important one keeps her, or he could not give notice.
        IsImportant = Root.Instance.Experimentation.Passes(Experimentation.VipSubscription) || EndOf(user.TimedEffects, StorePackage.Vip, now) > 0;
        var type = IsImportant ? StorePackage.Vip : StorePackage.Monthly;
        Package = user.Data.StorePackages.GetValueOrDefault(ShopStock.Platform, []).Find(package => package.Type == type);
        MonthEnds = EndOf(user.TimedEffects, type, now);
        LaysAgain = EndOf(user.TimedLocks, FreeItem.DailyGems(type).Lock, now);
        Stays = IsImportant && IsHere && user.VipAutoRenew;
    }

    public static Hen Now => new(Root.User, Root.Instance.UiManager.Clock.UnixTime);

    public bool IsImportant { get; }

    /// <summary>What she brings; null where there is none to be had.</summary>
    public StorePackage? Package { get; }

    /// <summary>When the paid month ends, in Unix milliseconds; 0 without one.</summary>
    public long MonthEnds { get; }

    /// <summary>When she has laid again, in Unix milliseconds; 0: the gems are there.</summary>
    public long LaysAgain { get; }

    public bool IsHere => MonthEnds > 0;

    /// <summary>Today's gems can be collected.</summary>
    public bool HasLaid => IsHere && LaysAgain == 0;

    /// <summary>She will be paid again.</summary>
    public bool Stays { get; }

    private static long EndOf(IEnumerable<ITimedLock> timers, string type, DateTimeOffset now) =>
        timers.Where(timer => timer.EffectType == type && timer.End > now).Select(static timer => timer.End.ToUnixTimeMilliseconds()).DefaultIfEmpty().Max();
}
