namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>The quests of the day, from the easiest to the hardest, and the time until the next ones.</summary>
public sealed class DailyQuestsController : QuestList<DailyQuestItemController>
{
    private const long Day = 86_400_000;

    public SceneObject itemsContent = null!;
    public SceneObject lblNoQuests = null!;
    public Label lblTimer = null!;

    /// <summary>The server has been asked for the quests of the next day.</summary>
    public event Action? OnDailyReset;

    public void Init(IReadOnlyList<QuestsModel.QuestProgress> active, IReadOnlyList<QuestsModel.QuestProgress> claimed)
    {
        List<QuestsModel.QuestProgress> quests = [.. active.Concat(claimed).OrderBy(static quest => QuestsUtils.GetDifficultyIndex(quest.Def.Category))];
        lblNoQuests.ActiveSelf = quests.Count == 0;
        MakeItems(quests.Count, itemsContent);
        for (var i = 0; i < Items.Count; i++)
        {
            Items[i].Object.ActiveSelf = i < quests.Count;
            if (i < quests.Count) Items[i].Refresh(quests[i], i);
        }

        var renewed = Root.User.QuestProgress.DailyRegenerationTimestamp;
        Countdown.On(lblTimer).Run(renewed + Day, () => OnDailyReset.Raise(), Root.Instance.Text.GetText("STR_RESETS_IN", "time", "{0}"));
    }
}
