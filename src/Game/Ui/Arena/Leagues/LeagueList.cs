/*
 * Builds one item for each league of the main arena and keeps their quests up to date while the
 * window lives. Show makes the items in league order, subscribes to quest progress, fills in the
 * quests and then scrolls; OnDestroyed undoes the subscription and gives the cards back.
 */
using Ostrel.Engine.Templates;
using Ostrel.Game.Ui.Home.Quests;

namespace Ostrel.Game.Ui.Arena.Leagues;

/// <summary>All leagues of the player's arena with what each brings. It begins where a quest's reward waits, else at the one whose index it gets.</summary>
public sealed class LeagueList : GameWindow<LeagueList, int>
{
    /// <summary>
    /// In league order, so a position here is also the league's index; ShowQuests and the scrolling
    /// rely on that.
    /// </summary>
    private readonly List<LeagueListItem> items = [];

    public Template LeagueItemTemplate { get; set; } = null!;

    public SceneObject leaguesContainer = null!;
    public ScrollRectSnap scroll = null!;
    public CButton backButton = null!;

    protected override void Show()
    {
        KeepHudInSight();
        backButton.Clicked += Close;
        var arena = Context.User.MainArena;
        var highest = Context.User.GetHighestLeagueIndex(arena);
        foreach (var (index, league) in Context.User.GetLeaguesDefinition(arena).Index())
        {
            var item = LeagueItemTemplate.Make(leaguesContainer).Get<LeagueListItem>()!;
            item.Init(league, index, isReached: index <= highest);
            item.OnQuestClaim += QuestsUtils.Claim;
            item.Pressed += static quest => QuestWindow.Open(quest.Def);
            items.Add(item);
        }

        Context.User.Events.OnQuestProgressUpdated += ShowQuests;
        ShowQuests();
        // Has to follow ShowQuests, since HasReward looks at the quests the items hold. The first
        // item with a reward wins; without one, Param must be a valid league index.
        scroll.CenterToItem((items.Find(static item => item.HasReward) ?? items[Param]).Object, instant: true);
    }

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting) return;
        Context.User.Events.OnQuestProgressUpdated -= ShowQuests;
        items.ForEach(static item => item.ReleaseCards());
    }

    private void ShowQuests()
    {
        foreach (var (league, item) in items.Index()) item.ShowQuests([.. QuestsModel.OfLeague(Context.User, league)]);
    }
}
