using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>A quest of the day: a tag on the string, with the picture of what it gives.</summary>
public sealed class DailyQuestItemController : QuestBaseItem
{
    public Image imgIcon = null!;
    public Label lblAmout = null!;

    protected override void InitReward(QuestDefinition quest)
    {
        var size = QuestsUtils.GetDifficultyIndex(quest.Category) + 1;
        var chest = GetChestIcon(quest.RewardChest);
        imgIcon.Sprite = chest ?? Root.Instance.Res.Load<Sprite>(quest.RewardHC > 0 ? $"Sprites/Shop/gems_{size}" : $"Sprites/Shop/coins_{size}");
        lblAmout.Text = chest is null ? Amount(quest.RewardHC > 0 ? quest.RewardHC : quest.RewardSC) : "";
    }
}
