namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>Counts the quests whose reward waits.</summary>
public sealed class QuestsNotifController : NotificationIconBase
{
    private IUser? user;

    /// <summary>Those of the leagues in place of those on the board.</summary>
    public bool OfLeagues { get; set; }

    protected override void OnStart()
    {
        user = Root.User;
        if (user is null) return;
        user.Events.OnQuestProgressUpdated += Refresh;
        Refresh();
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting && user is not null) user.Events.OnQuestProgressUpdated -= Refresh;
    }

    private void Refresh() => Show(OfLeagues ? user!.GetCompletedLeagueQuestsCount() : user!.GetCompletedQuestsCount());
}
