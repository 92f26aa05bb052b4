/*
 * Fills the window once, when it is shown, from two neighbouring leagues: the title, name and
 * picture belong to the league at Param, while the bar, the counter and the card belong to the one
 * before it, which has to be finished first.
 */
using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Arena.Leagues;

/// <summary>The next league, whose index it gets, and how many trophies are missing.</summary>
public sealed class LeagueWindow : GameWindow<LeagueWindow, int>
{
    public AvatarFigure player = null!;
    public SceneObject leagueImageContainer = null!;
    public Label leagueNumber = null!;
    public Label leagueName = null!;
    public RectTransform barFill = null!;
    public Label trophiesCounter = null!;
    public LeagueRewardController reward = null!;
    public CButton backBtn = null!;

    protected override void Show()
    {
        var arena = Context.User.MainArena;
        backBtn.Clicked += Close;
        leagueNumber.Text = TextUtils.GetLeagueTitle(Param);
        leagueName.Text = Text(Context.User.GetLeagueDefinition(arena, Param)!.LeagueName);
        LeaguePicture.Show(leagueImageContainer, Param);
        // With Param 3 this reads league 2, and LeagueProgress gives its End + 1 as the number
        // still to reach. Param therefore has to be at least 1.
        var league = Context.User.GetLeagueDefinition(arena, Param - 1)!;
        LeagueProgress.Of(Context.User.GetTrophies(arena), league).Show(barFill, trophiesCounter);
        reward.Init(Context.User.GetCardReward(arena, Param - 1));
        player.Show(Context.User.Customization, Get<Canvas>()!.SortingOrder);
    }
}
