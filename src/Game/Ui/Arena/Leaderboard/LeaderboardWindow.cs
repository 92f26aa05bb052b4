/*
 * Shows the arena's leagues as bands that unfold into ranked players, with the player's friends as
 * one more band. Lists arrive by request, are kept in records by league index, and open says which
 * of them are unfolded. Each change goes through ShowBands, which builds all bands anew from these
 * two and hands them to the ranking. A click on a header runs Toggle, which folds, unfolds from
 * records, or asks for the list first. Replies can come after the window has closed, so their
 * handlers check that it is alive before they touch the bands.
 */
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Services.Reports;
using Ostrel.Game.Ui.Friends;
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

    /// <summary>They stand right above the player's own league.</summary>
    private const int Friends = -1;

    /// <summary>The players of each league that has been looked at.</summary>
    private readonly Dictionary<int, List<GetLeaderboardResponse.Record>> records = [];

    /// <summary>
    /// The unfolded bands, Friends included. An index may stand here only once records has its
    /// list, because ShowBands looks it up without a check.
    /// </summary>
    private readonly HashSet<int> open = [];

    public RankingList ranking = null!;
    public Label rankText = null!;
    public Label leagueText = null!;
    public Label trophiesText = null!;

    /// <summary>The player himself, before his bench.</summary>
    public Image portrait = null!;

    public CButton profileButton = null!;
    public CButton BtnInvite = null!;
    public CButton back = null!;

    private int OwnLeague => Context.User.GetCurrentLeagueIndex(Context.User.MainArena);

    protected override void Show()
    {
        using var loading = AnalyticsManager.Measure(AnalyticsEvent.arena_load_time);
        KeepHudInSight();
        back.Clicked += Close;
        profileButton.Clicked += static () => PlayerProfileWindow.Open();
        BtnInvite.Object.ActiveSelf = Root.Instance.Experimentation.Passes(Experimentation.AppInvites);
        BtnInvite.Clicked += static () => InviteWindow.Open();
        ranking.RowClicked += static entry => LeaderboardUtils.ShowUserDetail(entry.Key);
        ranking.HeaderClicked += band => Toggle(((LeagueBand)band).League);
        CustomOstrelIcon.ShowFace(portrait, Context.User.Customization, isPlayer: true, mayBePhoto: false);
        leagueText.Text = TextUtils.GetLeagueTitle(OwnLeague);
        trophiesText.Text = $"{Context.User.GetTrophies(Context.User.MainArena)}";
        ShowBands();
        // A list fetched beforehand is shown at once; otherwise the same method runs when the
        // reply comes.
        if (Param is not null) ShowOwnLeague(Param);
        else Context.User.Actions.GetLeaderboard(LeaderboardTypes.Cohort, Context.User.MainArena, ShowOwnLeague).Covered();
        Context.User.Actions.FindFacebookFriends(ShowFriends);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Event.Register(OnUiEvent);
    }

    /// <summary>
    /// Without this the event would go on holding the closed window and calling it.
    /// </summary>
    protected override void OnDestroyed() => Event.Unregister(OnUiEvent);

    private void ShowOwnLeague(GetLeaderboardResponse reply)
    {
        rankText.Text = Text("STR_PVP_YOUR_RANK", "value", $"{reply.PlayersPosition}");
        Open(OwnLeague, reply);
        ranking.ScrollToOwn();
        Event.Send(Types.ArenaLeaderboardsLoaded);
    }

    /// <summary>Whoever has none sees nothing of it.</summary>
    private void ShowFriends(FindFacebookFriendsResponse reply)
    {
        // Nothing is stored without friends, and without an entry in records ShowBands leaves the
        // band out.
        if (!this.Alive() || reply.Friends is not { Count: > 0 } friends) return;
        var user = Context.User;
        // The friends' list lacks the player, so a record is built from the profile to rank him
        // among them.
        var self = new GetLeaderboardResponse.Record { Key = Root.Instance.Session.UserKey, Id = user.Id, Level = user.Level, Trophies = user.GetTrophies(user.MainArena), Customization = user.Customization };
        // Sorted by trophies and numbered from 1: friends with 500 and 300 and a player with 400
        // get places 1, 3 and 2. The sort is stable and the player is appended last, so he stands
        // behind friends with equal trophies.
        records[Friends] =
        [
            .. friends.Select(friend => new GetLeaderboardResponse.Record
            {
                Key = friend.Key,
                Id = friend.Id,
                Nick = friend.Name,
                Level = friend.LastKnownLevel,
                Trophies = friend.LastKnownTrophies.GetValueOrDefault(user.MainArena),
                Vip = friend.Vip,
                Customization = friend.Customization,
            })
            .Append(self).OrderByDescending(static record => record.Trophies).Index().Select(static ranked => ranked.Item with { Position = ranked.Index + 1 }),
        ];
        ShowBands();
        ranking.ScrollToOwn();
    }

    /// <summary>Lists stay as they came for as long as the window is open.</summary>
    private void Toggle(int league)
    {
        // Remove is true only if the band was unfolded, so this folds it. Otherwise a list already
        // in records is used again, and only an unknown league is requested. Friends never get
        // that far, as their band exists only with their list.
        if (open.Remove(league)) ScrollTo(league);
        else if (records.ContainsKey(league)) Open(league, null);
        else Context.User.Actions.GetLeagueLeaderboard(Context.User.MainArena, league, reply => Open(league, reply)).Covered();
    }

    /// <summary>
    /// A null reply means that records already has the list. It must be stored before the index
    /// goes into open, since ScrollTo rebuilds the bands.
    /// </summary>
    private void Open(int league, GetLeaderboardResponse? reply)
    {
        if (!this.Alive()) return;
        if (reply is not null) records[league] = reply.Records;
        open.Add(league);
        ScrollTo(league);
    }

    /// <summary>
    /// Rebuilds first and scrolls to a band from that new list, so callers need no ShowBands of
    /// their own. The league must have a band.
    /// </summary>
    private void ScrollTo(int league) => ranking.ScrollTo(ShowBands().Find(band => band.League == league)!);

    private List<LeagueBand> ShowBands()
    {
        var leagues = Context.User.GetLeaguesDefinition(Context.User.MainArena);
        // Numbered before the reversal, so each league keeps its index: three leagues come as 2,
        // 1, 0. The last one has no upper limit and shows only its start with a plus.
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
        if (records.ContainsKey(Friends))
        {
            // Inserting at the own league's place pushes that one down: with leagues 2, 1, 0 and
            // the player in 1, the order becomes 2, Friends, 1, 0.
            bands.Insert(
                bands.FindIndex(band => band.League == OwnLeague),
                new LeagueBand(Text("STR_FRIENDS"), open.Contains(Friends) ? EntriesOf(Friends) : []) { League = Friends, IsOpen = open.Contains(Friends), Picture = "Sprites/Friends/stork-head", Gap = RoomForThrone });
        }

        ranking.Show(bands);
        return bands;
    }

    private List<RankingEntry> EntriesOf(int league)
    {
        var user = Context.User;
        // The player's own row takes name, look and VIP from the profile and not from the stored
        // record. That is why a change of name needs only a new ShowBands and no new request.
        return records[league].ConvertAll(record => record.Id == user.Id
            ? RankingEntry.Of(record) with { Name = TextUtils.OwnName, Look = user.Customization, Vip = user.Vip, IsOwn = true }
            : RankingEntry.Of(record));
    }

    private void OnUiEvent(Event happening)
    {
        if (happening.Type == Types.PlayerNameChanged) ShowBands();
    }
}
