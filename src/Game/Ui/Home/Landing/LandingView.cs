using Ostrel.Engine.Templates;
using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Game.Ui.Home.Boosters;

namespace Ostrel.Game.Ui.Home.Landing;

public sealed class LandingView : MainFrameMiddleView
{
    /// <summary>Holds the cards: events, the arena, chapters.</summary>
    public SceneObject strip = null!;

    public ScrollRectSnap scrollRect = null!;

    public BoostersController boosters = null!;

    public CButton BtnPrevious = null!;

    public CButton BtnNext = null!;

    public Template arenaItemTemplate = null!;

    public Template eventItemTemplate = null!;

    public Template leagueItemTemplate = null!;

    /// <summary>The portal that opens on a new chapter.</summary>
    public Template newChapterUnlockedTemplate = null!;

    /// <summary>Puts the cards on the strip in this order; the one in the middle stays there.</summary>
    public void Sort(IEnumerable<LandingItem> items)
    {
        var (middle, place) = (scrollRect.Current, 0);
        foreach (var item in items) item.Object.SiblingIndex = place++;
        if (middle is not null) scrollRect.CenterToItem(middle, instant: true);
    }

    protected override void OnCreated()
    {
        BtnPrevious.Clicked += () => scrollRect.Step(-1);
        BtnNext.Clicked += () => scrollRect.Step(1);
    }

    protected override void OnLateUpdate()
    {
        var (now, count) = (scrollRect.Current?.SiblingIndex ?? 0, strip.Children.Count);
        BtnPrevious.Object.ActiveSelf = now > 0;
        BtnNext.Object.ActiveSelf = now < count - 1;
    }
}
