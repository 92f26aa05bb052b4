using Ostrel.Engine.Scenes;
using Ostrel.Game.Ui.Framework;

namespace Ostrel.Game.Ui.Cards;

/// <summary>A place for one card of a team.</summary>
public sealed class SlotController : Controller
{
    /// <summary>Holds the card.</summary>
    public SceneObject Content = null!;

    public CardController? Card => Content.InChildren<CardController>(includeInactive: true);

    public bool IsFree => Card is null;

    public void AddCard(CardController card) => card.View.SetParent(Content.Rect);

    /// <summary>Takes the card out; null when there was none.</summary>
    public CardController? PopCard()
    {
        var card = Card;
        card?.Object.SetParent(null);
        return card;
    }
}
