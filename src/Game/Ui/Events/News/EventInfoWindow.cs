using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Events.News;

/// <summary>
/// The newspaper: cuttings of all that is new in a row, and one of them in full. It opens at the oldest that the player has
/// not read; the parameter tells that it does so by itself at the start of the game.
/// </summary>
public sealed class EventInfoWindow : GameWindow<EventInfoWindow, bool>
{
    /// <summary>A single piece needs less paper.</summary>
    private const float HeightOfOne = 590;

    private readonly List<EventButtonController> eventButtons = [];
    private EventButtonController? activeEventButton;

    public Template EventButton { get; set; } = null!;

    public RectTransform Panel = null!;
    public SceneObject pnlEventButtons = null!;
    public ScrollComponent menuScrollRect = null!;
    public SceneObject eventButtonsContent = null!;

    /// <summary>Holds the page of the one that is read.</summary>
    public SceneObject pnlContent = null!;

    public SceneObject lblNoEvents = null!;

    /// <summary>How long the only news last.</summary>
    public SceneObject pnlTimeRibbon = null!;

    public Label lblTimer = null!;
    public CButton BtnBack = null!;

    private static GameEventsController News => GameEventsController.Current;

    protected override void Show()
    {
        Context.SoundManager.PlaySfx("Paper");
        BtnBack.Clicked += Close;
        News.Init();
        var events = News.GetActiveEvents();
        foreach (var message in events)
        {
            var button = EventButton.Make(eventButtonsContent).Get<EventButtonController>()!;
            button.Init(message, OnEventMenuButtonClick, OnEventEnded);
            eventButtons.Add(button);
        }

        lblNoEvents.ActiveSelf = events.Count == 0;
        pnlEventButtons.ActiveSelf = events.Count > 1;
        if (events.Count == 1) Panel.Size = Panel.Size with { Y = HeightOfOne };
        pnlTimeRibbon.ActiveSelf = events is [{ ShowTimer: true, LastsUntil: > 0 }];
        if (pnlTimeRibbon.ActiveSelf) Countdown.On(lblTimer).Run(events[0].LastsUntil, Close);
        var unseen = News.GetUnseenEventId(Param);
        if ((eventButtons.Find(button => button.EventMsg.Id == unseen) ?? eventButtons.FirstOrDefault()) is not { } first) return;
        OnEventMenuButtonClick(first);
        StartTask(ScrollContent(first));
    }

    public override void LanguageChanged(string locale)
    {
        if (activeEventButton is not null) LoadEvent(activeEventButton.EventMsg);
    }

    /// <summary>Once the cuttings have found their places.</summary>
    private IEnumerator<Wait> ScrollContent(EventButtonController button)
    {
        yield return Wait.NextFrame;
        menuScrollRect.HorizontalPosition = (float)eventButtons.IndexOf(button) / Math.Max(1, eventButtons.Count - 1);
    }

    private void OnEventMenuButtonClick(EventButtonController button)
    {
        activeEventButton?.Select(false);
        activeEventButton = button;
        button.Select(true);
        LoadEvent(button.EventMsg);
        News.SaveSeenMessageId(button.EventMsg.Id);
    }

    /// <summary>A page that this version of the game does not have is printed plainly.</summary>
    private void LoadEvent(EventMessage message)
    {
        Root.Instance.AsyncFactory.Ui.GetEventInfo<EventInfoData>(message.AssetName, "News", pnlContent).Init(message, Close);
    }

    private void OnEventEnded(EventButtonController button)
    {
        eventButtons.Remove(button);
        button.Object.Destroy();
        if (eventButtons.Count == 0) Close();
        else if (button == activeEventButton) OnEventMenuButtonClick(eventButtons[0]);
    }
}
