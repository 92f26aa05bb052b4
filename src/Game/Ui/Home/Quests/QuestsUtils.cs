using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Game.Ui.Arena;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>How the player's quests stand, what their tasks say and where these are done.</summary>
public static partial class QuestsUtils
{
    /// <summary>The type of the main quests.</summary>
    public const string Main = "Static";

    public static bool IsQuestClaimed(IUser user, string questId) => user.QuestProgress.Claimed.Contains(questId);

    /// <summary>Whether its reward waits for the player.</summary>
    public static bool IsQuestCompleted(IUser user, string questId) =>
        user.GetQuestProgress(questId) is { } running && user.Data.Quests.TryGetValue(questId, out var quest) && quest.IsCompleted(running.TaskProgress);

    public static bool IsQuestTypeCompleted(IUser user, string questType) => CountCompleted(user, questType) > 0;

    /// <summary>How many rewards wait on the board.</summary>
    public static int GetCompletedQuestsCount(IUser user) => CountCompleted(user, Main, QuestDefinition.Daily);

    /// <summary>How much of its first task is done.</summary>
    public static float GetQuestProgressRatio(QuestsModel.QuestProgress quest) =>
        quest is { Progress: [var done, ..], Def.Tasks: [var task, ..] } ? (float)done / task.Count : 0;

    /// <summary>Asks for the reward and shows it.</summary>
    public static void Claim(QuestDefinition quest)
    {
        var user = Root.Instance.UiManager.Context.User;
        var chest = user.Data.SlotChests.GetValueOrDefault(quest.RewardChest ?? "");
        user.Actions.ClaimQuestReward(quest.Id, reply => Grants.Show(reply.Reward, chest?.ChestType, stars: chest?.Stars ?? 0)).Covered();
    }

    public static int GetDifficultyIndex(string category) => Math.Max(0, ArenaUtils.GetPVPQuestCategoryOrder(category));

    private static int CountCompleted(IUser user, params string[] types) => user.QuestProgress.Progress.Count(running =>
        user.Data.Quests.TryGetValue(running.Id, out var quest) && types.Contains(quest.QuestType) && quest.IsCompleted(running.TaskProgress));
}
