using Ostrel.Game.Core;
using Ostrel.Game.Ui.Arena;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Ui.Home.Hud;

/// <summary>
/// Decides what the player's values read: those of the player, or, while a reward flies in, what has arrived of it.
/// </summary>
public sealed class HudDataLoader(IUser user, IHudView view)
{
    /// <summary>Seconds without an arrival after which nothing more is expected.</summary>
    private const float Patience = 10;

    private float waiting;

    public RisingAmount Coins { get; } = new(() => user.SoftCurrency, view.SetSoftValue, 7);

    public RisingAmount Gems { get; } = new(() => user.HardCurrency, view.SetHardValue, 5);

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

    public void CoinsPanelBump() => Arrived(MainHudView.Panels.HudCoinsPanel, Coins.Arrive);

    public void GemsPanelBump() => Arrived(MainHudView.Panels.HudGemsPanel, Gems.Arrive);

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

/// <summary>Coins or gems: rises by a step with each that arrives, and ends on the exact amount.</summary>
/// <param name="read">The player's own amount.</param>
/// <param name="show">Writes it.</param>
/// <param name="morePerBatch">How many more fly for each step in size of the reward.</param>
public sealed class RisingAmount(Func<int> read, Action<int> show, int morePerBatch)
{
    private const int Fewest = 5;

    private int step;
    private int expected;
    private int arrived;
    private int target;
    private int balance;
    private int current;

    /// <summary>It does not follow the player.</summary>
    public bool Manual { get; set; }

    public bool IsExpecting => expected > 0;

    /// <summary>Rewards begun before the last one has arrived are counted together.</summary>
    /// <param name="amount">The reward.</param>
    /// <param name="batchIndex">Its size.</param>
    /// <param name="cost">What of it the player has already.</param>
    /// <param name="start">Where to begin; -1: where it is.</param>
    public void Enable(int amount, int batchIndex, int cost, int start)
    {
        var steps = morePerBatch * batchIndex + Fewest;
        (Manual, expected, step) = (true, expected + steps, amount / steps);
        balance = read();
        target = amount - cost + balance;
        if (start != -1) show(current = start);
    }

    public void Arrive()
    {
        current = Math.Min(target, current + step);
        if (++arrived == expected) Land();
        show(current);
    }

    public void Refresh()
    {
        if (!Manual) current = read();
        show(current);
    }

    public void Settle()
    {
        (Manual, expected, arrived) = (false, 0, 0);
        Refresh();
    }

    private void Land()
    {
        (Manual, expected, arrived) = (false, 0, 0);
        current = read() == balance ? target : read();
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
        (xp, level) = (user.CurrentXp, user.Level);
    }

    public void Arrive()
    {
        xp += step;
        Climb();
        if (level == finalLevel) xp = Math.Min(xp, finalXp);
        view.SetXP(xp, Needed, level);
        if (++arrived == expected) Settle();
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
