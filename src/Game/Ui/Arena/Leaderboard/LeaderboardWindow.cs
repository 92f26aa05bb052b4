using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Services.Reports;
using Ostrel.Game.Ui.Players;
using Ostrel.Game.Ui.Rankings;

namespace Ostrel.Game.Ui.Arena.Leaderboard;

/// <summary>
/// The stands of the arena: every league with its players, the highest first. The player's own one is open from the
/// beginning; its list may have come before the window.
/// </summary>
public sealed class LeaderboardWindow : GameWindow<LeaderboardWindow, GetLeaderboardResponse?>
{
    /// <summary>It stands below the name of its league.</summary>
    private const float RoomForThrone = 38;

    /// <summary>The players of each league that has been looked at.</summary>
    private readonly Dictionary<int, List<GetLeaderboardResponse.Record>> records = [];

    private readonly HashSet<int> open = [];

    public RankingList ranking = null!;
    public Label rankText = null!;
    public Label leagueText = null!;
    public Label trophiesText = null!;

    /// <summary>The player himself, before his bench.</summary>
    public Image portrait = null!;

    public CButton profileButton = null!;
    public CButton back = null!;

    private int OwnLeague => Context.User.GetCurrentLeagueIndex(Context.User.MainArena);

    protected override void Show()
    {
        using var loading = AnalyticsManager.Measure(AnalyticsEvent.arena_load_time);
        KeepHudInSight();
        back.Clicked += Close;
        profileButton.Clicked += static () => PlayerProfileWindow.Open();
        ranking.RowClicked += static entry => LeaderboardUtils.ShowUserDetail(entry.Key);
        ranking.HeaderClicked += band => Toggle(((LeagueBand)band).League);
        CustomOstrelIcon.ShowFace(portrait, Context.User.Customization, isPlayer: true);
        leagueText.Text = TextUtils.GetLeagueTitle(OwnLeague);
        trophiesText.Text = TextUtils.GetNumberWithSpacing(Context.User.GetTrophies(Context.User.MainArena));
        ShowBands();
        if (Param is not null) ShowOwnLeague(Param);
        else Context.User.Actions.GetLeaderboard(LeaderboardTypes.Cohort, Context.User.MainArena, ShowOwnLeague).Covered();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Event.Register(OnUiEvent);
    }

    protected override void OnDestroyed() => Event.Unregister(OnUiEvent);

    private void ShowOwnLeague(GetLeaderboardResponse reply)
    {
        rankText.Text = $"{Text("STR_PVP_YOUR_RANK")} {reply.PlayersPosition}";
        Open(OwnLeague, reply);
        ranking.ScrollToOwn();
        Event.Send(Types.ArenaLeaderboardsLoaded);
    }

    /// <summary>Lists stay as they came for as long as the window is open.</summary>
    private void Toggle(int league)
    {
        if (open.Remove(league)) ScrollTo(league);
        else if (records.ContainsKey(league)) Open(league, null);
        else Context.User.Actions.GetLeagueLeaderboard(Context.User.MainArena, league, reply => Open(league, reply)).Covered();
    }

    private void Open(int league, GetLeaderboardResponse? reply)
    {
        if (!this.Alive()) return;
        if (reply is not null) records[league] = reply.Records;
        open.Add(league);
        ScrollTo(league);
    }

    private void ScrollTo(int league) => ranking.ScrollTo(ShowBands().Find(band => band.League == league)!);

    private List<LeagueBand> ShowBands()
    {
        var leagues = Context.User.GetLeaguesDefinition(Context.User.MainArena);
        List<LeagueBand> bands =
        [
            .. leagues.Index().Reverse().Select(league => new LeagueBand(Text(league.Item.LeagueName), open.Contains(league.Index) ? EntriesOf(league.Index) : [])
            {
                League = league.Index,
                IsOpen = open.Contains(league.Index),
                Detail = league.Index + 1 < leagues.Count ? $"{league.Item.Start}-{league.Item.End}" : $"{league.Item.Start}+",
                Picture = $"Sprites/Leagues/league_{league.Item.League}",
                Gap = RoomForThrone,
            }),
        ];
        ranking.Show(bands);
        return bands;
    }

    private List<RankingEntry> EntriesOf(int league)
    {
        var user = Context.User;
        return records[league].ConvertAll(record => record.Id == user.Id
            ? RankingEntry.Of(record) with { Name = TextUtils.OwnName, Look = user.Customization, Vip = user.Vip, IsOwn = true }
            : RankingEntry.Of(record));
    }

    private void OnUiEvent(Event happening)
    {
        if (happening.Type == Types.PlayerNameChanged) ShowBands();
    }
}
