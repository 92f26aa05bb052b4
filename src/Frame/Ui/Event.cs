namespace Ostrel.Frame.Ui;

/// <summary>What can happen in the user interface, and what the event's text says. The numbers are fixed.</summary>
public enum Types
{
    /// <summary>The action's name.</summary>
    ActionFinished = 0,

    /// <summary>The clicked object's name.</summary>
    Click = 1,

    /// <summary>The name of the object on which something was dropped.</summary>
    UiDrop = 2,

    /// <summary>The window's name, as for the three that follow.</summary>
    WindowOpen = 3,
    WindowOpenFinished = 4,
    WindowClose = 5,
    WindowCloseFinisihed = 6,

    AllWindowsClosed = 7,

    /// <summary>The scene's name, as for the next one.</summary>
    SceneLoaded = 8,
    UiSceneLoaded = 9,

    /// <summary>The mission's id.</summary>
    BattleLoaded = 10,

    /// <summary>"Won", "Lost" or "Draw".</summary>
    BattleFinished = 11,
    MissionWon = 12,

    /// <summary>The button's name; the second text is "True" or "False", as for the next one.</summary>
    ChangeEnabled = 13,
    ChangeInteractable = 14,

    PlayerEnergyFull = 15,

    /// <summary>The name of the unit's object.</summary>
    BecameVisible = 16,

    /// <summary>"min" or "max".</summary>
    ZoomLimit = 17,

    /// <summary>The card's id.</summary>
    UnitLeveledUp = 18,
    Back = 19,
    EffectStarted = 20,
    FreeChestBought = 21,

    /// <summary>The new name.</summary>
    PlayerNameChanged = 22,
    BossIntroFinished = 23,

    /// <summary>The section's name, as for the next one.</summary>
    MainFrameSectionLoaded = 24,
    MainFrameSectionClosed = 25,

    MissionUnlockFinished = 26,

    /// <summary>The language.</summary>
    LanguageChanged = 27,

    /// <summary>The number of the league; the second text is that of the region, as for the next one.</summary>
    MapRegionReady = 28,
    MapPortalUnlocked = 29,

    ArenaLeaderboardsLoaded = 30,
    BattleIntroFinished = 31,
    BattleQuit = 32,
    BattleLoadStarted = 33,
    ArenaChestOpened = 34,
    GameRestart = 35,
    VersusWindowRefresh = 36,
    ArenaChestDetailOpened = 37,

    /// <summary>The name of the card's picture.</summary>
    SpellCasted = 38,
}

/// <summary>A notice that any part of the user interface can send and any other hear.</summary>
public sealed record Event(Types Type, string? Param = null, string? Param2 = null)
{
    /// <summary>Every handler has run when this returns. Without a user interface nobody hears it.</summary>
    public void Send()
    {
        if (!Root.IsQuitting) Root.Instance.UiManager.EventDispatcher.Dispatch(this);
    }

    public static void Send(Types type, string? param = null, string? param2 = null) => new Event(type, param, param2).Send();

    /// <summary>Hears every event from now on; whoever goes away takes its handler back with <see cref="Unregister"/>.</summary>
    public static void Register(Action<Event> handler) => Root.Instance.UiManager.EventDispatcher.Register(handler);

    public static void Unregister(Action<Event> handler)
    {
        if (!Root.IsQuitting) Root.Instance.UiManager.EventDispatcher.Unregister(handler);
    }
}
