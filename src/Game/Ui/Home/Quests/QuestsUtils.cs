using Ostrel.Game.Ui.Rewards;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>What the tasks of quests say and where these are done.</summary>
public static partial class QuestsUtils
{
    /// <summary>How much of its first task is done.</summary>
    public static float GetQuestProgressRatio(QuestsModel.QuestProgress quest) =>
        quest is { Progress: [var done, ..], Def.Tasks: [var task, ..] } ? (float)done / task.Count : 0;

    /// <summary>Asks for the reward and shows it.</summary>
    public static void Claim(QuestDefinition quest)
    {
        var user = Root.User;
        var chest = user.Data.SlotChests.GetValueOrDefault(quest.RewardChest ?? "");
        user.Actions.ClaimQuestReward(quest.Id, reply => Grants.Show(reply.Reward, chest?.ChestType, stars: chest?.Stars ?? 0)).Covered();
    }

    public static int GetDifficultyIndex(string category) => Math.Max(0, ArenaUtils.GetPVPQuestCategoryOrder(category));
}
