using Ostrel.Frame.Resources;

namespace Ostrel.Game.Ui.Cards;

/// <summary>The place of one unit in the collection. While its card is in the team, a pale copy keeps the place.</summary>
public sealed class InventorySlot : PoolableSceneObject
{
    public const string InUseCardPrefix = "InUse_";

    /// <summary>Holds the card or the copy.</summary>
    public SceneObject Content = null!;

    public Label inUseText = null!;

    public string Id { get; set; } = "";

    public CardController? Card { get; private set; }

    public CardController? InUseCard { get; private set; }

    public void AddInUseCard(CardController card)
    {
        card.Object.Name = InUseCardPrefix + Id;
        card.View.SetParent(Content.Rect);
        InUseCard = card;
    }

    public void AddCard(CardController card)
    {
        inUseText.Enabled = false;
        Card = card;
        card.View.SetParent(Content.Rect);
        RemoveInUseCard();
    }

    public void RemoveCard()
    {
        inUseText.Enabled = true;
        Card?.Object.SetParent(null);
        Card = null;
    }

    public override void Reset()
    {
        RemoveInUseCard();
        (inUseText.Enabled, Card) = (true, null);
    }

    private void RemoveInUseCard()
    {
        if (InUseCard.Alive()) Root.Instance.Res.DestroySceneObject(InUseCard.Object);
        InUseCard = null;
    }
}
