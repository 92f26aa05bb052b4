using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>A quest of a league: a ticket that hangs from its cabin.</summary>
public sealed class QuestItem : QuestBaseItem
{
    public Image imgIcon = null!;
    public Label lblAmout = null!;

    protected override void InitReward(QuestDefinition quest) => SetResourceReward(quest, lblAmout, imgIcon);
}
