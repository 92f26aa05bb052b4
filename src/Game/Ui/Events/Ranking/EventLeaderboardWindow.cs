/*
 * Shows the ranking of one event, the prizes of its places and the time left. Show builds its own
 * model from the event id, paints an empty list with only the player's row, and asks the server
 * for the records. The reply comes to the second Show, which sorts the entries into bands and
 * passes on the player's place if he has one. The model belongs to this window and is released
 * when it is destroyed.
 */
using Ostrel.Game.Ui.Players;
using Ostrel.Game.Ui.Rankings;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Events.Ranking;

/// <summary>Who is how good in an event, and what the places win.</summary>
public sealed class EventLeaderboardWindow : GameWindow<EventLeaderboardWindow, EventLeaderboardWindow.Params>
{
    private EventModel model = null!;
    private EventRankingView view = null!;

    /// <param name="event">The event.</param>
    /// <param name="onPosition">Hears of the player's place.</param>
    public static void OpenFor(EventModel @event, Action<int>? onPosition = null) => Open(
        new Params(@event.Id, onPosition),
        name: @event.Data.EventType == LiveOpsEvent.Hunter ? KXUiConfig.Window.EventLeaderboardWindow2 : KXUiConfig.Window.EventLeaderboardWindow);

    protected override void Show()
    {
        model = new EventModel(Context.User, Param.EventId);
        view = EventSkin.Make<EventRankingView>(model.Data, EventSkin.Ranking, Object);
        view.BtnClose.Clicked += Close;
        view.pnlBands.Show(model);
        view.pnlSegment.ActiveSelf = false;
        view.ranking.RowClicked += static entry =>
        {
            // The player's own entry is made with an empty key, so a click on it opens nothing.
            if (entry.Key.Length > 0) LeaderboardUtils.ShowUserDetail(entry.Key);
        };
        if (model.GetTimeLeftInSec() > 0) Countdown.On(view.lblTimer).Run(model.Active.EndTime, ShowEnd, Text("STR_ENDS_IN", "time", "{0}"));
        else ShowEnd();
        // Fills the list before the reply is there, with the player at place 0, which means not
        // ranked.
        view.ranking.Show(Array.Empty<RankingBand>(), Own(0));
        Context.User.Actions.GetEventLeaderboard(model.Id, LeaderboardTypes.LiveOps, positionOnly: false, Show).Covered();
    }

    protected override void OnDestroyed()
    {
        // The model is null if the window goes before Show has made it.
        if (!Root.IsQuitting) model?.Release();
    }

    private void ShowEnd() => view.lblTimer.Text = Text("STR_EVENT_ENDED");

    private void Show(GetLeaderboardResponse reply)
    {
        // The reply may come after the window was closed, and its views must not be touched then.
        if (!this.Alive()) return;
        view.pnlSegment.ActiveSelf = !string.IsNullOrEmpty(reply.CohortId);
        view.lblSegment.Text = Text("STR_SEGMENT", "value", reply.CohortId ?? "");
        // The player's own record gives only its position; name, look and progress come from local
        // data.
        var entries = reply.Records.ConvertAll(record => record.Id == Context.User.Id ? Own(record.Position) : RankingEntry.Of(record));
        // A place counts only with a score above 0: listed at place 12 with score 0, he gets
        // position 0 in his own row, and OnPosition is not called.
        var position = entries.Find(static entry => entry is { IsOwn: true, Score: > 0 })?.Position ?? 0;
        view.lblNobody.Object.ActiveSelf = entries.Count == 0;
        view.ranking.Show(EventBands.Of(entries, model.Data.LadderRewards ?? []), Own(position));
        if (position > 0) Param.OnPosition?.Invoke(position);
    }

    /// <param name="position">0: not ranked.</param>
    private RankingEntry Own(int position)
    {
        var user = Context.User;
        // The shield follows from the place; where no range of the ladder holds it, the entry
        // comes back unchanged.
        return EventBands.WithShield(
            new RankingEntry("", position, TextUtils.OwnName, model.Active.Progress) { Look = user.Customization, Vip = user.Vip, IsOwn = true },
            model.Data.LadderRewards ?? []);
    }

    public sealed record Params(string EventId, Action<int>? OnPosition);
}

public sealed class EventRankingView : UiComponent
{
    public RankingList ranking = null!;

    /// <summary>Seen while nobody has any points.</summary>
    public Label lblNobody = null!;

    public PlacePrizes pnlBands = null!;
    public SceneObject pnlSegment = null!;
    public Label lblSegment = null!;
    public Label lblTimer = null!;
    public CButton BtnClose = null!;
}
