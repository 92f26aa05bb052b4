/*
 * Draws one main quest as a note whose row can be given another quest at any time. Refresh
 * therefore sets pin, tilt and reward panel anew each time, and the base Refresh calls InitReward
 * before the name is written. MoveUp shifts only the note, not the row.
 */
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Logic.Definitions.Campaign;

namespace Ostrel.Game.Ui.Home.Quests;

/// <summary>A main quest: a note pinned to the board, a little askew.</summary>
public sealed class MainQuestItemController : QuestBaseItem
{
    private static readonly string[] Pins = ["green", "blue", "red"];

    /// <summary>Where the note hangs on its row.</summary>
    private Vector2 place;

    public SceneObject note = null!;
    public Image pin = null!;
    public Label lblName = null!;
    public Label lblCoins = null!;
    public Label lblGems = null!;
    public SceneObject coins = null!;
    public SceneObject gems = null!;
    public SceneObject pnlReward = null!;
    public Image imgChest = null!;

    public override void Refresh(QuestsModel.QuestProgress quest, int index)
    {
        base.Refresh(quest, index);
        lblName.Text = Root.Instance.Text.GetText(quest.Def.QuestNameID);
        pnlReward.ActiveSelf = !quest.IsClaimed;
        // The difficulty index has to lie between 0 and 2; a harder category would need another
        // pin.
        pin.Ramp = Pins[QuestsUtils.GetDifficultyIndex(quest.Def.Category)];
        note.Transform.LocalRotation = index % 2 == 0 ? 0.5f : -0.5f;
    }

    /// <summary>Moves the note up from the row below.</summary>
    public void MoveUp(float height, float seconds) =>
        note.Tween(1, 0, seconds, way => note.Rect.AnchoredPosition = place - new Vector2(0, height * way)).Ease(Eases.OutQuad);

    protected override void OnCreated()
    {
        base.OnCreated();
        // Kept before any movement, as MoveUp reckons from it: with height 100 the note starts 100
        // below, is 50 below when way is 0.5, and ends exactly here.
        place = note.Rect.AnchoredPosition;
    }

    protected override void InitReward(QuestDefinition quest)
    {
        lblCoins.Text = Amount(quest.RewardSC);
        lblGems.Text = Amount(quest.RewardHC);
        coins.ActiveSelf = quest.RewardSC > 0;
        gems.ActiveSelf = quest.RewardHC > 0;
        imgChest.Sprite = GetChestIcon(quest.RewardChest);
        // An id that is no known chest gives no sprite, and an empty picture must not show.
        imgChest.Object.ActiveSelf = imgChest.Sprite is not null;
    }
}
