/*
 * Runs a login with an outside account and reports the outcome through onResult. Start logs in and
 * asks the server without a choice; OnAnswer then opens the window for choosing a profile, shows a
 * message, or finishes. The choice goes out as a second request through Ask, and Follow acts on
 * the reply it is given. Fail logs the account out before it reports.
 */
using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game.Ui.Home.Moving;
using Ostrel.Logic.Protocol;

namespace Ostrel.Game.Sdk.Social;

/// <summary>Links the profile to an account elsewhere, once. If that has a profile already, the player chooses between the two.</summary>
public sealed class SocialLoginFlow(Root root, ISocialAccount account, Action<SocialLoginFlow.LoginResult> onResult)
{
    public enum LoginResult
    {
        FAILED = 0,

        /// <summary>The game goes on with another profile.</summary>
        OTHER_ACCOUNT_LOADED = 1,

        /// <summary>The current profile stays, and is linked now.</summary>
        OK = 2,
    }

    public void Start()
    {
        var cover = new Cover();
        account.Login(success =>
        {
            cover.Dispose();
            if (!success) Fail();
            else Ask(keepCurrent: null, OnAnswer).Finally(end =>
            {
                // An answered request is left to OnAnswer to report; any other end would leave the
                // listener without a result.
                if (end != RequestEnd.Answered) Fail();
            });
        });
    }

    /// <summary>
    /// Null asks without a choice; true or false carries the player's decision. The session must
    /// have a user, else this throws. Only Facebook logins send the access token along.
    /// </summary>
    private SentRequest Ask(bool? keepCurrent, Action<ExternalAccountLoginResponse> answered)
    {
        var actions = root.Session.User!.Actions;
        var request = (account.Type, keepCurrent) switch
        {
            (PlatformType.facebook, null) => actions.FacebookLogin(account.UserId, account.AccessToken, answered),
            (PlatformType.facebook, { } keep) => actions.FacebookLogin(account.UserId, account.AccessToken, keep, answered),
            (_, null) => actions.SocialPlatformLogin(account.Type, account.UserId, answered),
            (_, { } keep) => actions.SocialPlatformLogin(account.Type, account.UserId, keep, answered),
        };
        return request.Covered();
    }

    private void Fail()
    {
        account.Logout();
        onResult(LoginResult.FAILED);
    }

    private void OnAnswer(ExternalAccountLoginResponse reply)
    {
        if (reply is { NeedsDecision: true, PreviousUserInfo: { } previous })
        {
            // Shared by both callbacks below: it starts as the first reply and is replaced by the
            // reply to the choice, so that Follow uses the keys that came with the decision.
            var answer = reply;
            ExternalAccountChooseProfileWindow.Open(new()
            {
                Previous = previous,
                Question = "STR_FACEBOOK_PROFILE_CHOOSE_QUESTION",
                ChooseProfileNetworkAction = (current, answered) => Ask(current, choice =>
                {
                    answer = choice;
                    answered();
                }),
                OnProfileChosen = _ => Follow(answer),
            });
        }
        else if (reply.UseKey.Length > 0)
        {
            // The user type only picks the text; Follow runs when the message box calls back.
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
            Fail();
        }
        else
        {
            // Reported before the change, so the listener is called ahead of ChangeUser.
            onResult(LoginResult.OTHER_ACCOUNT_LOADED);
            root.Session.ChangeUser(reply.UseKey, reply.UseSessionKey, reply.LastResponseKey);
        }
    }
}
