using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Protocol;

/// <summary>Introduces the client; the reply carries the whole profile.</summary>
[ServerMethod("user_info")]
public sealed record UserInfoRequest(string ClientVersion, string ClientBundleCode, string Platform, string DeviceModel, bool Test)
    : ActionRequest<EmptyResponse>;

[ServerMethod("get_experiments")]
public sealed record GetExperimentsRequest(IReadOnlyList<string> Experiments) : ActionRequest<GetExperimentsResponse>;

public sealed record GetExperimentsResponse : ActionResponse
{
    /// <summary>Feature flag to its value.</summary>
    public required Dictionary<string, bool> Experiments { get; set; }
}

/// <summary>Asks for the whole profile again.</summary>
[ServerMethod("refresh")]
public sealed record RefreshRequest : ActionRequest<EmptyResponse>;

[ServerMethod("check_agreement")]
public sealed record CheckAgreementRequest : ActionRequest<CheckAgreementResponse>;

public sealed record CheckAgreementResponse : ActionResponse
{
    [JsonPropertyName("timestamp")]
    public required long AgreementTimeStamp { get; set; }
}

[ServerMethod("privacy_policy_update")]
public sealed record UpdatePrivacyPolicy(IReadOnlyDictionary<string, bool> Services) : ActionRequest<EmptyResponse>;

[ServerMethod("update_profile")]
public sealed record UpdateUserAvatarRequest(string? UserNick, string? BodyId, IReadOnlyDictionary<string, string> SpriteOptions)
    : ActionRequest<UpdateUserAvatarResponse>
{
    public string? UserId { get; init; }

    /// <summary>A <see cref="PhotoChoice"/>; empty takes the photo down, null leaves it.</summary>
    [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
    public string? ProfilePhotoUrl { get; init; }
}

public sealed record UpdateUserAvatarResponse : ActionResponse
{
    /// <summary>"OK" or absent when the name was taken over, else why it was not.</summary>
    public string? UserNick { get; set; }

    [JsonIgnore]
    public bool NickRejected => UserNick is not (null or "OK");
}

[ServerMethod("abandon_profile")]
public sealed record AbandonProfileRequest : ActionRequest<EmptyResponse>;

[ServerMethod("facebook_login", Secret = true)]
public sealed record FacebookLoginRequest(string AccountId, string AccessToken, string Overwrite) : ActionRequest<ExternalAccountLoginResponse>;

/// <summary>"Overwrite" is empty at first, then "True" to keep the current profile or "False" to take the linked one.</summary>
[ServerMethod("external_account_login", Secret = true)]
public sealed record SocialPlatformLoginRequest(string AccountType, string AccountId, string Overwrite) : ActionRequest<ExternalAccountLoginResponse>;

/// <summary>The members' names are the account types on the line.</summary>
[System.Diagnostics.CodeAnalysis.SuppressMessage("Naming", "CA1708", Justification = "The names travel as they are.")]
public enum PlatformType
{
    googleplaygames,
    gamecenter,
    facebook,
}

public sealed record ExternalAccountLoginResponse : ActionResponse
{
    /// <summary>The profile to change to; empty when the current one stays.</summary>
    public string UseKey { get; set; } = "";

    public string UseSessionKey { get; set; } = "";
    public string UserType { get; set; } = "";

    [JsonPropertyName("lastResponseKey")]
    public int LastResponseKey { get; set; }

    /// <summary>The account belongs to another profile: the player chooses between the two.</summary>
    public bool NeedsDecision { get; set; }

    public UserInfo? PreviousUserInfo { get; set; }
}

[ServerMethod("external_account_logout")]
public sealed record ExternalAccountLogoutRequest(string AccountType) : ActionRequest<EmptyResponse>;

[ServerMethod("recover_account", Secret = true)]
public sealed record RecoverAccountRequest(string AccountId, string RecoveryToken) : ActionRequest<RecoverAccountResponse>;

public sealed record RecoverAccountResponse : ActionResponse
{
    public string? Error { get; set; }
    public string? UseKey { get; set; }
    public string? UseSessionKey { get; set; }
    public int LastResponseKey { get; set; }
}

[ServerMethod("register_for_notifications")]
public sealed record RegisterForNotificationsRequest(string Platform, string DeviceToken) : ActionRequest<EmptyResponse>;

[ServerMethod("friend_invite")]
public sealed record FriendInviteRequest : ActionRequest<EmptyResponse>;

[ServerMethod("accept_invite")]
public sealed record AcceptInviteRequest(string Inviter) : ActionRequest<EmptyResponse>;

[ServerMethod("get_user_details")]
public sealed record GetUserDetailsRequest(string Key) : ActionRequest<GetUserDetailsResponse>;

public sealed record GetUserDetailsResponse : ActionResponse
{
    public UserInfo? Info { get; set; }
}

[ServerMethod("find_facebook_friends")]
public sealed record FindFacebookFriendsRequest : ActionRequest<FindFacebookFriendsResponse>
{
    protected override FindFacebookFriendsResponse Parse(JsonElement detail)
    {
        var response = base.Parse(detail);
        if (response.ResponseCode != FindFacebookFriendsResponse.RESPONSE_CODE_OK)
            return response with { Friends = null };
        return response.Friends is null ? throw new JsonException("The reply lacks \"friends\"") : response;
    }
}

public sealed record FindFacebookFriendsResponse : ActionResponse
{
    public const int RESPONSE_CODE_OK = 0;
    public const int RESPONSE_CODE_FACEBOOK_LOGIN_REQUIRED = 1;
    public const int RESPONSE_CODE_FACEBOOK_TOKEN_EXPIRED = 2;

    [JsonIgnore(Condition = JsonIgnoreCondition.Never), JsonRequired]
    public override int ResponseCode { get; set; }

    /// <summary>Null unless the code is <see cref="RESPONSE_CODE_OK"/>.</summary>
    public List<UserInfo>? Friends { get; set; }

    /// <summary>By key: when each friend was here last, in Unix milliseconds.</summary>
    public Dictionary<string, long> Seen { get; set; } = [];

    /// <summary>Who would like to become a friend.</summary>
    public List<UserInfo> Knocking { get; set; } = [];
}

[ServerMethod("update_tutorial")]
public sealed record UpdateTutorialRequest(IReadOnlyDictionary<string, bool> Tutorial) : ActionRequest<EmptyResponse>;

[ServerMethod("apply_cheat")]
public sealed record ApplyCheatRequest(bool UnlockContent, string? TestMissionParty, string? TestMissionId, int TestUnitStars)
    : ActionRequest<EmptyResponse>;

[ServerMethod("cancel_vip")]
public sealed record CancelVipSubsRequest : ActionRequest<EmptyResponse>;

[ServerMethod("empty")]
public sealed record EmptyRequest : ActionRequest<EmptyResponse>;
