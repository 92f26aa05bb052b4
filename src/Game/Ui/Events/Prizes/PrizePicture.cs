using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.Events.Prizes;

/// <summary>A prize as it lies there: a picture, or the card of a hero.</summary>
public sealed class PrizePicture : UiComponent
{
    private CardController? card;

    public Image mainImage = null!;

    /// <summary>How many there are; seen only where it is more than one thing.</summary>
    public Label? countText;

    /// <summary>How small a card must be to fit in.</summary>
    public float CardScale { get; set; } = 0.4f;

    public void Show(Prize prize)
    {
        card?.Object.DestroyNow();
        card = null;
        countText?.Text = prize.Count;
        mainImage.Object.ActiveSelf = prize.Kind is not (Prize.Kinds.Card or Prize.Kinds.Gear);
        switch (prize.Kind)
        {
            case Prize.Kinds.Coins:
                mainImage.Sprite = Root.Instance.Res.Load<Sprite>("Sprites/Ui/i-coin");
                break;
            case Prize.Kinds.Gems:
                mainImage.Sprite = Root.Instance.Res.Load<Sprite>("Sprites/Ui/i-gem");
                break;
            case Prize.Kinds.Chest:
                mainImage.Sprite = UiHelper.GetChestIcon(Root.User.Data.SlotChests.GetValueOrDefault(prize.Id)?.ChestType);
                break;
            case Prize.Kinds.Card:
                BaseCardContentLoader.FillCard(prize.Id, MakeCard());
                ShowFaceOnly(TextUtils.GetUnitName(Root.User.Data.Units[prize.Id].Name, card!.Info?.Stars ?? 1, Root.Instance.Text));
                break;
            case Prize.Kinds.Gear:
                var gear = Root.User.Data.OstrelGear.First(gear => gear.ID == prize.Id);
                BaseCardContentLoader.FillCard(MakeCard(), gear);
                ShowFaceOnly(Root.Instance.Text.GetText("STR_OSTREL_GEAR"));
                break;
        }
    }

    private CardController MakeCard()
    {
        card = BaseCardContentLoader.LoadCardTemplate().Make(Object).Get<CardController>()!;
        card.Init();
        card.Transform.LocalScale = new Vector3(CardScale, CardScale, 1);
        card.Object.SiblingIndex = 0;
        return card;
    }

    /// <summary>Leaves only the portrait on the card; a tooltip tells the name.</summary>
    private void ShowFaceOnly(string name)
    {
        card!.Owned = false;
        card.View.ShowLock(false, controlEgg: true);
        card.View.ShowEnergyEgg(false);
        card.View.ShowLevel(false);
        card.View.SetTooltip(name);
        card.SetDraggable(false);
    }
}
