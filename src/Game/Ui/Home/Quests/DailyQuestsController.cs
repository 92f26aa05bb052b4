using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Templates;
using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>The quests of the day, from the easiest to the hardest, and the time until the next ones.</summary>
public sealed class DailyQuestsController : UiComponent
{
    private const long Day = 86_400_000;

    private readonly List<DailyQuestItemController> questItems = [];

    public Template ItemTemplate { get; set; } = null!;

    public SceneObject itemsContent = null!;
    public SceneObject lblNoQuests = null!;
    public Label lblTimer = null!;

    public event Action<QuestDefinition>? OnQuestClaim;

    public event Action<QuestsModel.QuestProgress>? Pressed;

    /// <summary>The server has been asked for the quests of the next day.</summary>
    public event Action? OnDailyReset;

    public void Init(IReadOnlyList<QuestsModel.QuestProgress> active, IReadOnlyList<QuestsModel.QuestProgress> claimed)
    {
        List<QuestsModel.QuestProgress> quests = [.. active.Concat(claimed).OrderBy(static quest => QuestsUtils.GetDifficultyIndex(quest.Def.Category))];
        lblNoQuests.ActiveSelf = quests.Count == 0;
        while (questItems.Count < quests.Count) questItems.Add(MakeItem());
        for (var i = 0; i < questItems.Count; i++)
        {
            questItems[i].Object.ActiveSelf = i < quests.Count;
            if (i < quests.Count) questItems[i].Refresh(quests[i], i);
        }

        var renewed = Root.Instance.UiManager.Context.User.QuestProgress.DailyRegenerationTimestamp;
        Countdown.On(lblTimer).Run(renewed + Day, () => OnDailyReset.Raise(), $"{Root.Instance.Text.GetText("STR_RESETS_IN")} {{0}}");
    }

    private DailyQuestItemController MakeItem()
    {
        var item = ItemTemplate.Make(itemsContent).Get<DailyQuestItemController>()!;
        item.OnQuestClaim += quest => OnQuestClaim.Raise(quest);
        item.Pressed += quest => Pressed.Raise(quest);
        return item;
    }
}
