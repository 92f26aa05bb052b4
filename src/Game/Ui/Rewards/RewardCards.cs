using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>A reward in a list: a card for each thing, the cards of units first.</summary>
public sealed class RewardCards : UiComponent
{
    private static readonly Vector2 CardSize = new(176, 240);

    /// <summary>They lie face down until they are revealed.</summary>
    public bool FaceDown { get; set; }

    /// <param name="reward">What there is to get, or has been got.</param>
    /// <param name="before">The player without it.</param>
    public void Show(Reward reward, UserStatusData before)
    {
        Release();
        var entries = new ChestRewardDataConverter(Root.User, Root.Instance.Text).Convert(new ChestData(reward, ""), before);
        foreach (var entry in entries.OrderBy(static entry => entry is not CardData))
        {
            if (FaceDown)
            {
                Root.Instance.Res.LoadTemplate("Prefabs/Ui/Components/Chest/RewardItem")!.Make(Object).Get<ChestCardController>()!.Init(entry);
                continue;
            }

            var slot = new SceneObject(Stage, entry.Name, Object, isRect: true);
            slot.Rect.Size = CardSize;
            RewardCard.Create(entry).View.SetParent(slot.Rect);
        }
    }

    public void Reveal()
    {
        foreach (var card in Object.AllInChildren<ChestCardController>()) card.RevealCard();
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting) Release();
    }

    /// <summary>Gives the cards back, so that other screens can use them.</summary>
    private void Release()
    {
        foreach (var card in Object.AllInChildren<CardController>(includeInactive: true)) Root.Instance.Res.DestroySceneObject(card.Object);
        Transform.ClearNow();
    }
}
