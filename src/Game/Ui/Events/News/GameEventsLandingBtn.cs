using Ostrel.Frame.Core;
using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Game.Ui.Events.News;

/// <summary>The button of the news, there while there are any, with the number of those that the player has not read.</summary>
public sealed class GameEventsLandingBtn : NotificationIconBase
{
    private GameEventsController? news;

    public CButton BtnNews = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        BtnNews.Clicked += static () => EventInfoWindow.Open(false);
        if (Root.User is null) return;
        news = GameEventsController.Current;
        news.OnUpdated += Refresh;
        news.Init();
    }

    protected override void OnDestroyed()
    {
        if (news is not null) news.OnUpdated -= Refresh;
    }

    private void Refresh()
    {
        if (news!.IsEventRunning) ObjectTimeDeactivator.CreateDeactivator(news.GetEventsEndTime(), Object);
        else Object.ActiveSelf = false;
        Show(news.NewEventsCount);
    }
}
