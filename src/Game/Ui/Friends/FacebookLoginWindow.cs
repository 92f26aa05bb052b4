using Ostrel.Engine.Ui;
using static Ostrel.Game.Ui.Friends.SocialLoginFlow;

namespace Ostrel.Game.Ui.Friends;

/// <summary>The cloakroom: whoever leaves a name and a password there finds his profile from any computer.</summary>
public sealed class FacebookLoginWindow : GameWindow<FacebookLoginWindow, FacebookLoginWindow.FacebookLoginParams?>
{
    /// <summary>How long the elephant nods.</summary>
    private const float NodTime = 0.6f;

    /// <summary>One of these three is seen: whoever is not known yet, who is logged in, and who wants another password.</summary>
    public SceneObject ask = null!;
    public SceneObject known = null!;
    public SceneObject change = null!;

    public TextInput InputName = null!;
    public TextInput InputWord = null!;
    public CButton BtnShowWord = null!;
    public CButton BtnLogin = null!;
    public CButton BtnNew = null!;

    public Label LblName = null!;
    public CButton BtnNewWord = null!;
    public CButton BtnLogout = null!;
    public CButton BtnFriends = null!;

    public TextInput InputOldWord = null!;
    public TextInput InputNewWord = null!;
    public CButton BtnShowNewWord = null!;
    public CButton BtnKeepWord = null!;
    public CButton BtnChangeWord = null!;

    /// <summary>What is wrong hangs below what was written: the name or the old word on the tag, the word in the ear.</summary>
    public SceneObject LblWrongTag = null!;
    public Label tagReason = null!;
    public SceneObject LblWrong = null!;
    public Label reason = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        InputWord.IsSecret = InputOldWord.IsSecret = InputNewWord.IsSecret = true;
        if (PlayerName.IsAllowed(Context.User.Name)) InputName.Value = Context.User.Name;
        foreach (var field in (TextInput[])[InputName, InputWord, InputOldWord, InputNewWord]) field.Changed += _ => Complain(null);
        BtnShowWord.Clicked += () => InputWord.IsSecret = !InputWord.IsSecret;
        BtnShowNewWord.Clicked += () => InputNewWord.IsSecret = !InputNewWord.IsSecret;

        BtnLogin.Clicked += () => Say("login");
        BtnNew.Clicked += () => Say("new");
        BtnNewWord.Clicked += () => ShowOnly(change);
        BtnKeepWord.Clicked += () => ShowOnly(known);
        BtnChangeWord.Clicked += ChangeWord;
        BtnLogout.Clicked += AskToLeave;
        BtnFriends.Clicked += () =>
        {
            CloseNow();
            FacebookFriendsWindow.Open();
        };
        BtnBack.Clicked += () =>
        {
            Close();
            Param?.OnLoginComplete?.Invoke(LoginResult.FAILED);
        };

        // His own game runs on this computer alone, where others may play too.
        var about = Param is { IsForFriends: true } ? "STR_ACCOUNT_ABOUT_FRIENDS" : Root.Instance.ServerController.IsJoined ? "STR_ACCOUNT_ABOUT" : "STR_ACCOUNT_ABOUT_HOME";
        ask.Child("about")!.Get<TextExt>()!.SetTextId(about, Context.TextManager);
        ShowOnly(ask);
        Context.SoundManager.PlaySfx("HatBox");
        FriendsLine.Ask("me", null, answer =>
        {
            if (answer.Name is not { } name || !this.Alive()) return;
            LblName.Text = name;
            ShowOnly(known);
        });
    }

    private void ShowOnly(SceneObject group)
    {
        foreach (var other in (SceneObject[])[ask, known, change]) other.ActiveSelf = other == group;
        Complain(null);
    }

    private void Say(string path)
    {
        var name = InputName.Value.Trim();
        if (name.Length == 0) Understands(new() { Error = "STR_ACCOUNT_NAME_MISSING" });
        else FriendsLine.Ask(path, new { name, password = InputWord.Value }, OnAnswer);

        void OnAnswer(FriendsLine.Answer answer)
        {
            if (Understands(answer)) new SocialLoginFlow(Root.Instance, answer.Name!, answer.Proof!, OnResult, Param?.Platform ?? PlatformType.facebook).Start();
        }
    }

    /// <summary>The new one counts when the game server has locked out everybody who came in with the old one.</summary>
    private void ChangeWord() => FriendsLine.Ask("password", new { password = InputOldWord.Value, next = InputNewWord.Value }, answer =>
    {
        if (!Understands(answer)) return;
        Context.User.Actions.FacebookLogin(answer.Name!, answer.Proof!, _ =>
        {
            InputOldWord.Value = InputNewWord.Value = "";
            ShowOnly(known);
            UiMessageBox.Say("STR_ACCOUNT_CHANGED");
        }).Covered();
    });

    private bool Understands(FriendsLine.Answer answer)
    {
        if (!this.Alive()) return false;
        Complain(answer.Error);
        View.Animator?.SetTrigger(answer.Error is null ? "Remember" : "Wrong");
        Context.SoundManager.PlaySfx(answer.Error is null ? "Trumpet" : "NoEnergy");
        return answer.Error is null;
    }

    private void Complain(string? error)
    {
        var isAboutTag = error?.StartsWith("STR_ACCOUNT_NAME", StringComparison.Ordinal) == true || (error == "STR_ACCOUNT_WRONG" && change.ActiveSelf);
        (LblWrongTag.ActiveSelf, LblWrong.ActiveSelf) = (isAboutTag, error is not null && !isAboutTag);
        if (error is not null) (isAboutTag ? tagReason : reason).Text = Text(error);
    }

    private void AskToLeave() => UiMessageBox.OpenYesNoMessage(Text("STR_PLATFORM_LOGOUT_CONFIRMATION"), () => Context.User.Actions.ExternalAccountLogout("fb", static _ => Root.Instance.Restart()).Covered());

    private void OnResult(LoginResult result)
    {
        if (result != LoginResult.OK) return;
        Event.Send(Types.PlayerNameChanged, Context.User.Name);
        StartTask(Leave());

        IEnumerator<Wait> Leave()
        {
            yield return Wait.Seconds(NodTime);
            CloseNow();
            if (Param is { AutoFindFriend: true }) FacebookFriendsWindow.Open();
            else UiMessageBox.OpenMessage("", Text("STR_FB_LOGIN_SUCCESSFUL"), () => Param?.OnLoginComplete?.Invoke(result));
        }
    }

    /// <param name="AutoFindFriend">His friends are shown next.</param>
    /// <param name="OnLoginComplete">Learns that he is logged in, or did not want to be.</param>
    /// <param name="Platform">Whose account the link was about that has led here.</param>
    /// <param name="IsForFriends">He is on his way to them, perhaps invited.</param>
    public sealed record FacebookLoginParams(
        bool AutoFindFriend = false, Action<LoginResult>? OnLoginComplete = null, PlatformType Platform = PlatformType.facebook, bool IsForFriends = false);
}
