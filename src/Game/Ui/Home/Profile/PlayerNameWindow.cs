/*
 * Lets the player type a new name and sends it once Check has let the button through. Check runs
 * with each change of the field and governs both the colour and the button; Enter goes through the
 * same button, so it cannot get past that rule.
 */
using Ostrel.Engine.Ui;

namespace Ostrel.Game.Ui.Home.Profile;

/// <summary>The player says what he is called.</summary>
public sealed class PlayerNameWindow : GameWindow<PlayerNameWindow>
{
    public TextInput InputNameField = null!;
    public CButton BtnContinue = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        // Filled in before Check is attached, so the old name is not judged as a new one.
        InputNameField.Value = Context.User.Name;
        InputNameField.Changed += Check;
        InputNameField.Ended += _ => LeaveOutSpaces();
        InputNameField.Entered += () =>
        {
            LeaveOutSpaces();
            if (BtnContinue.Interactable) BtnContinue.Click();
        };
        BtnContinue.Clicked += Send;
        BtnBack.BackKeyInTutorial = true;
        BtnBack.Clicked += Close;
        BtnContinue.Enable(false);
    }

    private void LeaveOutSpaces() => InputNameField.Value = InputNameField.Value.Replace(" ", "", StringComparison.Ordinal);

    /// <summary>A name that cannot be taken is red.</summary>
    private void Check(string name)
    {
        // The present name is refused too, since sending it would change nothing.
        var isAllowed = PlayerName.IsAllowed(name) && name != Context.User.Name;
        InputNameField.Text.Color = isAllowed ? Color.White : new Color(1, 0.25f, 0.3f, 1);
        BtnContinue.Enable(isAllowed);
    }

    private void Send()
    {
        var user = Context.User;
        // Look and body go along as they are; only the name is new. After a rejection the window
        // stays open for another try.
        user.Actions.UpdateUserAvatar(InputNameField.Value, user.Customization.SpriteOptions, user.Customization.BodyId, reply =>
        {
            Event.Send(Types.PlayerNameChanged, user.Name);
            if (reply.NickRejected) UiMessageBox.Say("STR_WRONG_NICKNAME");
            else Close();
        }).Covered();
    }
}
