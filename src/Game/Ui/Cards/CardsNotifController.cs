namespace Ostrel.Game.Ui.Cards;

/// <summary>Counts on the "Cards" button how many cards of the team can rise. A new player has other worries.</summary>
public sealed class CardsNotifController : NotificationIconBase
{
    private const int MissionsBefore = 5;

    private IUser? user;

    public void Refresh() => Show(user!.GetFinishedMissionCount() < MissionsBefore
        ? 0
        : user.GetTeam(user.Teams.CurrentTeam).Count(static card => card is { CanRise: true }));

    protected override void OnStart()
    {
        user = Root.User;
        if (user is null) return;
        Event.Register(OnEventReceived);
        user.Events.OnUnitLeveledUp += OnUnitLevelUp;
        user.Events.OnUnitsAdded += OnUnitsAdded;
        user.Events.OnTeamUpdated += Refresh;
        Refresh();
    }

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting || user is null) return;
        Event.Unregister(OnEventReceived);
        user.Events.OnUnitLeveledUp -= OnUnitLevelUp;
        user.Events.OnUnitsAdded -= OnUnitsAdded;
        user.Events.OnTeamUpdated -= Refresh;
    }

    private void OnUnitLevelUp(string id) => Refresh();

    private void OnUnitsAdded(IReadOnlyList<string> ids) => Refresh();

    private void OnEventReceived(Event happening)
    {
        if (happening is { Type: Types.SceneLoaded, Param: KXUiConfig.Scene.Map }) Refresh();
    }
}
