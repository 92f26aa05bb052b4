using Ostrel.Frame.Core;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game.Sdk.Social;
using Ostrel.Logic.Protocol;
using static Ostrel.Game.Sdk.Social.SocialLoginFlow;

namespace Ostrel.Game.Ui.Home.Moving;

/// <summary>Says what it is good for to link the profile to an account elsewhere, and does it.</summary>
public sealed class FacebookLoginWindow : GameWindow<FacebookLoginWindow, FacebookLoginWindow.FacebookLoginParams?>
{
    public CButton BtnLogin = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        BtnBack.Clicked += () =>
        {
            Close();
            Param?.OnLoginComplete?.Invoke(LoginResult.FAILED);
        };
        BtnLogin.Clicked += () =>
        {
            CloseNow();
            new SocialLoginFlow(Root.Instance, new LocalAccount(PlatformType.facebook, Root.Instance.DataSaver), OnResult).Start();
        };
    }

    private void OnResult(LoginResult result)
    {
        if (result != LoginResult.OK) return;
        if (Param is { AutoFindFriend: true }) FacebookFriendsWindow.Open();
        else UiMessageBox.OpenMessage("", Root.Instance.Text.GetText("STR_FB_LOGIN_SUCCESSFUL"), () => Param?.OnLoginComplete?.Invoke(result));
    }

    /// <param name="AutoFindFriend">His friends are shown next.</param>
    /// <param name="OnLoginComplete">Learns that he is logged in, or did not want to be.</param>
    public sealed record FacebookLoginParams(bool AutoFindFriend = false, Action<LoginResult>? OnLoginComplete = null);
}
