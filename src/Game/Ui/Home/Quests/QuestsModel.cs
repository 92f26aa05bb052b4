using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>The quests on the board, as they stand when it is loaded.</summary>
public sealed class QuestsModel
{
    /// <summary>Those that are nearly done come first.</summary>
    public List<QuestProgress> ActiveMainQuests { get; private set; } = [];

    public List<QuestProgress> ClaimedMainQuests { get; private set; } = [];

    public List<QuestProgress> ActiveDailyQuests { get; private set; } = [];

    public List<QuestProgress> ClaimedDailyQuests { get; private set; } = [];

    public void Load(IUser user)
    {
        var active = Find(user.QuestProgress.Progress.Select(static running => (running.Id, running.TaskProgress)));
        var claimed = Find(user.QuestProgress.Claimed.Select(static id => (id, new List<int>())));
        ActiveMainQuests = OfType(active, QuestDefinition.Main);
        ClaimedMainQuests = OfType(claimed, QuestDefinition.Main);
        ActiveDailyQuests = OfType(active, QuestDefinition.Daily);
        ClaimedDailyQuests = OfType(claimed, QuestDefinition.Daily);
        SortMainQuests();

        List<QuestProgress> Find(IEnumerable<(string Id, List<int> Progress)> quests) =>
            [.. quests.Where(quest => user.Data.Quests.ContainsKey(quest.Id)).Select(quest => new QuestProgress(user.Data.Quests[quest.Id], quest.Progress))];

        static List<QuestProgress> OfType(List<QuestProgress> quests, string type) => quests.FindAll(quest => quest.Def.QuestType == type);
    }

    /// <summary>What that league, counted from 0, has given the player to do, the easiest first.</summary>
    public static IEnumerable<QuestProgress> OfLeague(IUser user, int league) =>
        from quest in user.GetQuestForLeague(user.MainArena, league)
        let running = user.GetQuestProgress(quest.Id)
        where running is not null || user.IsQuestClaimed(quest.Id)
        select new QuestProgress(quest, running?.TaskProgress ?? []);

    public void SortMainQuests() => ActiveMainQuests = [.. ActiveMainQuests.OrderByDescending(QuestsUtils.GetQuestProgressRatio)];

    /// <param name="Def">The quest.</param>
    /// <param name="Progress">One count per task; none when the reward was taken.</param>
    public sealed record QuestProgress(QuestDefinition Def, IReadOnlyList<int> Progress)
    {
        public bool IsClaimed => Progress.Count == 0 && Def.Tasks is { Count: > 0 };

        /// <summary>The reward can be taken.</summary>
        public bool IsCompleted => !IsClaimed && Def.IsCompleted(Progress);
    }
}
