/*
 * Recounts from the player's current state whenever an event may have changed the number, and
 * hands the sum to Show. OnStart and OnDestroyed register and remove the same handlers, so they
 * have to change together.
 */
namespace Ostrel.Game.Ui.Cards;

/// <summary>Counts the cards that the player has not looked at, and when he is no beginner any more, those of his team that can rise.</summary>
public sealed class CardsNotifController : NotificationIconBase
{
    private const int MissionsBefore = 5;

    private IUser? user;

    public void Refresh()
    {
        // New ids that the player does not own are left out.
        var unseen = new NewUnitsHelper(Root.Instance.DataSaver, user!).GetNewUnits().Items.Count(user!.Cards.ContainsKey);
        // Below 5 finished missions this part is 0. The pattern also skips the nulls of empty
        // slots.
        var rising = user.GetFinishedMissionCount() < MissionsBefore ? 0 : user.GetTeam(user.Teams.CurrentTeam).Count(static card => card is { CanRise: true });
        Show(unseen + rising);
    }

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
        // Without a user OnStart registered nothing, so there is nothing to remove.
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
        // Looking at cards raises none of the user events above, so the count is taken again when
        // their section closes.
        if (happening is { Type: Types.SceneLoaded, Param: KXUiConfig.Scene.Map } or { Type: Types.MainFrameSectionClosed, Param: ObjectNames.Sections.Cards }) Refresh();
    }
}
