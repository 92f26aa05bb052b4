using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Clans.Members;

/// <summary>Tells the player that he leads his clan now, or that he has been sent away.</summary>
public sealed class ClanMessageWindow : GameWindow<ClanMessageWindow, ClanMessageWindow.ClamMsgData>
{
    public Image imgClanFlag = null!;
    public Label lblTitle = null!;
    public Label lblMsg1 = null!;
    public Label lblClanName = null!;
    public Label lblMsg2 = null!;
    public CButton BtnOK = null!;

    protected override void Show()
    {
        var (texts, message) = (Context.TextManager, Param.ClanMsg);
        if (message.ClanMsgType == "kicked")
        {
            lblTitle.Text = texts.GetText("STR_WARNING");
            lblMsg1.Text = texts.GetText("STR_YOU_HAVE_BEEN_KICKED");
            lblMsg2.Text = texts.GetText("STR_DUE_TO", "reason", TextUtils.GetKickReason(message.KickReason));
        }

        lblClanName.Text = message.ClanName ?? "";
        imgClanFlag.Sprite = ClansUtils.GetFlag(message.ClanIcon);
        BtnOK.Clicked += () =>
        {
            Param.OnOK?.Invoke();
            Close();
        };
    }

    /// <param name="ClanMsg">The letter.</param>
    /// <param name="OnOK">The player has read it.</param>
    public sealed record ClamMsgData(ClanMessage ClanMsg, Action? OnOK = null);
}
