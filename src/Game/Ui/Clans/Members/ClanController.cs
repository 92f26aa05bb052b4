using Ostrel.Engine.Ui;
using Ostrel.Game.Ui.Players;

namespace Ostrel.Game.Ui.Clans.Members;

/// <summary>A clan with its flag, its words and its members, the player's own one or another.</summary>
public sealed class ClanController : UiComponent
{
    private const int BedsInView = 6;
    private const float BetweenBlankets = 0.04f;

    /// <summary>The blankets have been pulled up, which is shown only once.</summary>
    private bool isMade;

    public Label NameTxt = null!;
    public Label TrophiesTxt = null!;
    public Label DescriptionTxt = null!;

    /// <summary>The patch on which the description stands.</summary>
    public SceneObject words = null!;

    public Label MemberCountTxt = null!;
    public Image ImgClanFlag = null!;
    public SceneObject ImgPasswordProtected = null!;
    public PooledList MembersContainer = null!;

    /// <summary>The members stand in the order in which the server sent them.</summary>
    public void Show(Clan clan)
    {
        NameTxt.Text = clan.Name ?? "";
        DescriptionTxt.Text = TextUtils.Translate(clan.Description);
        words.ActiveSelf = DescriptionTxt.Text.Length > 0;
        TrophiesTxt.Text = TextUtils.GetNumberWithSpacing(ClansUtils.GetClanTrophies(clan.Members));
        MemberCountTxt.Text = ClansUtils.GetMemberCount(clan.Members.Count);
        ImgClanFlag.Sprite = ClansUtils.GetFlag(clan.Icon);
        ImgPasswordProtected.ActiveSelf = clan.UsePassword;
        var isLeader = clan.Leader == Root.Instance.Session.UserKey;
        var position = 0;
        MembersContainer.Show(clan.Members, (row, member) =>
        {
            var bed = row.Get<ClanMember>()!;
            bed.FillClanMember(++position, member, clan, () => UserDetailsWindow.Open(new(member, FromClan: true, isLeader)));
            if (!isMade && position <= BedsInView) bed.PullUp(position * BetweenBlankets);
        });
        if (!isMade) Root.Instance.Sound.PlaySfx("Cloth");
        isMade = true;
    }

    /// <summary>The chest is out of reach again: nobody counts victories any more.</summary>
    public void HideVictories()
    {
        foreach (var member in MembersContainer.Object.AllInChildren<ClanMember>(includeInactive: true)) member.victories.ActiveSelf = false;
    }

    protected override void OnCreated() => Event.Register(OnUiEvent);

    protected override void OnDestroyed() => Event.Unregister(OnUiEvent);

    private void OnUiEvent(Event happened)
    {
        if (happened.Type != Types.PlayerNameChanged) return;
        var playerId = Root.User.Id;
        foreach (var member in MembersContainer.Object.AllInChildren<ClanMember>(includeInactive: true))
        {
            if (member.MemberId == playerId) member.txtName.Text = happened.Param ?? "";
        }
    }
}
