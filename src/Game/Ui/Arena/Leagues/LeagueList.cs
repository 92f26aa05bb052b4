using Ostrel.Engine.Templates;

namespace Ostrel.Game.Ui.Arena.Leagues;

/// <summary>All leagues of the player's arena with what each brings. It begins at the one whose index it gets.</summary>
public sealed class LeagueList : GameWindow<LeagueList, int>
{
    private readonly List<LeagueListItem> items = [];

    public Template LeagueItemTemplate { get; set; } = null!;

    public SceneObject leaguesContainer = null!;
    public ScrollRectSnap scroll = null!;
    public CButton backButton = null!;

    protected override void Show()
    {
        backButton.Clicked += Close;
        var arena = Context.User.MainArena;
        var highest = Context.User.GetHighestLeagueIndex(arena);
        foreach (var (index, league) in Context.User.GetLeaguesDefinition(arena).Index())
        {
            var item = LeagueItemTemplate.Make(leaguesContainer).Get<LeagueListItem>()!;
            item.Init(league, index, isReached: index <= highest);
            items.Add(item);
        }

        scroll.CenterToItem(items[Param].Object, instant: true);
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting) items.ForEach(static item => item.ReleaseCards());
    }
}
