using Ostrel.Engine.Templates;
using Ostrel.Game.Ui.Events.Prizes;

namespace Ostrel.Game.Ui.Events.Loot;

/// <summary>The place where things are drawn without a battle, and the one who chooses them.</summary>
public sealed class LootView : UiComponent
{
    private readonly List<EventPrize> loot = [];

    /// <summary>One thing.</summary>
    public Template Loot { get; set; } = null!;

    /// <summary>Where the things stand, filled in this order.</summary>
    public List<SceneObject> Floors { get; set; } = [];

    /// <summary>How many each has room for.</summary>
    public List<float> Room { get; set; } = [];

    public Label lblTitle = null!;
    public Label lblDescription = null!;
    public Label lblTime = null!;

    /// <summary>Who chooses, while he waits.</summary>
    public SceneObject cardBack = null!;

    /// <summary>What he leaves there when he goes to choose.</summary>
    public SceneObject away = null!;

    public SceneObject pnlWinReward = null!;
    public PrizePicture wonReward = null!;
    public SceneObject pnlButtons = null!;
    public CButton BtnLoot = null!;
    public Label lblLoot = null!;
    public PriceView lblCost = null!;
    public SceneObject pnlTickets = null!;
    public Label lblTickets = null!;
    public CButton BtnBack = null!;

    /// <summary>Rains when everything is the player's.</summary>
    public SceneObject confetti = null!;

    public IReadOnlyList<EventPrize> Things => loot;

    public void Init(EventModel model)
    {
        lblTitle.Text = Root.Instance.Text.GetText(model.Data.Name);
        var (floor, taken) = (0, 0);
        foreach (var (index, tier) in (model.Data.RewardTiers ?? []).Index())
        {
            if (Prize.Of(tier) is not { } prize) continue;
            if (taken >= Room[floor] && floor + 1 < Floors.Count) (floor, taken) = (floor + 1, 0);
            taken++;
            var item = Loot.Make(Floors[floor]).Get<EventPrize>()!;
            item.Init(prize, index);
            loot.Add(item);
        }
    }

    public void Show(EventModel model, LootStages stage)
    {
        for (var i = 0; i < loot.Count; i++)
        {
            var isClaimed = !model.Data.TakesTickets && model.IsRewardClaimed(i);
            if (!isClaimed) TellNow(model, i);
            loot[i].Show(isClaimed ? EventPrize.Looks.Claimed : EventPrize.Looks.ToCome);
        }

        var texts = Root.Instance.Text;
        lblDescription.Text = texts.GetText(stage switch
        {
            LootStages.Complete => "STR_DUNGEON_EVENT_COMPLETED",
            LootStages.Ended => "STR_DUNGEON_EVENT_ENDED_DESC",
            _ => "STR_DUNGEON_EVENT_DESC",
        });
        confetti.ActiveSelf = stage == LootStages.Complete;
        BtnLoot.Object.ActiveSelf = stage == LootStages.Open;
        pnlTickets.ActiveSelf = stage == LootStages.NoTickets;
        lblLoot.Text = !model.Data.TakesTickets ? texts.GetText("STR_LOOT")
            : model.Active.Progress == 0 ? texts.GetText("STR_FREE")
            : texts.GetText("STR_LOOT_TIMES", "value", $"{model.GetCurrentStamina()}");
        lblCost.Object.ActiveSelf = !model.Data.TakesTickets;
        lblCost.Show(new Price(model.Data.GetLootPrice(model.Active.Progress)));
    }

    /// <summary>What that thing is for the player as he stands now. What he has drawn stays what it was.</summary>
    public void TellNow(EventModel model, int index) => loot[index].Tell(Prize.Of(model.GetPrize(model.Data.RewardTiers![index]))!);

    /// <summary>He sits on his place, or is on his way through the things.</summary>
    public void ShowAtHome(bool atHome)
    {
        cardBack.ActiveSelf = pnlButtons.ActiveSelf = atHome;
        away.ActiveSelf = !atHome;
        pnlWinReward.ActiveSelf = false;
    }

    public void ShowWon(Prize prize)
    {
        away.ActiveSelf = false;
        pnlWinReward.ActiveSelf = true;
        wonReward.Show(prize);
    }
}
