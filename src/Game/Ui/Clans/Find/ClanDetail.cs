namespace Ostrel.Game.Ui.Clans.Find;

/// <summary>One clan among those to join.</summary>
public sealed class ClanDetail : UiComponent
{
    private ClanOverview clan = null!;

    public Label Name = null!;
    public Label CountryTxt = null!;
    public Label MemberCount = null!;
    public Label Trophies = null!;
    public SceneObject PasswordImage = null!;
    public Image Icon = null!;
    public CButton JoinBtn = null!;
    public CButton InfoBtn = null!;

    /// <summary>Every second board is lighter.</summary>
    public SceneObject ImgBG = null!;

    /// <param name="shown">The clan.</param>
    /// <param name="position">In the list, which is in no order that players care for.</param>
    public void Show(ClanOverview shown, int position)
    {
        clan = shown;
        Name.Text = clan.Name ?? "";
        ShowCountry();
        MemberCount.Text = ClansUtils.GetMemberCount(clan.MemberCount);
        Trophies.Text = TextUtils.GetNumberWithSpacing(clan.Trophies);
        PasswordImage.ActiveSelf = clan.UsePassword;
        Icon.Sprite = ClansUtils.GetFlag(clan.Icon);
        ImgBG.ActiveSelf = position % 2 == 1;
        InfoBtn.Object.Name = $"ClanInfo_{position}";
        JoinBtn.Object.Name = $"BtnJoin_{position}";
        JoinBtn.SetGrey(ClansUtils.IsFull(clan.MemberCount));
    }

    /// <summary>In the player's language, if it is a land of the game.</summary>
    public void ShowCountry()
    {
        CountryTxt.Text = TextUtils.Translate(clan.Country);
        CountryTxt.Object.ActiveSelf = CountryTxt.Text.Length > 0;
    }

    protected override void OnCreated()
    {
        InfoBtn.Clicked += () => ClanInfoWindow.Open(clan.Key!);
        JoinBtn.Clicked += () =>
        {
            if (ClansUtils.IsFull(clan.MemberCount)) ClansUtils.JoinClanError("clanFull");
            else ClansHandler.Join(clan.Key!, clan.Name, clan.UsePassword);
        };
    }
}
