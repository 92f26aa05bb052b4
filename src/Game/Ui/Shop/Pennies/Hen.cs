using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Game.Ui.Shop.Pennies;

/// <summary>How the player stands with the subscription, who is a hen.</summary>
public sealed class Hen(IUser user, DateTimeOffset now)
{
    public static Hen Now => new(Root.User, Root.Instance.UiManager.Clock.UnixTime);

    /// <summary>What she brings; null where there is none to be had.</summary>
    public StorePackage? Package { get; } = Root.Instance.Experimentation.Passes(Experimentation.VipSubscription)
        ? user.Data.StorePackages.GetValueOrDefault(ShopStock.Platform, []).Find(static package => package.Type == StorePackage.Vip)
        : null;

    /// <summary>When the paid month ends, in Unix milliseconds; 0 without one.</summary>
    public long MonthEnds { get; } = EndOf(user.TimedEffects, StorePackage.Vip, now);

    /// <summary>When she has laid again, in Unix milliseconds; 0: the gems are there.</summary>
    public long LaysAgain { get; } = EndOf(user.TimedLocks, FreeItem.Subscription.Lock, now);

    public bool IsHere => MonthEnds > 0;

    /// <summary>Today's gems can be collected.</summary>
    public bool HasLaid => IsHere && LaysAgain == 0;

    /// <summary>She will be paid again.</summary>
    public bool Stays => IsHere && user.VipAutoRenew;

    private static long EndOf(IEnumerable<ITimedLock> timers, string type, DateTimeOffset now) =>
        timers.Where(timer => timer.EffectType == type && timer.End > now).Select(static timer => timer.End.ToUnixTimeMilliseconds()).DefaultIfEmpty().Max();
}
