/*
 * Fills one row of a clan's member list. ClanController calls FillClanMember for each member with
 * a position counted from 1, and may then call PullUp to animate the background. It later finds
 * rows by MemberId to change a name, and hides victories on its own.
 */
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Clans.Members;

/// <summary>One member of a clan.</summary>
public sealed class ClanMember : UiComponent
{
    private const float BlanketTime = 0.22f;

    /// <summary>
    /// Replaced at each fill, while the button's handler is attached once in OnCreated, so a row
    /// filled again opens the member it shows now.
    /// </summary>
    private Action? onProfileClick;

    public Sprite OwnBlanket { get; set; } = null!;

    /// <summary>The others have them in turn.</summary>
    public List<Sprite> Blankets { get; set; } = [];

    public Label txtPosition = null!;
    public Label txtName = null!;
    public Image imgPortrait = null!;
    public Image ImgBG = null!;
    public CButton BtnProfile = null!;
    public Label MemberTrophiesTxt = null!;
    public Label MemberVictoriesTxt = null!;

    /// <summary>What the member has done for the chest, for those who help too.</summary>
    public SceneObject victories = null!;

    public SceneObject ImgLeader = null!;
    public SceneObject VipBadge = null!;
    public Image ImgOnline = null!;

    public string MemberId { get; private set; } = "";

    public void FillClanMember(int position, UserInfo member, Clan clan, Action profileClick)
    {
        var user = Root.User;
        var isOwn = member.Id == user.Id;
        (MemberId, onProfileClick) = (member.Id, profileClick);
        BtnProfile.Object.Name = $"BtnProfile_{member.Id}";
        txtPosition.Text = $"{position}.";
        txtName.Text = ClansUtils.GetName(member.Key, TextUtils.GetPlayerName(member));
        CustomOstrelIcon.ShowFace(imgPortrait, member.Customization, isOwn);
        // Others take turns by position: with three blankets, positions 1, 2, 3 and 4 get indexes
        // 1, 2, 0 and 1. Blankets must not be empty for them.
        ImgBG.Sprite = isOwn ? OwnBlanket : Blankets[position % Blankets.Count];
        ImgLeader.ActiveSelf = clan.Leader == member.Key;
        VipBadge.ActiveSelf = member.Vip && Root.Instance.Experimentation.Passes(Experimentation.VipSubscription);
        MemberTrophiesTxt.Text = TextUtils.GetNumberWithSpacing(ClansUtils.GetTrophies(member));
        // Stays 0 when an earlier condition below ends the check before TryGetValue runs.
        var count = 0;
        // Shown only in the player's own clan, while he takes part in the chest himself and this
        // member has an entry among its contributors.
        victories.ActiveSelf = clan.Key == user.ClanKey && clan.ClanChest.AmIParticipating(Root.Instance.Session.UserKey)
            && clan.ClanChest.Contributors.TryGetValue(member.Key, out count);
        MemberVictoriesTxt.Text = $"{count}";
        ImgOnline.Object.ActiveSelf = !isOwn;
        ImgOnline.Color = member.IsOnline ? ClansUtils.OnlineColor : ClansUtils.OfflineColor;
    }

    /// <summary>Bedtime: the blanket is pulled up.</summary>
    public void PullUp(float delay) =>
        ImgBG.Object.Tween(0.1f, 1, BlanketTime, part => ImgBG.Rect.LocalScale = new(part, 1, 1)).Ease(Eases.OutBack).Delay(delay);

    protected override void OnCreated() => BtnProfile.Clicked += () => onProfileClick?.Invoke();
}
