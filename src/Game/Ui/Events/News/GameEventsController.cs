using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Events.News;

/// <summary>The news among the player's letters: which there are now, and which of them he has read.</summary>
public sealed class GameEventsController : BehaviourBase
{
    private List<EventMessage> gameEvents = [];
    private int seenMessageId = -1;
    private IUser? user;
    private bool isStarting = true;

    public static GameEventsController Current => Root.Instance.Object.Get<GameEventsController>()!;

    public event Action? OnUpdated;

    public bool IsEventRunning => GetActiveEvents().Count > 0;

    public int NewEventsCount => GetActiveEvents().Count(IsNew);

    /// <summary>Reads the letters anew.</summary>
    public override void Init()
    {
        if (user is null)
        {
            user = Root.User;
            user.Events.OnInboxUpdated += Init;
        }

        seenMessageId = Root.Instance.DataSaver.FindInt(KXUiConfig.DataKey.SeenEventMsg) ?? -1;
        gameEvents = user.AreEventsUnlocked ? [.. user.Inbox.Messages.Values.Reverse().OfType<EventMessage>().OrderByDescending(static message => message.Priority)] : [];
        OnUpdated.Raise();
    }

    /// <summary>The most important first.</summary>
    public List<EventMessage> GetActiveEvents() => gameEvents.FindAll(Runs);

    /// <summary>The latest end of all that run, in Unix milliseconds; -1 when one of them stays.</summary>
    public long GetEventsEndTime()
    {
        var ends = GetActiveEvents().ConvertAll(static message => message.LastsUntil);
        return ends.Contains(BaseInboxMessage.NoEnd) ? BaseInboxMessage.NoEnd : ends.Max();
    }

    /// <summary>On which of them the window opens: the oldest that was not read, at the start else one that always shows; null: none.</summary>
    public int? GetUnseenEventId(bool onAppStart)
    {
        var running = GetActiveEvents();
        return running.Where(IsNew).Min(static message => (int?)message.Id) ?? (onAppStart ? running.Find(AlwaysShows)?.Id : null);
    }

    public bool CheckIsNew(int id) => gameEvents.Exists(message => message.Id == id && IsNew(message));

    /// <summary>The player has read this one; all older ones count as read too.</summary>
    public void SaveSeenMessageId(int id)
    {
        if (id <= seenMessageId) return;
        seenMessageId = id;
        Root.Instance.DataSaver.Save(KXUiConfig.DataKey.SeenEventMsg, id);
        OnUpdated.Raise();
    }

    /// <summary>Whether the news open by themselves once the game has started.</summary>
    public bool ShowEventOnStartup() => Root.Instance.UiManager.Tutorial is not { CanStartPortalTutorial: true } && GetUnseenEventId(onAppStart: true) is not null;

    /// <summary>Called whenever the player comes to the menu; the news open there by themselves once after the start.</summary>
    public void OnMenuEntered()
    {
        Init();
        if (!isStarting) return;
        isStarting = false;
        if (ShowEventOnStartup()) Root.Instance.UiManager.Turns.Ask(Speaker.News, KXUiConfig.Window.EventInfoWindow, static () => EventInfoWindow.Open(true));
    }

    protected override void OnDestroyed()
    {
        if (user is not null) user.Events.OnInboxUpdated -= Init;
    }

    private bool IsNew(EventMessage message) => message.Id > seenMessageId;

    private bool Runs(EventMessage message) => message.LastsUntil == BaseInboxMessage.NoEnd || message.LastsUntil / 1000 > Clock.UnixTime.ToUnixTimeSeconds();

    private static bool AlwaysShows(EventMessage message) => message.ShowPopup == nameof(ShowPopUpTypes.Always);
}
