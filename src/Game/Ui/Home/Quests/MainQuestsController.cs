using Ostrel.Engine.Templates;
using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Logic.Core;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>The main quests: nearly done first, done and paid last. Few notes show them all, however many there are.</summary>
public sealed class MainQuestsController : UiComponent
{
    private const int QUESTS_LIMIT = 10;

    private readonly List<MainQuestItemController> questItems = [];
    private IReadOnlyList<QuestsModel.QuestProgress> allMainQuest = [];

    public Template ItemTemplate { get; set; } = null!;

    public VerticalScrollArea mainQuestScroll = null!;

    public event Action<QuestDefinition>? OnQuestClaim;

    public event Action<QuestsModel.QuestProgress>? Pressed;

    public void Init(IReadOnlyList<QuestsModel.QuestProgress> active, IReadOnlyList<QuestsModel.QuestProgress> claimed)
    {
        allMainQuest = [.. active, .. claimed];
        mainQuestScroll.Init(allMainQuest.Count);
        while (questItems.Count < Math.Min(allMainQuest.Count, QUESTS_LIMIT)) questItems.Add(MakeItem());
        for (var i = 0; i < questItems.Count; i++)
        {
            var item = questItems[i];
            item.Object.ActiveSelf = i < allMainQuest.Count;
            if (!item.Object.ActiveSelf) continue;
            item.Refresh(allMainQuest[i], i);
            mainQuestScroll.ResetItem(item.Rect);
        }
    }

    protected override void OnCreated() =>
        mainQuestScroll.OnItemRefresh += (row, index) => row.Object.Get<MainQuestItemController>()!.Refresh(allMainQuest[index], index);

    private MainQuestItemController MakeItem()
    {
        var item = ItemTemplate.Make(mainQuestScroll.ItemsContainer.Object).Get<MainQuestItemController>()!;
        item.OnQuestClaim += quest => OnQuestClaim.Raise(quest);
        item.Pressed += quest => Pressed.Raise(quest);
        return item;
    }
}
