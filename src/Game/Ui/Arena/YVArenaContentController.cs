using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Ui.Arena.Chests;
using Ostrel.Game.Ui.Arena.Leaderboard;
using Ostrel.Game.Ui.Arena.Leagues;
using Ostrel.Game.Ui.Arena.Live;
using Ostrel.Game.Ui.Versus;

namespace Ostrel.Game.Ui.Arena;

/// <summary>
/// The arena: the opponent waits in the gate, the chests that were won stand on the fence, and beside them are the league
/// and the best players. Opponent and leaderboard are asked for when it opens, so that nobody waits for them.
/// </summary>
public sealed class YVArenaContentController : MainFrameMiddleController
{
    private SentRequest asking = null!;
    private UserInfo? pvpCandidate;
    private GetLeaderboardResponse? leaderboard;

    /// <summary>In the gate; until he has come only its light is seen.</summary>
    public SceneObject opponent = null!;

    public AvatarFigure figure = null!;
    public Label lblOpponentName = null!;
    public Label lblOpponentLevel = null!;
    public SceneObject power = null!;
    public Label lblOpponentPower = null!;

    public CButton arenaButton = null!;
    public CButton arenaInfoButton = null!;
    public SceneObject leagueImageContainer = null!;
    public Label leagueNumber = null!;
    public Label leagueNameText = null!;
    public RectTransform trophyFill = null!;
    public Label lblLeagueTrophies = null!;
    public CButton leaderboardButton = null!;

    /// <summary>Leads to battles against players who are there at this moment.</summary>
    public CButton facebookSyncButton = null!;

    public CButton FightButton = null!;

    /// <summary>Its children are the places for chests.</summary>
    public SceneObject ChestSlotPanel = null!;

    public override void Load()
    {
        base.Load();
        arenaButton.Clicked += ShowLeagues;
        arenaInfoButton.Clicked += ShowLeagues;
        leaderboardButton.Clicked += () => LeaderboardWindow.Open(leaderboard);
        FightButton.Clicked += OnFightClick;
        facebookSyncButton.Object.ActiveSelf = Root.Instance.Experimentation.Passes(Experimentation.FacebookSyncPvp);
        facebookSyncButton.Clicked += static () => PlayTogether.Start();
        foreach (var slot in Slots) slot.InjectUiContext(Context);
        Refresh();
    }

    public override void Refresh()
    {
        AskServer();
        var newChest = Root.Instance.PersistentData.PopData(KXUiConfig.DataKey.NewArenaChestIndex) as int? ?? -1;
        foreach (var slot in Slots) slot.Load(isNew: slot.SlotIndex == newChest);
        ShowLeague();
    }

    public override void LanguageChanged(string locale) => ShowLeague();

    /// <summary>On to the next opponent, unless a lesson or something new to him waits for the player.</summary>
    public static void FightOn()
    {
        var ui = Root.Instance.UiManager;
        if (ui.Turns.IsAskedHere(Speaker.Unlock) || ui.Tutorial?.GetActualTutorialStep().Length > 0) return;
        if (ui.MainFrame?.GetMiddleContent() is YVArenaContentController arena) arena.OnFightClick();
    }

    private IEnumerable<ChestSlotController> Slots => ChestSlotPanel.Children.Select(static place => place.Get<ChestSlotController>()!);

    /// <summary>Both answers come together.</summary>
    private void AskServer()
    {
        (pvpCandidate, leaderboard) = (null, null);
        Context.User.Actions.DelayActions();
        asking = Context.User.Actions.GetPvpCandidate(Context.User.MainArena, refresh: false, "", map: false, adWatched: false, reply =>
        {
            ShowOpponent(reply.Candidate);
            ShowLeague();
        });
        Context.User.Actions.GetLeaderboard(LeaderboardTypes.Cohort, Context.User.MainArena, reply => leaderboard = reply);
        Context.User.Actions.FlushActions();
    }

    private void ShowOpponent(UserInfo? candidate)
    {
        pvpCandidate = candidate;
        opponent.ActiveSelf = candidate is not null;
        if (candidate is null) return;
        lblOpponentName.Text = TextUtils.GetPlayerName(candidate);
        lblOpponentLevel.Text = $"{candidate.LastKnownLevel}";
        lblOpponentPower.Text = $"{Context.User.Data.Utils.GetShownPower(candidate.Units.OfType<PublicUnit>().Select(static card => (card.Id, card.Level)))}";
        power.ActiveSelf = Root.Instance.Experimentation.Passes(Experimentation.ShowTeamPower);
        AvatarLook.DressOpponent(candidate);
        figure.Show(candidate.Customization);
    }

    private void OnFightClick()
    {
        if (Context.User.ExistsFreeSlot()) Fight();
        else UiMessageBox.OpenYesNoMessage(Context.TextManager.GetText("STR_NO_FREE_CHESTSLOT"), Fight);
    }

    /// <summary>Against the one in the gate, as soon as he is there.</summary>
    private void Fight()
    {
        if (asking.End is not null && pvpCandidate is null) AskServer();
        asking.Covered().Finally(end =>
        {
            if (end == RequestEnd.Answered) VersusWindowLauncher.LaunchForArenaBattle(pvpCandidate);
        });
    }

    private void ShowLeagues()
    {
        var league = Context.User.GetCurrentLeagueIndex(Context.User.MainArena);
        if (Root.Instance.Experimentation.Passes(Experimentation.NewArenaList)) LeagueList.Open(league);
        else if (Context.User.GetLeagueDefinition(Context.User.MainArena, league + 1) is not null) LeagueWindow.Open(league + 1);
    }

    private void ShowLeague()
    {
        var arena = Context.User.MainArena;
        var index = Context.User.GetCurrentLeagueIndex(arena);
        var league = Context.User.GetLeagueDefinition(arena, index)!;
        leagueNumber.Text = TextUtils.GetLeagueTitle(index);
        leagueNameText.Text = Context.TextManager.GetText(league.LeagueName);
        LeaguePicture.Show(leagueImageContainer, index);
        LeagueProgress.Of(Context.User.GetTrophies(arena), league).Show(trophyFill, lblLeagueTrophies);
    }
}
