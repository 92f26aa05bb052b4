using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>A quest of the day: a tag on the string, with the picture of what it gives.</summary>
public sealed class DailyQuestItemController : QuestBaseItem
{
    public Image imgIcon = null!;
    public Label lblAmout = null!;

    protected override void InitReward(QuestDefinition quest) => SetResourceReward(quest, lblAmout, imgIcon);
}
