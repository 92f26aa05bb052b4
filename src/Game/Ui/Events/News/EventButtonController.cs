/*
 * Fills one cutting from its message and leaves all decisions to the window that made it, which
 * selects the cutting on a click and removes it when its time is up.
 */
using Ostrel.Frame.Resources;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Events.News;

/// <summary>A cutting: the picture and the headline of one piece of news.</summary>
public sealed class EventButtonController : UiComponent
{
    public LocalizedDataDownloader EventImage = null!;
    public CButton BtnEvent = null!;
    public Label lblTitle = null!;
    public SceneObject pnlTimer = null!;
    public Label lblTimer = null!;
    public SceneObject pnlNew = null!;

    /// <summary>Round the one that is read.</summary>
    public SceneObject selected = null!;

    public EventMessage EventMsg { get; private set; } = null!;

    /// <summary>
    /// To be called once per cutting, as each call adds another click handler.
    /// </summary>
    public void Init(EventMessage message, Action<EventButtonController> onClick, Action<EventButtonController> onEnded)
    {
        EventMsg = message;
        Object.Name = $"Event_{message.Id}";
        var texts = Root.Instance.Text;
        var title = texts.GetText(message.LocalizedMenuTitle);
        lblTitle.Text = title.Length > 0 ? title : texts.GetText(message.LocalizedTitle ?? "");
        EventImage.Show("Events", message.Image);
        pnlNew.ActiveSelf = GameEventsController.Current.CheckIsNew(message.Id);
        // News that stay have -1 as their end, so they get no timer even with ShowTimer set.
        pnlTimer.ActiveSelf = message is { ShowTimer: true, LastsUntil: > 0 };
        if (pnlTimer.ActiveSelf) Countdown.On(lblTimer).Run(message.LastsUntil, () => onEnded(this));
        BtnEvent.Clicked += () => onClick(this);
    }

    public void Select(bool state)
    {
        selected.ActiveSelf = state;
        // Init alone works out this mark, so reading the piece must clear it here.
        pnlNew.ActiveSelf = false;
    }
}
