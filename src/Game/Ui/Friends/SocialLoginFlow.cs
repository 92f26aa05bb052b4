using Ostrel.Game.Ui.Home.Moving;

namespace Ostrel.Game.Ui.Friends;

/// <summary>Shows the game server that the player is logged into an account, and links his profile to it. If that has a profile already, the player chooses between the two.</summary>
/// <param name="account">Its name.</param>
/// <param name="proof">That he knows its password.</param>
/// <param name="onResult">Hears how it ended.</param>
/// <param name="platform">What the player calls it. It is the same account.</param>
public sealed class SocialLoginFlow(Root root, string account, string proof, Action<SocialLoginFlow.LoginResult> onResult, PlatformType platform = PlatformType.facebook)
{
    public enum LoginResult
    {
        FAILED = 0,

        /// <summary>The game goes on with another profile.</summary>
        OTHER_ACCOUNT_LOADED = 1,

        /// <summary>The current profile stays, and is linked now.</summary>
        OK = 2,
    }

    public void Start() => Ask(keepCurrent: null, OnAnswer).Finally(end =>
    {
        if (end != RequestEnd.Answered) onResult(LoginResult.FAILED);
    });

    private SentRequest Ask(bool? keepCurrent, Action<ExternalAccountLoginResponse> answered)
    {
        var actions = root.Session.User!.Actions;
        var asked = (platform, keepCurrent) switch
        {
            (PlatformType.facebook, { } keep) => actions.FacebookLogin(account, proof, keep, answered),
            (PlatformType.facebook, null) => actions.FacebookLogin(account, proof, answered),
            (_, { } keep) => actions.SocialPlatformLogin(platform, proof, keep, answered),
            _ => actions.SocialPlatformLogin(platform, proof, answered),
        };
        return asked.Covered();
    }

    private void OnAnswer(ExternalAccountLoginResponse reply)
    {
        if (reply is { NeedsDecision: true, PreviousUserInfo: { } previous })
        {
            var answer = reply;
            WindowController? choice = null;
            choice = ExternalAccountChooseProfileWindow.Open(new()
            {
                Previous = previous,
                Question = "STR_FACEBOOK_PROFILE_CHOOSE_QUESTION",
                ChooseProfileNetworkAction = (current, answered) => Ask(current, chosen =>
                {
                    answer = chosen;
                    answered();
                }).Finally(end =>
                {
                    // His password was changed meanwhile, and nothing else would close the window.
                    if (end != RequestEnd.Refused) return;
                    choice?.Close();
                    onResult(LoginResult.FAILED);
                }),
                OnProfileChosen = _ => Follow(answer),
            });
        }
        else if (reply.UseKey.Length > 0)
        {
            UiMessageBox.OpenMessage("", root.Text.GetText(reply.UserType == "new" ? "STR_FACEBOOK_NEW_USER_CREATED" : "STR_FACEBOOK_OLD_PROFILE_FOUND"), () => Follow(reply));
        }
        else
        {
            onResult(LoginResult.OK);
        }
    }

    /// <summary>To the profile that the server names, or nowhere. Without both keys nobody would come in there.</summary>
    private void Follow(ExternalAccountLoginResponse reply)
    {
        if (reply.UseKey.Length == 0)
        {
            onResult(LoginResult.OK);
        }
        else if (reply.UseSessionKey.Length == 0)
        {
            onResult(LoginResult.FAILED);
        }
        else
        {
            onResult(LoginResult.OTHER_ACCOUNT_LOADED);
            root.Session.ChangeUser(reply.UseKey, reply.UseSessionKey, reply.LastResponseKey);
        }
    }
}
