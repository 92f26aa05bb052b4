/*
 * Pairs the clan calls to the server with their replies: ServerMethod gives the name of the call,
 * and the type argument of ActionRequest gives the type of the reply. Founding, editing and
 * joining report their outcome as a string from ClanResults, so a reply that arrives may still be
 * a no. Replies that implement IServerTimed convert the server's times in their own objects
 * through ToLocalTime. Chat messages are tied to donations by their index.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Protocol;

/// <summary>
/// Secret is set here, on editing and on joining: the three clan requests that carry a password.
/// </summary>
[ServerMethod("create_clan", Secret = true)]
public sealed record CreateClanRequest(string Name, string Icon, string Description, string? Password) : ActionRequest<CreateClanResponse>
{
    /// <summary>
    /// Not a constructor parameter, so whoever builds the request has to set it in an initializer,
    /// or it stays null.
    /// </summary>
    public string? Country { get; init; }
}

public sealed record CreateClanResponse : ActionResponse
{
    /// <summary>One of <see cref="ClanResults"/>.</summary>
    public string CreateResult { get; set; } = "";
}

/// <summary>No password opens the clan.</summary>
[ServerMethod("edit_clan", Secret = true)]
public sealed record EditClanRequest(string Icon, string Description, string? Password) : ActionRequest<EditClanResponse>;

public sealed record EditClanResponse : ActionResponse
{
    /// <inheritdoc cref="CreateClanResponse.CreateResult"/>
    public string EditResult { get; set; } = "";
}

[ServerMethod("join_clan", Secret = true)]
public sealed record JoinClanRequest(string Key, string? Password) : ActionRequest<JoinClanResponse>;

public sealed record JoinClanResponse : ActionResponse
{
    /// <inheritdoc cref="CreateClanResponse.CreateResult"/>
    public string JoinResult { get; set; } = "";
}

[ServerMethod("leave_clan")]
public sealed record LeaveClanRequest : ActionRequest<EmptyResponse>;

[ServerMethod("find_clan")]
public sealed record FindClanRequest(string? Query, string? Country, int MinTrophies, int MaxTrophies, int MinSize, int MaxSize)
    : ActionRequest<FindClanResponse>;

public sealed record FindClanResponse : ActionResponse
{
    /// <summary>
    /// A reply without this member fails to parse instead of passing for a search that found
    /// nothing.
    /// </summary>
    [JsonRequired]
    public List<ClanOverview> Clans { get; set; } = [];
}

[ServerMethod("get_suggested_clans")]
public sealed record GetSuggestedClansRequest : ActionRequest<GetSuggestedClansResponse>;

public sealed record GetSuggestedClansResponse : ActionResponse
{
    [JsonRequired]
    public List<ClanOverview> Clans { get; set; } = [];
}

/// <summary>
/// The short form for lists: it counts the members where Clan names them. Its key goes into
/// GetClanInfoRequest to fetch the whole clan.
/// </summary>
public sealed record ClanOverview
{
    public string? Key { get; set; }
    public string? Country { get; set; }
    public string? Icon { get; set; }
    public string? Name { get; set; }
    public required int MemberCount { get; set; }
    public required int Trophies { get; set; }
    public required bool UsePassword { get; set; }
}

[ServerMethod("get_clan_info", Silent = true)]
public sealed record GetClanInfoRequest(string Key) : ActionRequest<GetClanInfoResponse>;

public sealed record GetClanInfoResponse : ActionResponse, IServerTimed
{
    /// <summary>Null when the server refused.</summary>
    [JsonRequired]
    public Clan? Clan { get; set; }

    public void ToLocalTime(ServerClock clock) => Clan?.ClanChest.ToLocalTime(clock);
}

[ServerMethod("get_clan_chat", Silent = true)]
public sealed record GetClanChatRequest : ActionRequest<GetClanChatResponse>;

public sealed record GetClanChatResponse : ActionResponse, IServerTimed
{
    [JsonRequired]
    public List<ClanChatMessage> Messages { get; set; } = [];

    [JsonRequired]
    public long LastUpdateTimestamp { get; set; }

    /// <summary>
    /// Changes the messages in the list themselves, so it must run once per reply.
    /// LastUpdateTimestamp is left as the server sent it.
    /// </summary>
    public void ToLocalTime(ServerClock clock)
    {
        foreach (var message in Messages) message.Created = clock.ToLocalTime(message.Created);
    }
}

public sealed record ClanChatMessage
{
    public const string PlainText = "plain_text";
    public const string LocalizedMessage = "localized_message";
    /// <summary>
    /// CardRequest.Of reads the payload of such a message. It does not look at the type, so compare
    /// that first.
    /// </summary>
    public const string CardRequest = "card_request";

    [JsonPropertyName("senderUserProfileKey")]
    public string? SenderKey { get; set; }

    /// <summary>Names the message when cards are donated for it.</summary>
    public required int Index { get; set; }

    public required DateTimeOffset Created { get; set; }
    public string? Type { get; set; }
    public string? Name { get; set; }

    /// <summary>Its form depends on the type.</summary>
    public JsonElement Payload { get; set; }
}

[ServerMethod("send_clan_chat_message", Silent = true)]
public sealed record SendClanChatMessageRequest(string Text) : ActionRequest<EmptyResponse>;

/// <summary>The role is the name of a <see cref="Clan.Role"/>.</summary>
[ServerMethod("assign_clan_role")]
public sealed record AssignClanRoleRequest(string MemberKey, string Role) : ActionRequest<EmptyResponse>;

[ServerMethod("resign_clan_role")]
public sealed record ResignClanRoleRequest : ActionRequest<EmptyResponse>;

/// <summary>The reason is the name of a <see cref="KickReason"/>.</summary>
[ServerMethod("kick_from_clan")]
public sealed record KickFromClanRequest(string Kick, string Reason) : ActionRequest<EmptyResponse>
{
    /// <summary>
    /// The request carries the reason as text, so renaming a member changes what the server
    /// receives.
    /// </summary>
    public enum KickReason
    {
        INACTIVITY,
        ABUSIVE,
        PERFORMANCE,
    }
}

[ServerMethod("request_cards")]
public sealed record RequestCardsRequest(string Card) : ActionRequest<EmptyResponse>;

/// <summary>
/// MessageIndex is the Index that the chat message itself carries, not its place in the Messages
/// list.
/// </summary>
[ServerMethod("donate_cards")]
public sealed record DonateCardsRequest(int MessageIndex) : ActionRequest<EmptyResponse>;

[ServerMethod("claim_clan_chest", DelaysWorldChange = true)]
public sealed record ClaimClanChestRequest : ActionRequest<ClaimClanChestResponse>;

public sealed record ClaimClanChestResponse : ActionResponse
{
    /// <summary>
    /// Null when the reply brings none, unlike the chest and quest replies, which start with a new
    /// Reward; check before use.
    /// </summary>
    public Reward? Reward { get; set; }
}

/// <summary>What a player is told who founds, changes or joins a clan: that it is done, or why not.</summary>
public static class ClanResults
{
    /// <summary>Capitals mean the same.</summary>
    public const string Ok = "ok";

    /// <summary>
    /// These travel as text, so a changed value no longer matches what the server sends.
    /// </summary>
    public const string AlreadyInClan = "alreadyInClan";
    public const string InvalidName = "invalidClanName";
    public const string NameUsed = "clanNameUsed";
    public const string InvalidDescription = "invalidClanDescription";
    public const string InvalidPassword = "invalidClanPassword";
    public const string Full = "clanFull";
    public const string Banned = "banned";
    public const string WrongPassword = "wrongPassword";
}
