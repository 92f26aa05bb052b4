using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>Something that the player has received as a card with its amount: the same face wherever rewards are shown.</summary>
public static class RewardCard
{
    private const string PlusCount = "Prefabs/Ui/Components/Chest/PlusCount";

    /// <summary>The card can only be looked at.</summary>
    public static CardController Create(ChestRewardData entry)
    {
        var card = BaseCardContentLoader.CreateCard(BaseCardContentLoader.LoadCardTemplate(), (entry as CardData)?.CardId);
        switch (entry)
        {
            case CardData unit:
                BaseCardContentLoader.FillCard(unit.CardId, card);
                card.Owned = false;
                card.View.ShowLock(false, controlEgg: true);
                card.View.ShowLevel(false);
                card.View.ShowNewRibon(unit.New);
                Write(card, $"x{unit.CardsCountObtained}");
                break;
            case ResourceData resource:
                BaseCardContentLoader.FillCard(card, resource.Name);
                Write(card, Plus(resource.CardsCountObtained));
                break;
            case GearData gear:
                BaseCardContentLoader.FillCard(card, gear.Definition);
                Write(card, TextUtils.GetOstrelGearType(gear.Definition));
                break;
        }

        card.View.CardButton.Enabled = false;
        card.SetDraggable(false);
        return card;
    }

    /// <summary>Heard as it turns up: the rarer, the longer.</summary>
    public static string SoundOf(ChestRewardData entry) => (entry as CardData)?.Rarity.ToLowerInvariant() switch
    {
        null or "common" => "ChestItemReveal",
        "rare" => "RareReveal",
        _ => "EpicReveal",
    };

    /// <summary>More has come to a card of coins.</summary>
    public static void Change(CardController card, int amount) => card.Object.Children[0].Child(ObjectNames.Cards.PlusCount)?.Get<Label>()?.Text = Plus(amount);

    private static string Plus(int amount) => $"+{TextUtils.GetNumberWithSpacing(amount)}";

    private static void Write(CardController card, string amount)
    {
        var label = Root.Instance.Res.LoadTemplate(PlusCount)!.Make(card.Object.Children[0]);
        label.Name = ObjectNames.Cards.PlusCount;
        label.Get<Label>()!.Text = amount;
    }
}
