using Ostrel.Game.Ui.Clans.Members;

namespace Ostrel.Game.Ui.Clans.Find;

/// <summary>Any clan with its members; whoever has none yet can join it. Its parameter is the clan's key.</summary>
public sealed class ClanInfoWindow : GameWindow<ClanInfoWindow, string>
{
    /// <summary>So high is the list above the button that joins.</summary>
    private const float LowerList = 312;

    public SceneObject netLoadingWheel = null!;
    public ClanController clan = null!;
    public RectTransform ScrollArea = null!;
    public CButton BtnJoin = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        BtnBack.Clicked += Close;
        ClansUtils.GetClanInfo(Param, OnClanInfoLoaded, gone: () =>
        {
            Close();
            UiMessageBox.Say("STR_CLANS_GONE");
        });
    }

    private void OnClanInfoLoaded(Clan loaded)
    {
        if (!this.Alive()) return;
        netLoadingWheel.ActiveSelf = false;
        clan.Object.ActiveSelf = true;
        clan.Show(loaded);
        if (!Context.User.IsClanUnlocked || !string.IsNullOrEmpty(Context.User.ClanKey)) return;
        ScrollArea.Size = ScrollArea.Size with { Y = LowerList };
        var isFull = ClansUtils.IsFull(loaded.Members.Count);
        BtnJoin.Object.ActiveSelf = true;
        BtnJoin.SetGrey(isFull);
        BtnJoin.Clicked += () =>
        {
            if (isFull)
            {
                ClansUtils.JoinClanError("clanFull");
                return;
            }

            // Only the section shows what comes of it.
            Context.WindowManager.CloseAllWindows();
            ClansHandler.Join(loaded.Key!, loaded.Name, loaded.UsePassword);
        };
    }
}
