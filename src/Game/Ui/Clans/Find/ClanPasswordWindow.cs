/*
 * Sends the typed password through ClansHandler.Join, by button or by the field's Entered event,
 * and stays open until the answer decides.
 */
using Ostrel.Engine.Ui;

namespace Ostrel.Game.Ui.Clans.Find;

/// <summary>Asks for the password of a clan and lets the player in.</summary>
public sealed class ClanPasswordWindow : GameWindow<ClanPasswordWindow, ClanPasswordWindow.Door>
{
    public Label infoText = null!;
    public TextInput passwordInputField = null!;
    public CButton joinButton = null!;
    public CButton cancelButton = null!;

    /// <summary>It was the wrong one.</summary>
    public void AskAgain()
    {
        infoText.Text = Text("STR_CLANS_WRONG_PASSWORD");
        passwordInputField.Value = "";
        Context.SoundManager.PlaySfx("NoEnergy");
    }

    protected override void Show()
    {
        infoText.Text = Text("STR_CLANS_PASSWORD_WINDOW_TITLE", "clanName", Param.ClanName ?? "");
        joinButton.Clicked += Join;
        passwordInputField.Entered += Join;
        cancelButton.Clicked += Close;
    }

    /// <summary>
    /// Passes itself along: a wrong password calls AskAgain, while any other reply or a refused
    /// request closes the window. After a failed request it stays open.
    /// </summary>
    private void Join() => ClansHandler.Join(Param.ClanKey, passwordInputField.Value, this);

    public sealed record Door(string ClanKey, string? ClanName);
}
