using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>A quest on which one picture says what it gives. Those of a league hang from its cabin as such tickets.</summary>
public class QuestItem : QuestBaseItem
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
