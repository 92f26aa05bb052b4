/*
 * Asks the server for the friends and lists them, or leads through the login that the reply calls
 * for. LoadFriends is both the first request and the one repeated after a login: OnLogin calls it
 * again on OK. A reply code that the switch does not name leaves the window as it is.
 */
using Ostrel.Engine.Scenes;
using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game.Sdk.Social;
using Ostrel.Game.Ui.Arena.Players;
using Ostrel.Game.Ui.Rankings;
using Ostrel.Logic.Protocol;
using static Ostrel.Game.Sdk.Social.SocialLoginFlow;

namespace Ostrel.Game.Ui.Home.Moving;

/// <summary>The player's friends from elsewhere who play here too. Whoever is not linked is asked first.</summary>
public sealed class FacebookFriendsWindow : GameWindow<FacebookFriendsWindow>
{
    public RankingList FriendsScrollView = null!;
    public SceneObject LblNoFriends = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        BtnBack.Clicked += Close;
        // Hidden until a reply has come, so that nobody reads of having no friends while the
        // request still runs.
        LblNoFriends.ActiveSelf = false;
        FriendsScrollView.RowClicked += static friend => LeaderboardUtils.ShowUserDetail(friend.Key);
        LoadFriends();
    }

    private void LoadFriends() => Context.User.Actions.FindFacebookFriends(reply =>
    {
        switch (reply.ResponseCode)
        {
            case FindFacebookFriendsResponse.RESPONSE_CODE_OK:
                LblNoFriends.ActiveSelf = reply.Friends!.Count == 0;
                // The rows keep the order of the reply; place counts from 0, so the first friend
                // gets rank 1. A friend without trophies for the player's main arena gets the
                // default value.
                FriendsScrollView.Show([.. reply.Friends.Select((friend, place) =>
                    new RankingEntry(friend.Key, place + 1, friend.Name, friend.LastKnownTrophies.GetValueOrDefault(Context.User.MainArena)) { Look = friend.Customization, Vip = friend.Vip })]);
                break;
            case FindFacebookFriendsResponse.RESPONSE_CODE_FACEBOOK_LOGIN_REQUIRED:
                // AutoFindFriend stays false, so success comes back to OnLogin instead of opening
                // this window once more.
                FacebookLoginWindow.Open(new(OnLoginComplete: OnLogin));
                break;
            case FindFacebookFriendsResponse.RESPONSE_CODE_FACEBOOK_TOKEN_EXPIRED:
                new SocialLoginFlow(Root.Instance, new LocalAccount(PlatformType.facebook, Root.Instance.DataSaver), OnLogin).Start();
                break;
        }
    }).Covered();

    private void OnLogin(LoginResult result)
    {
        // Going back from the login window also counts as FAILED. Other results change nothing.
        if (result == LoginResult.OK) LoadFriends();
        else if (result == LoginResult.FAILED) UiMessageBox.OpenMessage("", Text("STR_FACEBOOK_LOGIN_REQUIRED"), Close);
    }
}
