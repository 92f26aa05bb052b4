/*
 * Lets code that changes the player tell the code that shows it, without either holding the other.
 * Listeners attach handlers to the events, and whoever made a change calls the matching Fire
 * method, which passes its argument on through Raise. The handler lists are the only state:
 * nothing is queued or stored, so a handler attached after a Fire call does not learn of it.
 * ReleaseAllEvents empties the lists, after which listeners must attach again to hear anything.
 */
namespace Ostrel.Logic.Player;

/// <summary>What changed about the player, for those who show it.</summary>
public interface IUserEvents
{
    /// <summary>Cards that are new or gained copies.</summary>
    event Action<IReadOnlyList<string>>? OnUnitsAdded;

    event Action<string>? OnUnitLeveledUp;

    /// <summary>Once per player level gained, with the new level.</summary>
    event Action<int>? OnLeveledUp;

    event Action<int>? OnXpChanged;
    event Action? OnCurrencyChanged;
    event Action? OnTrophiesChanged;
    event Action? OnInboxUpdated;
    event Action? OnVisualChanged;
    event Action? OnQuestProgressUpdated;
    event Action? OnFreeShopItemClaimed;
    event Action? OnTeamUpdated;
    event Action? OnLiveOpsUpdated;
    event Action? OnVipSubsRefresh;

    void FireUnitsAdded(IReadOnlyList<string> ids);
    void FireUnitUpdated(string id);
    void FireUnitLeveledUp(string id);
    /// <summary>
    /// One call is one notice, so the caller makes a call per level: going from 4 to 6 takes
    /// FireLeveledUp(5), then FireLeveledUp(6).
    /// </summary>
    void FireLeveledUp(int level);
    void FireXpChanged(int xp);
    void FireCurrencyChanged();
    void FireTrophiesChanged();
    void FireInboxUpdated();
    void FireVisualChanged();
    void FireQuestProgressUpdated();
    void FireFreeShopItemClaimed();
    void FireTeamUpdated();
    void FireLiveOpsUpdated();
    void FireVipSubsRefreshed();

    /// <summary>Drops every handler of every event.</summary>
    void ReleaseAllEvents();
}

public sealed class UserEvents : IUserEvents
{
    public event Action<IReadOnlyList<string>>? OnUnitsAdded;
    public event Action<string>? OnUnitUpdated;
    public event Action<string>? OnUnitLeveledUp;
    public event Action? OnInboxUpdated;
    public event Action<int>? OnLeveledUp;
    public event Action? OnCurrencyChanged;
    public event Action<int>? OnXpChanged;
    public event Action? OnTrophiesChanged;
    public event Action? OnVisualChanged;
    public event Action? OnQuestProgressUpdated;
    public event Action? OnFreeShopItemClaimed;
    public event Action? OnTeamUpdated;
    public event Action? OnLiveOpsUpdated;
    public event Action? OnVipSubsRefresh;

    /// <summary>
    /// With no handler attached the event is null, and Raise receives that null. Delegates are
    /// immutable, so attaching or releasing handlers during a raise changes the event but not the
    /// list Raise was given.
    /// </summary>
    public void FireUnitsAdded(IReadOnlyList<string> ids) => OnUnitsAdded.Raise(ids);
    public void FireUnitUpdated(string id) => OnUnitUpdated.Raise(id);
    public void FireUnitLeveledUp(string id) => OnUnitLeveledUp.Raise(id);
    public void FireLeveledUp(int level) => OnLeveledUp.Raise(level);
    public void FireXpChanged(int xp) => OnXpChanged.Raise(xp);
    public void FireCurrencyChanged() => OnCurrencyChanged.Raise();
    public void FireTrophiesChanged() => OnTrophiesChanged.Raise();
    public void FireInboxUpdated() => OnInboxUpdated.Raise();
    public void FireVisualChanged() => OnVisualChanged.Raise();
    public void FireQuestProgressUpdated() => OnQuestProgressUpdated.Raise();
    public void FireFreeShopItemClaimed() => OnFreeShopItemClaimed.Raise();
    public void FireTeamUpdated() => OnTeamUpdated.Raise();
    public void FireLiveOpsUpdated() => OnLiveOpsUpdated.Raise();
    public void FireVipSubsRefreshed() => OnVipSubsRefresh.Raise();

    /// <summary>
    /// Only the declaring class can assign null to an event, so the clearing has to happen here. A
    /// new event must be added below, or its handlers outlive the release and keep their targets
    /// reachable.
    /// </summary>
    public void ReleaseAllEvents()
    {
        OnUnitsAdded = null;
        // Chained assignment needs one delegate type throughout, hence one group for each
        // signature.
        OnUnitUpdated = OnUnitLeveledUp = null;
        OnLeveledUp = OnXpChanged = null;
        OnInboxUpdated = OnCurrencyChanged = OnTrophiesChanged = OnVisualChanged = OnQuestProgressUpdated = null;
        OnFreeShopItemClaimed = OnTeamUpdated = OnLiveOpsUpdated = OnVipSubsRefresh = null;
    }
}
