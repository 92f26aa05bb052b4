using Ostrel.Game.Ui.Clans.Chat;
using Ostrel.Game.Ui.Clans.Chest;
using Ostrel.Game.Ui.Clans.Members;

namespace Ostrel.Game.Ui.Clans;

/// <summary>The place of the player's clan with its pages.</summary>
public sealed class ActiveClanController : ClanContentBase
{
    private const int LeaderboardPage = 2;
    private const int ChestPage = 3;

    private Clan? clan;

    /// <summary>The player wants to the chest, which is not seen until his clan is known.</summary>
    private bool isForChest;

    private bool hasBeenAway;

    /// <summary>Others may have won for the chest since the clan was read.</summary>
    private bool isOutdated;

    /// <summary>The number of the last message that told of somebody who came or went.</summary>
    private int? lastNews;

    /// <summary>Seen as soon as the clan is known.</summary>
    public SceneObject place = null!;

    public ClanBookmarkController pages = null!;
    public ClanController members = null!;
    public ChatController chat = null!;
    public ClanLeaderboardController leaderboard = null!;
    public ClanChestEventController chest = null!;
    public SceneObject BtnEvents = null!;
    public CButton EditBtn = null!;
    public CButton LeaveBtn = null!;

    private ClanChat ClanChatEngine => field ??= Get<ClanChat>()!;

    private static bool HasChest => Root.Instance.Experimentation.Passes(Experimentation.ClanChestEnabled);

    public override void Refresh()
    {
        Reload();
        if (clan is null) return;

        // Whoever pulls and comes back wants to see how far it is; nobody is led away from what he looks at.
        if (hasBeenAway && HasChest && clan.ClanChest.AmIParticipating(Root.Instance.Session.UserKey)) ShowChest();
        else if (pages.ActualPage?.BookmarkIndex == LeaderboardPage) leaderboard.Open(clan);
        hasBeenAway = false;
    }

    public override void ShowTexts()
    {
        if (clan is null) return;
        chat.OnClanInfoLoaded(clan);
        if (HasChest) chest.Show(clan);
    }

    public override void Close()
    {
        hasBeenAway = true;
        ClanChatEngine.StopPolling();
    }

    public void ShowChest()
    {
        isForChest = clan is null;
        if (!isForChest) pages.BookmarkClick(ChestPage);
    }

    protected override void OnCreated()
    {
        BtnEvents.ActiveSelf = HasChest;
        ClanChatEngine.OnMessagesUpdate += OnMessagesUpdate;
        ClanChatEngine.OnChange += () =>
        {
            isOutdated = true;
            ShowVictories();
        };

        // Both travel together, so that his words stand there as soon as they have left the field.
        chat.Saying += ClanChatEngine.RefreshChat;
        pages.PageChanged += page =>
        {
            if (page == LeaderboardPage) leaderboard.Open(clan!);
            ShowVictories();
        };
        chest.Due += Reload;
        chest.OnFinished += members.HideVictories;
        EditBtn.Clicked += () => CreateClanWindow.Open(clan);
        LeaveBtn.Clicked += () => UiMessageBox.OpenYesNoMessage(Root.Instance.Text.GetText("STR_QUESTION_LEAVE_CLAN"), Leave);
    }

    private void ShowVictories()
    {
        if (isOutdated && pages.ActualPage?.BookmarkIndex == ChestPage) Reload();
    }

    private void Reload()
    {
        isOutdated = false;
        var asking = ClansUtils.GetClanInfo(ClanKey, OnClanInfoLoaded);
        if (clan is null) asking.Covered();
    }

    private void OnClanInfoLoaded(Clan loaded)
    {
        if (!this.Alive()) return;
        if (clan is null) PrepareOtherPages();
        clan = loaded;
        place.ActiveSelf = true;
        EditBtn.Object.ActiveSelf = clan.Leader == Root.Instance.Session.UserKey;
        members.Show(clan);
        chat.OnClanInfoLoaded(clan);
        if (HasChest) chest.Show(clan);
        if (isForChest) ShowChest();
        if (ClansUtils.Section is not null) ClanChatEngine.ConnectToClan(ClanKey);
    }

    /// <summary>Their pictures are drawn while the player looks at the first.</summary>
    private void PrepareOtherPages()
    {
        foreach (var picture in place.AllInChildren<Image>(includeInactive: true)) picture.Sprite?.Prepare();
    }

    private void OnMessagesUpdate(IReadOnlyList<ClanChatMessage> messages)
    {
        chat.SyncWithMessages(messages);
        var news = messages.LastOrDefault(static message => message is { Type: ClanChatMessage.LocalizedMessage, SenderKey: null })?.Index ?? 0;
        if (lastNews is { } before && news > before)
        {
            Root.Instance.Sound.PlaySfx("LanternLit");
            Reload();
        }
        else if (lastNews is null && clan is not null && messages.Any(message => message.SenderKey is { } sender && clan.Members.TrueForAll(member => member.Key != sender)))
        {
            // Somebody has joined just after the player did, and already has a face.
            Reload();
        }

        lastNews = news;
    }

    private void Leave()
    {
        ClanChatEngine.DisconnectFromClan();
        ClansHandler.Leave();
    }
}
