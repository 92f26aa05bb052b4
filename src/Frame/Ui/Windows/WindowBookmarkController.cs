using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Frame.Ui.Windows;

/// <summary>A window of pages, as <see cref="BookmarkController"/> is a screen of them.</summary>
/// <typeparam name="TSelf">The class itself.</typeparam>
public abstract class WindowBookmarkController<TSelf> : GameWindow<TSelf> where TSelf : WindowBookmarkController<TSelf>
{
    private Bookmarks bookmarks = null!;

    public List<BookmarkPageController> Pages { get; set; } = [];

    /// <inheritdoc cref="BookmarkController.BookmarkClick"/>
    public virtual void BookmarkClick(int index) => ShowPage(index);

    public void ShowPage(int index) => bookmarks.ShowPage(index);

    protected override void OnCreated()
    {
        base.OnCreated();
        bookmarks = new Bookmarks(Pages, BookmarkClick);
    }
}
