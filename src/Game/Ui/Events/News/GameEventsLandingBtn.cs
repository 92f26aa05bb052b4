namespace Ostrel.Game.Ui.Events.News;

/// <summary>The button of the news, there while there are any, with the number of those that the player has not read.</summary>
public sealed class GameEventsLandingBtn : NotificationIconBase
{
    private GameEventsController? news;
    private string? section;

    public CButton BtnNews = null!;

    /// <summary>The sections that have a button of their own for the news.</summary>
    public List<string> HiddenIn { get; set; } = [];

    protected override void OnCreated()
    {
        base.OnCreated();
        BtnNews.Clicked += static () => EventInfoWindow.Open(false);
        if (Root.User is null) return;
        news = GameEventsController.Current;
        news.OnUpdated += Refresh;
        news.Init();
        if (HiddenIn.Count > 0) Event.Register(OnUiEvent);
    }

    protected override void OnDestroyed()
    {
        if (news is not null) news.OnUpdated -= Refresh;
        Event.Unregister(OnUiEvent);
    }

    private void OnUiEvent(Event happened)
    {
        if (happened.Type != Types.MainFrameSectionLoaded) return;
        section = happened.Param;
        Refresh();
    }

    private void Refresh()
    {
        if (news!.IsEventRunning && !HiddenIn.Contains(section!)) ObjectTimeDeactivator.CreateDeactivator(news.GetEventsEndTime(), Object);
        else Object.ActiveSelf = false;
        Show(news.NewEventsCount);
    }
}
