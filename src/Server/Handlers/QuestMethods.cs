/*
 * Pays out finished quests, lets a player buy his way past a quest task, and empties inbox
 * messages. The handlers share the state in Visit: they check the request against it, change it,
 * and pass what was won to visit.Receive. The two quest handlers throw through Refusal, which
 * answers "too late" for a known quest that no longer runs and "impossible" otherwise.
 */
using Ostrel.Logic.Player.Inbox;
using Ostrel.Server.Rules;

namespace Ostrel.Server.Handlers;

/// <summary>Quests and the inbox.</summary>
internal static class QuestMethods
{
    public static ClaimQuestRewardResponse ClaimQuest(Visit visit, ClaimQuestRewardRequest request)
    {
        if (visit.FindQuest(request.QuestId) is not { } running || !visit.Data.Quests.TryGetValue(request.QuestId, out var quest) || !quest.IsCompleted(running.Progress))
            throw Refusal(visit, request.QuestId, $"The quest \"{request.QuestId}\" is not done.");
        // The quest moves from Progress to Claimed before anything is paid out.
        visit.Quests.Progress.Remove(running);
        visit.Quests.Claimed.Add(quest.Id);
        var reward = new Reward { Soft = quest.RewardSC, Hard = quest.RewardHC };
        reward.AddCard(quest.RewardCard, quest.RewardAmount);
        if (!string.IsNullOrEmpty(quest.RewardChest))
            reward.Add(visit.Roll(visit.ScaledChest(quest.RewardChest)));
        visit.Receive(reward);
        return new() { Reward = reward };
    }

    public static EmptyResponse SkipTask(Visit visit, SkipQuestTaskRequest request)
    {
        // ElementAtOrDefault turns a bad index into a refusal before Progress is read with it. A
        // task of 5 can be skipped at 3, but not at 5.
        if (visit.FindQuest(request.QuestId) is not { } running
            || visit.Data.Quests[request.QuestId].Tasks?.ElementAtOrDefault(request.TaskIndex) is not { SkipPrice: > 0 } task
            || running.Progress[request.TaskIndex] >= task.Count)
            throw Refusal(visit, request.QuestId, "This task cannot be skipped.");
        visit.Pay(new Cost { Hard = task.SkipPrice });
        // This only fills the task up; the reward still needs ClaimQuest.
        running.Progress[request.TaskIndex] = task.Count;
        return new();
    }

    /// <summary>Daily quests go while the player looks at them.</summary>
    private static ImpossibleRequestException Refusal(Visit visit, string questId, string reason) =>
        visit.FindQuest(questId) is null && visit.Data.Quests.ContainsKey(questId) ? new TooLateException(reason) : new ImpossibleRequestException(reason);

    /// <summary>Putting a message away takes what it holds. One that is gone already holds nothing.</summary>
    public static DeleteInboxMessagesResponse PutAway(Visit visit, DeleteInboxMessagesRequest request)
    {
        var reward = new Reward();
        // A missing list counts as empty, and an id sent twice pays once, since the second Remove
        // finds nothing.
        foreach (var id in request.DeleteIds ?? [])
        {
            // Offers hold what they sell.
            if (visit.Inbox.Messages.Remove(id, out var message) && message is not ShopOfferMessage && message.Reward is { } held)
                reward.Add(held);
        }
        visit.Receive(reward);
        return new() { Reward = reward };
    }
}
