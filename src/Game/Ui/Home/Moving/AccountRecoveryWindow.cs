using Ostrel.Engine.Ui;
using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Home.Moving;

/// <summary>
/// Moving to another machine: the address and the key of this profile to take along, and a door that opens with those of
/// another. The key is a secret and stands nowhere else.
/// </summary>
public sealed class AccountRecoveryWindow : GameWindow<AccountRecoveryWindow>
{
    /// <summary>Letters of a session key; behind them it has a number.</summary>
    private const int KeyLength = 32;

    public Image face = null!;
    public Label lblOwnId = null!;
    public Label lblOwnKey = null!;
    public CButton BtnCopy = null!;
    public TextInput InputIdField = null!;
    public TextInput InputTokenField = null!;
    public CButton BtnRecover = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        CustomOstrelIcon.ShowFace(face, Context.User.Customization, isPlayer: true, mayBePhoto: false);
        lblOwnId.Text = Context.User.Id;
        lblOwnKey.Text = Root.Instance.Session.SessionKey;
        BtnCopy.Clicked += () => UiHelper.Copy($"{lblOwnId.Text} {lblOwnKey.Text}", BtnCopy);
        InputIdField.Changed += OnIdChanged;
        InputTokenField.Changed += _ => Enable();
        BtnRecover.Clicked += Recover;
        BtnBack.Clicked += Close;
        Enable();
        Context.SoundManager.PlaySfx("Waves");
    }

    /// <summary>Both were copied together, and may be put in together.</summary>
    private void OnIdChanged(string text)
    {
        if (text.Trim().Split(' ') is [var id, { Length: > KeyLength } key]) (InputIdField.Value, InputTokenField.Value) = (id, key);
        Enable();
    }

    private void Enable() => BtnRecover.Enable(InputIdField.Value.Length > 0 && InputTokenField.Value.Length > 0);

    private void Recover() => Context.User.Actions.RecoverAccount(InputIdField.Value.Trim(), InputTokenField.Value.Trim(), reply =>
    {
        // Without both keys nobody would come in anywhere, not even here again.
        if (reply.Error is not null || string.IsNullOrEmpty(reply.UseKey) || string.IsNullOrEmpty(reply.UseSessionKey)) Tell("STR_ACCOUNT_RECOVERY_INCORRECT_DATA");
        else if (reply.UseKey == Root.Instance.Session.UserKey) Tell("STR_ACCOUNT_IS_THIS");
        else Context.User.Actions.GetUserDetails(reply.UseKey, details => Choose(reply, details)).Covered();
    }).Covered();

    /// <summary>Nothing is left behind before the player has seen both.</summary>
    private static void Choose(RecoverAccountResponse reply, GetUserDetailsResponse details)
    {
        Root.Instance.Sound.PlaySfx("KeyTurn");
        ExternalAccountChooseProfileWindow.Open(new()
        {
            Previous = details.Info ?? new(),
            ChooseProfileNetworkAction = static (_, answered) => answered(),
            OnProfileChosen = keptCurrent =>
            {
                if (!keptCurrent) Root.Instance.Session.ChangeUser(reply.UseKey!, reply.UseSessionKey!, reply.LastResponseKey);
            },
        });
    }

    private void Tell(string text) => UiMessageBox.OpenMessage(Text("STR_RECOVER_ACCOUNT"), Text(text));
}
