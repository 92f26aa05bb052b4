namespace Ostrel.Frame.Ui.Widgets;

/// <summary>A page with its tab. Its object is there only while the page is shown.</summary>
public class BookmarkPageController : BehaviourBase
{
    public CButton BookmarkButton = null!;

    /// <summary>The tab's two looks.</summary>
    public SceneObject ImgActive = null!;

    public SceneObject ImgInactive = null!;

    public int BookmarkIndex { get; private set; }

    public virtual void Init(int index)
    {
        BookmarkIndex = index;
        Show(index == 0);
    }

    public virtual void Show(bool shown)
    {
        ImgActive.ActiveSelf = shown;
        ImgInactive.ActiveSelf = !shown;
        Object.ActiveSelf = shown;
    }

    public void SetBookmarkTitle(string title)
    {
        foreach (var label in BookmarkButton.Object.AllInChildren<Label>(includeInactive: true)) label.Text = title;
    }
}

/// <summary>Pages of which one is shown; their tabs change them.</summary>
public class BookmarkController : BehaviourBase
{
    public List<BookmarkPageController> Pages { get; set; } = [];

    public BookmarkPageController? ActualPage { get; private set; }

    /// <summary>What a tap on a tab does.</summary>
    public virtual void BookmarkClick(int index) => ShowPage(index);

    /// <summary>False when it is shown already.</summary>
    public bool ShowPage(int index)
    {
        if (ActualPage == Pages[index]) return false;
        ActualPage?.Show(false);
        ActualPage = Pages[index];
        ActualPage.Show(true);
        return true;
    }

    protected override void OnCreated()
    {
        for (var i = 0; i < Pages.Count; i++)
        {
            var index = i;
            Pages[i].Init(i);
            Pages[i].BookmarkButton.Clicked += () => BookmarkClick(index);
        }

        ActualPage = Pages.FirstOrDefault();
    }
}
