using Ostrel.Engine.Templates;
using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Game.Ui.Home.Boosters;

namespace Ostrel.Game.Ui.Home.Landing;

public sealed class LandingView : MainFrameMiddleView
{
    private const float BehindLastCard = 160;

    private LandingLeagueItem? next;

    /// <summary>Holds the cards: events, the arena, chapters.</summary>
    public SceneObject strip = null!;

    public ScrollRectSnap scrollRect = null!;

    public BoostersController boosters = null!;

    public CButton BtnPrevious = null!;

    public CButton BtnNext = null!;

    /// <summary>A signpost behind the last card: the chapter that follows stands at the beginning.</summary>
    public CButton wayOn = null!;

    public Label lblWayOn = null!;

    public Template arenaItemTemplate = null!;

    public Template eventItemTemplate = null!;

    public Template leagueItemTemplate = null!;

    /// <summary>The portal that opens on a new chapter.</summary>
    public Template newChapterUnlockedTemplate = null!;

    private bool IsAtEnd => (scrollRect.Current?.SiblingIndex ?? 0) >= strip.Children.Count - 1;

    /// <summary>Puts the cards on the strip in this order; the one in the middle stays there.</summary>
    public void Sort(IEnumerable<LandingItem> items)
    {
        var (middle, place) = (scrollRect.Current, 0);
        foreach (var item in items) item.Object.SiblingIndex = place++;
        if (middle is not null) scrollRect.CenterToItem(middle, instant: true);
    }

    /// <summary>The strip goes on behind its last card to this one; without one it ends there.</summary>
    public void ShowWayOn(LandingLeagueItem? item)
    {
        next = item;
        wayOn.Object.ActiveSelf = item is not null;
        lblWayOn.Text = item?.caption.Text ?? "";
    }

    public void Step(int by)
    {
        if (by > 0 && IsAtEnd) GoOn();
        else scrollRect.Step(by);
    }

    protected override void OnCreated()
    {
        BtnPrevious.Clicked += () => Step(-1);
        BtnNext.Clicked += () => Step(1);
        wayOn.Clicked += GoOn;
    }

    protected override void OnLateUpdate()
    {
        BtnPrevious.Object.ActiveSelf = scrollRect.Current is { SiblingIndex: > 0 };
        BtnNext.Object.ActiveSelf = !IsAtEnd || next is not null;
        wayOn.Object.Rect.AnchoredPosition = wayOn.Object.Rect.AnchoredPosition with { X = strip.Rect.AnchoredPosition.X + strip.Rect.Size.X / 2 + BehindLastCard };
    }

    private void GoOn()
    {
        if (next is not null) scrollRect.CenterToItem(next.Object);
    }
}
