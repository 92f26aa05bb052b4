/*
 * Shows one timed event on a card and keeps its countdown current. Refresh binds the card to a
 * model and draws it; from the start on, ShowTime also runs every second and rewrites button,
 * shade and subtitle from that model. When the model reports that it is closed, Ended tells the
 * owner of the card.
 */
using Ostrel.Game.Ui.Events;

namespace Ostrel.Game.Ui.Home.Landing;

/// <summary>A timed event, with the time until it begins or ends.</summary>
public sealed class LandingEventItem : LandingItem
{
    public Sprite clockIcon = null!;

    /// <summary>Something waits for the player there.</summary>
    public SceneObject alert = null!;

    public EventModel Model { get; private set; } = null!;

    /// <summary>The event is over.</summary>
    public event Action<LandingEventItem>? Ended;

    public void Refresh(EventModel model)
    {
        Model = model;
        // The handler stays on earlier models, so the comparison with Model keeps an outdated one
        // from ending the card.
        model.OnUpdate += () =>
        {
            if (Model == model && model.Active.Status == ActiveLiveOpsEvent.Statuses.CLOSED) Ended?.Invoke(this);
        };
        titleText.Text = Text(model.Data.Name);
        EventModel.ShowPicture(mainImage, $"{model.Icon}_landing");
        ShowTime();
    }

    protected override void OnStart() => this.EverySecond(ShowTime);

    private void ShowTime()
    {
        var (toStart, toEnd) = (Model.GetTimeLeftToStart(), Model.GetTimeLeftInSec());
        alert.ActiveSelf = Model.CallsForPlayer;
        SetLocked(EventWindowOpener.IsLocked);
        // The first match wins: a claimable reward, index 0 included, outranks the times. An
        // ongoing event with 90 seconds left and no reward says STR_GO_ON.
        mainButton.InChildren<Label>(includeInactive: true)!.Text = Text(
            Model.GetRewardTierIndexForClaim() >= 0 ? "STR_CLAIM_REWARD"
            : toStart > 0 || toEnd <= 0 ? "STR_LOOK"
            : Model.Active.Status == ActiveLiveOpsEvent.Statuses.ONGOING ? "STR_GO_ON" : "STR_JOIN");
        if (toStart > 0) SetSubTitle(clockIcon, Text("STR_EVENT_STARTS_IN", "time", TimeUtils.FormatTime(toStart)));
        else if (toEnd > 0) SetSubTitle(clockIcon, Text("STR_EVENT_ENDS_IN", "time", TimeUtils.FormatTime(toEnd)));
        else SetSubTitle(null, Text("STR_EVENT_ENDED"));
    }
}
