/*
 * Collects addresses in rows and has MailProgram write a letter for each filled one. AddRow wires
 * every row so that typing or removing runs Validate, which governs the send button, and finishing
 * an entry may add another row.
 */
using Ostrel.Engine.Ui;
using Ostrel.Game.Ui.Friends;

namespace Ostrel.Game.Ui.Home.Mail;

/// <summary>Friends are invited by letters in bottles: up to five addresses, a letter for each. It is opened with the link that stands in them.</summary>
public sealed class EmailInviteWindow : GameWindow<EmailInviteWindow, string>
{
    private const int MostRows = 5;

    private readonly List<EmailInputField> mailInputs = [];

    public SceneObject mainPanelRT = null!;
    public CButton BtnSendInvite = null!;

    /// <summary>To the friends who play already.</summary>
    public CButton BtnFind = null!;

    public CButton BtnBack = null!;

    protected override void Show()
    {
        AddRow();
        BtnSendInvite.Clicked += Send;
        BtnFind.Clicked += static () => FacebookFriendsWindow.Open();
        BtnBack.Clicked += Close;
        Validate();
    }

    private void AddRow()
    {
        var row = Context.ResourceManager.LoadTemplate("Prefabs/Ui/Components/Home/Bottle")!.Make(mainPanelRT).Get<EmailInputField>()!;
        // Only the first row is made while the list is empty, and it cannot be removed. The list
        // therefore never runs empty, and mailInputs[^1] below has a row to look at.
        row.BtnRemove.Object.ActiveSelf = mailInputs.Count > 0;
        row.BtnRemove.Clicked += () =>
        {
            // The row leaves the list before Validate runs, so a wrong address in it no longer
            // blocks sending.
            mailInputs.Remove(row);
            row.Object.Destroy();
            Validate();
        };
        row.InputEmail.Changed += _ => Validate();
        row.InputEmail.Ended += _ =>
        {
            row.ShowWarning();
            // A new row appears only when the last one is filled, and none after the fifth.
            if (mailInputs.Count < MostRows && mailInputs[^1].InputEmail.Value.Length > 0) AddRow();
        };
        mailInputs.Add(row);
    }

    private void Validate()
    {
        // Blank rows are ignored: two valid addresses and a blank one can be sent, but one wrong
        // address among them disables the button.
        var written = mailInputs.Where(static row => row.InputEmail.Value.Length > 0).ToList();
        BtnSendInvite.Enable(written.Count > 0 && written.TrueForAll(static row => row.IsValid));
    }

    private void Send()
    {
        var body = Text("STR_SOCIAL_MESSAGE_SHARE", "name", Context.User.Name.Length > 0 ? Context.User.Name : Context.User.Id, "link", Param);
        // ToList makes the query run to its end. Without it, Contains would stop at the first
        // success and the remaining letters would not be written.
        var wereWritten = mailInputs.Where(static row => row.InputEmail.Value.Length > 0)
            .Select(row => MailProgram.Write(row.InputEmail.Value, Text("STR_SOCIAL_MESSAGE_SUBJECT"), body)).ToList();
        if (wereWritten.Contains(true))
        {
            Context.SoundManager.PlaySfx("Whale");
            Context.User.Actions.FriendInvite();
        }
        else
        {
            UiMessageBox.Say("STR_NO_MAIL_PROGRAM");
        }
    }
}

/// <summary>One address.</summary>
public sealed class EmailInputField : UiComponent
{
    public TextInput InputEmail = null!;
    public CButton BtnRemove = null!;
    public SceneObject LblWrongEmail = null!;

    public bool IsValid => MailProgram.VerifyEmailAddress(InputEmail.Value);

    public void ShowWarning() => LblWrongEmail.ActiveSelf = InputEmail.Value.Length > 0 && !IsValid;
}
