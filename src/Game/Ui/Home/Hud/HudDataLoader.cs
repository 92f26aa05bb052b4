using Ostrel.Game.Ui.Arena;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Ui.Home.Hud;

/// <summary>
/// Decides what the player's values read: those of the player, less what he has not yet seen arrive.
/// </summary>
public sealed class HudDataLoader(IUser user, IHudView view)
{
    /// <summary>Seconds without an arrival after which nothing more is expected.</summary>
    private const float Patience = 10;

    private float waiting;

    public PurseCounter Coins { get; } = new(() => user.SoftCurrency, view.SetSoftValue);

    public PurseCounter Gems { get; } = new(() => user.HardCurrency, view.SetHardValue);

    public RisingXp Xp { get; } = new(user, view);

    /// <summary>Everything as it is for the player.</summary>
    public void Load()
    {
        Coins.Settle();
        Gems.Settle();
        Xp.Settle();
        OnTrophiesChanged();
    }

    public void RefreshHUD()
    {
        Coins.Refresh();
        Gems.Refresh();
        OnTrophiesChanged();
    }

    public void OnTrophiesChanged() => view.SetTrophies(ArenaUtils.GetTrophies(user.MainArena));

    /// <summary>One of the pieces in which a reward flies in is there.</summary>
    public void CoinArrived(PurseCounter.Delivery delivery) => Arrived(MainHudView.Panels.HudCoinsPanel, delivery.Arrive);

    public void GemArrived(PurseCounter.Delivery delivery) => Arrived(MainHudView.Panels.HudGemsPanel, delivery.Arrive);

    public void XpPanelBump() => Arrived(MainHudView.Panels.XPPanel, Xp.Arrive);

    /// <summary>A reward that got lost on its way must not keep the counters from the truth.</summary>
    public void Wait(float seconds)
    {
        waiting = Coins.IsExpecting || Gems.IsExpecting || Xp.IsExpecting ? waiting + seconds : 0;
        if (waiting > Patience) Load();
    }

    private void Arrived(MainHudView.Panels panel, Action count)
    {
        waiting = 0;
        view.Bump(panel);
        count();
    }
}

/// <summary>What the loader writes on.</summary>
public interface IHudView
{
    void SetSoftValue(int amount);

    void SetHardValue(int amount);

    void SetTrophies(int amount);

    void SetXP(int xp, int needed, int level);

    void Bump(MainHudView.Panels panel);
}

/// <summary>
/// Coins or gems: always what the player has, less what is still on its way to the counter. So it ends on the exact amount,
/// whatever comes, goes or gets lost meanwhile.
/// </summary>
/// <param name="read">The player's own amount.</param>
/// <param name="show">Writes it.</param>
public sealed class PurseCounter(Func<int> read, Action<int> show)
{
    private readonly List<Delivery> underway = [];

    /// <summary>Something flies towards it.</summary>
    public bool IsExpecting => underway.Exists(static delivery => delivery.IsThrown);

    /// <summary>Leaves out an amount that the player has just received, until he sees it arrive.</summary>
    public Delivery Expect(int amount)
    {
        var delivery = new Delivery(this, amount);
        underway.Add(delivery);
        Refresh();
        return delivery;
    }

    public void Refresh() => show(Math.Max(0, read() - underway.Sum(static delivery => delivery.Missing)));

    /// <summary>Nothing is awaited any more, except what still lies in a chest.</summary>
    public void Settle()
    {
        underway.RemoveAll(static delivery => delivery.IsThrown);
        Refresh();
    }

    /// <summary>One reward on its way.</summary>
    public sealed class Delivery
    {
        private readonly PurseCounter counter;
        private int pieces;

        internal Delivery(PurseCounter counter, int amount) => (this.counter, Missing) = (counter, amount);

        internal int Missing { get; private set; }

        internal bool IsThrown { get; private set; }

        /// <summary>It flies in so many pieces; without any it is there at once.</summary>
        public void Throw(int count)
        {
            (IsThrown, pieces) = (true, count);
            if (count == 0) End();
        }

        public void Arrive()
        {
            if (pieces == 0) return;
            Missing -= Missing / pieces;
            if (--pieces == 0) End();
            else counter.Refresh();
        }

        private void End()
        {
            counter.underway.Remove(this);
            counter.Refresh();
        }
    }
}

/// <summary>The player's experience: fills level after level with each star that arrives.</summary>
public sealed class RisingXp(IUser user, IHudView view)
{
    private int step;
    private int expected;
    private int arrived;
    private int xp;
    private int level;
    private int finalXp;
    private int finalLevel;

    /// <summary>What the player had when the stars were thrown.</summary>
    private (int Xp, int Level) before;

    public bool IsExpecting => expected > 0;

    private int Needed => user.Data.UserLevels[level - 1].XPNeeded;

    private bool IsHighest => level >= Math.Min(user.Data.Globals.MaxOstrelLevel, user.Data.UserLevels.Count);

    /// <param name="amount">The reward, which the player does not have yet.</param>
    /// <param name="stepCount">How many stars fly.</param>
    public void Enable(int amount, int stepCount)
    {
        (expected, arrived, step) = (stepCount, 0, (amount + stepCount - 1) / stepCount);
        (xp, level) = (user.CurrentXp + amount, user.Level);
        Climb();
        (finalXp, finalLevel) = (xp, level);
        (xp, level) = before = (user.CurrentXp, user.Level);
    }

    public void Arrive()
    {
        xp += step;
        Climb();
        if (level == finalLevel) xp = Math.Min(xp, finalXp);
        view.SetXP(xp, Needed, level);
        if (++arrived < expected) return;

        // The server may not have answered yet: the bar must not fall back until it does.
        (expected, arrived) = (0, 0);
        if ((user.CurrentXp, user.Level) != before) Refresh();
    }

    public void Refresh()
    {
        if (!IsExpecting) view.SetXP(user.CurrentXp, user.XpToNextLevel, user.Level);
    }

    public void Settle()
    {
        (expected, arrived) = (0, 0);
        Refresh();
    }

    /// <summary>To reach exactly what is needed is not yet the next level. Beyond the highest there is none.</summary>
    private void Climb()
    {
        while (!IsHighest && xp > Needed)
        {
            xp -= Needed;
            level++;
        }
    }
}
