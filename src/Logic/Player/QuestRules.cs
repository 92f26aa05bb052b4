using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Logic.Player;

/// <summary>How the player's quests stand.</summary>
public static class QuestRules
{
    public static bool IsQuestClaimed(this IUser user, string questId) => user.QuestProgress.Claimed.Contains(questId);

    /// <summary>Whether its reward waits for the player.</summary>
    public static bool IsQuestCompleted(this IUser user, string questId) =>
        user.GetQuestProgress(questId) is { } running && user.Data.Quests.TryGetValue(questId, out var quest) && quest.IsCompleted(running.TaskProgress);

    public static bool IsQuestTypeCompleted(this IUser user, string questType) => user.CountCompleted(questType) > 0;

    /// <summary>How many rewards wait on the board.</summary>
    public static int GetCompletedQuestsCount(this IUser user) => user.CountCompleted(QuestDefinition.Main, QuestDefinition.Daily);

    /// <summary>How many rewards of leagues wait.</summary>
    public static int GetCompletedLeagueQuestsCount(this IUser user) => user.CountCompleted(QuestDefinition.OfArena(user.MainArena));

    private static int CountCompleted(this IUser user, params string[] types) => user.QuestProgress.Progress.Count(running =>
        user.Data.Quests.TryGetValue(running.Id, out var quest) && types.Contains(quest.QuestType) && quest.IsCompleted(running.TaskProgress));
}
