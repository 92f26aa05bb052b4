namespace Ostrel.Game.Ui.Hud;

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
