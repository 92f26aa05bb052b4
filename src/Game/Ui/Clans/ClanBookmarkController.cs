namespace Ostrel.Game.Ui.Clans;

/// <summary>The signpost between the pages of a clan.</summary>
public sealed class ClanBookmarkController : BookmarkController
{
    /// <summary>Another page is seen now.</summary>
    public event Action<int>? PageChanged;

    public override void BookmarkClick(int index)
    {
        if (ShowPage(index)) PageChanged?.Invoke(index);
    }
}
