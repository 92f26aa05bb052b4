using Ostrel.Game.Map;
using Ostrel.Game.Ui.Hud;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Events.Inbox;

/// <summary>
/// Opens the player's letters one after the other, the most important first, when nothing else wants his attention. A letter
/// is gone once he has read it, and only with that does he receive what lies in it.
/// </summary>
public sealed class InboxController : BehaviourBase
{
    private readonly HashSet<int> asked = [];

    /// <summary>Read, but the server may not know it yet.</summary>
    private readonly HashSet<int> read = [];

    /// <summary>Deals that have opened by themselves since the player has come, or come back.</summary>
    private readonly HashSet<int> opened = [];

    private int seenMessageId = -1;
    private IUser? user;

    public static InboxController Current => Root.Instance.Object.Get<InboxController>()!;

    private static UiManager Ui => Root.Instance.UiManager;

    /// <summary>Lets every letter that the player has not read wait for its turn.</summary>
    public void CheckInbox()
    {
        if (user is null)
        {
            user = Root.User;
            user.Events.OnInboxUpdated += CheckInbox;
        }

        seenMessageId = Root.Instance.DataSaver.FindInt(KXUiConfig.DataKey.SeenInboxMsg) ?? seenMessageId;
        foreach (var gone in asked.Where(id => !user.Inbox.Messages.ContainsKey(id)).ToList())
        {
            Ui.Turns.Withdraw(KeyOf(gone));
            asked.Remove(gone);
        }

        // Of two that matter as much, the older one was written first.
        var popups = new InboxPopups(this);
        foreach (var message in user.Inbox.Messages.Values.ToList()) message.Accept(popups);
    }

    /// <summary>Whether a deal opens by itself: a new one does, and some do so again whenever the player comes back.</summary>
    public bool Opens(ShopOfferMessage deal)
    {
        var isFirst = opened.Add(deal.Id);
        return deal.Id > seenMessageId || (isFirst && deal.ShowPopup == nameof(ShowPopUpTypes.Always));
    }

    /// <summary>Offers up to this one open no more by themselves.</summary>
    public void SaveMessageId(int id)
    {
        Ui.Turns.Withdraw(KeyOf(id));
        if (id <= seenMessageId) return;
        seenMessageId = id;
        Root.Instance.DataSaver.Save(KXUiConfig.DataKey.SeenInboxMsg, id);
    }

    /// <summary>The player has read it: what lies in it is his as soon as the server says so.</summary>
    public void DeleteMessage(int id)
    {
        SaveMessageId(id);
        if (!read.Add(id)) return;
        user!.Actions.DeleteInboxMessages([id], static reply => HudHelper.HoldBack(reply.Reward)()).Finally(end =>
        {
            if (end != RequestEnd.Answered) read.Remove(id);
        });
    }

    /// <param name="message">What it is about.</param>
    /// <param name="open">Opens its window.</param>
    internal void Ask(BaseInboxMessage message, Func<WindowController?> open)
    {
        if (read.Contains(message.Id)) return;
        asked.Add(message.Id);
        Ui.Turns.Ask(Speaker.Inbox, KeyOf(message.Id), Open, static () => IMap.IsPlayerHome, message.Priority);

        WindowController? Open()
        {
            Stage.Find<IMap>()?.CancelAutomaticActions(WorldMap.VersusWindow);
            return open();
        }
    }

    protected override void OnPaused(bool paused)
    {
        if (!paused) opened.Clear();
    }

    protected override void OnDestroyed()
    {
        if (user is not null) user.Events.OnInboxUpdated -= CheckInbox;
    }

    private static string KeyOf(int id) => $"Inbox_{id}";
}
