using Ostrel.Game.Ui.Clans.Find;
using Ostrel.Game.Ui.Rankings;

namespace Ostrel.Game.Ui.Clans;

/// <summary>The best clans, with the player's own one pinned below them.</summary>
public sealed class ClanLeaderboardController : UiComponent
{
    public RankingList ranking = null!;

    public void Open(Clan own) => Root.User.Actions.GetClansLeaderboard(LeaderboardTypes.Clans, reply =>
    {
        if (!this.Alive()) return;
        var place = reply.Records.FindIndex(record => record.Key == own.Key) + 1;
        ranking.Show(
            [.. reply.Records.Select((record, index) => Entry(record.Key!, index + 1, record.Name, record.Icon, record.MemberCount, record.Trophies, index + 1 == place))],
            Entry(own.Key!, place, own.Name, own.Icon, own.Members.Count, ClansUtils.GetClanTrophies(own.Members), isOwn: true));
    }).Covered();

    protected override void OnCreated() => ranking.RowClicked += static entry => ClanInfoWindow.Open(entry.Key);

    /// <summary>One flag is enough: where the second one would hang, others are seen.</summary>
    protected override void OnLateUpdate()
    {
        if (ranking.own is { Entry: not null } own) own.Object.ActiveSelf = ranking.Get<Clip>()!.Enabled = !ranking.IsOwnSeen;
    }

    private static RankingEntry Entry(string key, int position, string? name, string? icon, int members, int trophies, bool isOwn) =>
        new(key, position, name ?? "", trophies) { Picture = ClansUtils.GetFlagPath(icon), Detail = ClansUtils.GetMemberCount(members), IsOwn = isOwn };
}

/// <summary>One clan among the best; those farther down have no number.</summary>
public sealed class ClanRank : RankingRow
{
    /// <summary>Every second pennant is lighter.</summary>
    public SceneObject ImgBG = null!;

    public override void Show(RankingEntry entry)
    {
        base.Show(entry);
        if (entry.Position == 0) position!.Text = ">100";
        ImgBG.ActiveSelf = entry.Position % 2 == 1 && !entry.IsOwn;
    }
}
