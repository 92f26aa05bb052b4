/*
 * Lets a reason be picked and passes it with the member's key to ClansHandler.Kick. Confirming
 * also closes the member's details window; cancelling only closes this one.
 */
using Ostrel.Engine.Ui;
using Ostrel.Game.Ui.Players;

namespace Ostrel.Game.Ui.Clans.Members;

/// <summary>The leader sees a member off, and says why. Its parameter is the member's key.</summary>
public sealed class KickMemberWindow : GameWindow<KickMemberWindow, string>
{
    public Label lblReason = null!;
    public Dropdown ReasonDropdown = null!;
    public CButton BtnConfirm = null!;
    public CButton BtnCancel = null!;

    protected override void Show()
    {
        lblReason.Text = Text("STR_REASON");
        ReasonDropdown.Options = [.. Enum.GetNames<KickFromClanRequest.KickReason>().Select(TextUtils.GetKickReason)];
        ReasonDropdown.Value = 0;
        ReasonDropdown.Caption.Text = ReasonDropdown.Options[0];
        BtnCancel.Clicked += Close;
        BtnConfirm.Clicked += () =>
        {
            Close();
            Context.WindowManager.CloseWindow(nameof(UserDetailsWindow));
            // The chosen index is cast straight to the enum, so the options must keep its order
            // and its values must run from 0 without gaps.
            ClansHandler.Kick(Param, (KickFromClanRequest.KickReason)ReasonDropdown.Value);
        };
    }
}
