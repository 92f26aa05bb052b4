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
    private Bookmarks bookmarks = null!;

    public List<BookmarkPageController> Pages { get; set; } = [];

    public BookmarkPageController? ActualPage => bookmarks.ActualPage;

    /// <summary>What a tap on a tab does.</summary>
    public virtual void BookmarkClick(int index) => ShowPage(index);

    /// <inheritdoc cref="Bookmarks.ShowPage"/>
    public bool ShowPage(int index) => bookmarks.ShowPage(index);

    protected override void OnCreated() => bookmarks = new Bookmarks(Pages, BookmarkClick);
}

/// <summary>What screens and windows of pages have in common; the first page is shown at the beginning.</summary>
internal sealed class Bookmarks
{
    private readonly IReadOnlyList<BookmarkPageController> pages;

    public Bookmarks(IReadOnlyList<BookmarkPageController> pages, Action<int> onClick)
    {
        this.pages = pages;
        ActualPage = pages is [var first, ..] ? first : null;
        foreach (var (index, page) in pages.Index())
        {
            page.Init(index);
            page.BookmarkButton.Clicked += () => onClick(index);
        }
    }

    public BookmarkPageController? ActualPage { get; private set; }

    /// <summary>False when it is shown already.</summary>
    public bool ShowPage(int index)
    {
        if (ActualPage == pages[index]) return false;
        ActualPage?.Show(false);
        ActualPage = pages[index];
        ActualPage.Show(true);
        return true;
    }
}
