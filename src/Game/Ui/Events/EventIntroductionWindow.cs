using Ostrel.Game.Ui.Events.Prizes;

namespace Ostrel.Game.Ui.Events;

/// <summary>The poster of an event, whose id it gets: what it is about, and the way into it.</summary>
public sealed class EventIntroductionWindow : GameWindow<EventIntroductionWindow, string>
{
    private EventModel model = null!;

    /// <summary>What the poster offers at the time.</summary>
    public enum Modes
    {
        /// <summary>It has not begun.</summary>
        Waiting,

        /// <summary>The player can enter.</summary>
        Start,

        /// <summary>He has entered already.</summary>
        Next,

        /// <summary>It is over, and he was not there.</summary>
        Ended,
    }

    public Image mainImage = null!;
    public Label nameText = null!;
    public Label descText = null!;
    public Label timeText = null!;
    public BestPrizes prizes = null!;
    public CButton startButton = null!;
    public CButton nextButton = null!;
    public CButton closeButton = null!;

    /// <summary>An event that begins does so by this device's clock, before the server has told.</summary>
    public static Modes ModeOf(ActiveLiveOpsEvent active, long now) => active.Status switch
    {
        ActiveLiveOpsEvent.Statuses.ONGOING or ActiveLiveOpsEvent.Statuses.CLOSING => Modes.Next,
        ActiveLiveOpsEvent.Statuses.CLOSED => Modes.Ended,
        _ when active.StartTime > now => Modes.Waiting,
        _ when active.EndTime <= now => Modes.Ended,
        _ => Modes.Start,
    };

    protected override void Show()
    {
        model = new EventModel(Context.User, Param);
        closeButton.Clicked += Close;
        startButton.Clicked += () => Context.User.Actions.EnterLiveOpsEvent(model.Id, _ => GoOn()).Covered();
        nextButton.Clicked += GoOn;
        nameText.Text = Text(model.Data.Name);
        EventModel.ShowPicture(mainImage, model.Data.EventSkin);
        prizes.Show(model);
        model.OnUpdate += Refresh;
        this.EverySecond(Refresh);
        Refresh();
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting) model?.Release();
    }

    private void Refresh()
    {
        var mode = ModeOf(model.Active, Clock.UnixMilliseconds);
        startButton.Object.ActiveSelf = mode == Modes.Start;
        nextButton.Object.ActiveSelf = mode == Modes.Next;
        descText.Text = Text(mode == Modes.Waiting ? model.Data.WaitingDescription : model.Data.Description);
        var left = mode == Modes.Waiting ? model.GetTimeLeftToStart() : mode == Modes.Ended ? 0 : model.GetTimeLeftInSec();
        timeText.Text = left > 0 ? Text(mode == Modes.Waiting ? "STR_STARTS_IN" : "STR_ENDS_IN", "time", TimeUtils.FormatTime(left))
            : Text(model.GetRewardTierIndexForClaim() >= 0 ? "STR_PRIZE_WAITS" : "STR_EVENT_ENDED");
    }

    private void GoOn()
    {
        if (!this.Alive()) return;
        Close();
        EventWindowOpener.OpenFromIntroduction(model);
    }
}
