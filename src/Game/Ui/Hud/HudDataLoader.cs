namespace Ostrel.Game.Ui.Hud;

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

    public void OnTrophiesChanged() => view.SetTrophies(user.GetTrophies(user.MainArena));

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
