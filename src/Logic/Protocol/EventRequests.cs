/*
 * Declares the calls for live events, quests and the inbox, each request naming its reply through
 * the type argument of ActionRequest. Quest and inbox replies hold their reward directly, while
 * the live-event replies with a type of their own build on ContentResponse.
 */
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Protocol;

[ServerMethod("enter_live_ops_event")]
public sealed record EnterLiveOpsEventRequest(string EventId) : ActionRequest<EmptyResponse>;

[ServerMethod("claim_live_ops_reward", DelaysWorldChange = true)]
public sealed record ClaimLiveOpsRewardRequest(string EventId) : ActionRequest<ClaimLiveOpsRewardResponse>;

public sealed record ClaimLiveOpsRewardResponse : ContentResponse
{
    /// <summary>
    /// Not required, so a reply without it reads as 0, the same as a tier index of 0.
    /// </summary>
    public int RewardTierIndex { get; set; }
}

[ServerMethod("refill_live_ops_restriction", DelaysWorldChange = true)]
public sealed record RefillLiveOpsRestriction(string EventId) : ActionRequest<EmptyResponse>;

[ServerMethod("skip_live_ops_step", DelaysWorldChange = true)]
public sealed record SkipLiveOpsStepRequest(string EventId) : ActionRequest<SkipLiveOpsStepResponse>;

public sealed record SkipLiveOpsStepResponse : ContentResponse;

[ServerMethod("claim_quest_reward")]
public sealed record ClaimQuestRewardRequest(string QuestId) : ActionRequest<ClaimQuestRewardResponse>;

public sealed record ClaimQuestRewardResponse : ActionResponse
{
    [JsonPropertyName("content")]
    public Reward Reward { get; set; } = new();
}

[ServerMethod("skip_quest_task")]
public sealed record SkipQuestTaskRequest(string QuestId, int TaskIndex) : ActionRequest<EmptyResponse>;

/// <summary>Deletes messages and hands out what they held.</summary>
[ServerMethod("inbox")]
public sealed record DeleteInboxMessagesRequest(IReadOnlyList<int>? DeleteIds) : ActionRequest<DeleteInboxMessagesResponse>;

public sealed record DeleteInboxMessagesResponse : ActionResponse
{
    /// <summary>
    /// Has no fixed name on the line as the quest reward has, so the serializer's naming rules
    /// decide it.
    /// </summary>
    public Reward Reward { get; set; } = new();
}
