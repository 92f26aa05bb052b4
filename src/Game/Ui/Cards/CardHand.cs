using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;

namespace Ostrel.Game.Ui.Cards;

/// <summary>Moves cards into the team and out of it: the player drags them, or chooses one that then waits for the slot he clicks next.</summary>
internal sealed class CardHand
{
    private readonly CardsContentController section;
    private readonly SceneObject hint;
    private CardController? chosen;

    /// <param name="section">The team and the collection.</param>
    /// <param name="hint">Seen while a card waits for its slot.</param>
    public CardHand(CardsContentController section, SceneObject hint)
    {
        (this.section, this.hint) = (section, hint);
        foreach (var target in section.Object.AllInChildren<DropComponent>(includeInactive: true)) target.CustomDropAction += OnDrop;
    }

    public bool IsChoosing => chosen is not null;

    /// <summary>What the player has can be dragged; cards of the collection only sideways, since it scrolls.</summary>
    /// <param name="card">The card.</param>
    /// <param name="copy">Is seen in its place while it is dragged.</param>
    public void Hold(CardController card, Template copy)
    {
        LetGo(card);
        card.SetDraggable(card.Owned);
        var drag = card.Get<DragComponent>()!;
        (drag.CopyOf, drag.UseDragRestriction) = (copy, card.Type == CardController.CardType.Inventory);
        drag.BeginDragAction += OnDragStarted;
        drag.DragAction += OnDrag;
        drag.EndDragAction += OnDragFinished;
    }

    public void LetGo(CardController card)
    {
        var drag = card.Get<DragComponent>()!;
        drag.BeginDragAction -= OnDragStarted;
        drag.DragAction -= OnDrag;
        drag.EndDragAction -= OnDragFinished;
    }

    /// <summary>Lets the card wait for its slot; null: none waits any more.</summary>
    public void Choose(CardController? card)
    {
        chosen = card;
        hint.ActiveSelf = card is not null;
        LightUp(_ => card is not null);
    }

    /// <summary>The chosen card takes the place of this one. False: none was chosen, or this one has no place in the team.</summary>
    public bool PutInPlaceOf(CardController card)
    {
        var newcomer = chosen;
        Choose(null);
        if (newcomer is null || card.Type != CardController.CardType.Team) return false;
        section.Deck.Place(newcomer.Id, section.Slots.FindIndex(slot => slot.Card == card));
        return true;
    }

    private void LightUp(Predicate<SlotController> isLit)
    {
        foreach (var slot in section.Slots)
        {
            if (isLit(slot)) slot.View!.Select();
            else slot.View!.Deselect();
        }
    }

    /// <summary>The card is seen only where the player holds it.</summary>
    private void OnDragStarted(DragComponent drag, PointerEvent pointer)
    {
        Choose(null);
        var card = drag.Get<CardController>()!;
        card.Object.Add<Fade>().Alpha = 0;
        if (drag.DraggedObject?.Get<CardController>() is not { } copy) return;
        copy.Rect.Size = card.Rect.Size;
        BaseCardContentLoader.FillCard(card.Id, copy);
        copy.ShowCardCounter(false);
    }

    private void OnDrag(DragComponent drag, PointerEvent pointer)
    {
        if (section.Slots.Find(slot => slot.Rect.Contains(pointer.World)) is { } below) LightUp(slot => slot == below);
    }

    private void OnDragFinished(DragComponent drag, PointerEvent pointer)
    {
        drag.Get<Fade>()?.DestroyNow();
        LightUp(static _ => false);
    }

    private void OnDrop(DropComponent target, SceneObject copy, DragComponent drag)
    {
        copy.Destroy();
        if (drag.Get<CardController>() is not { } card) return;
        if (target.Get<SlotController>() is { } slot)
        {
            if (card.Type == CardController.CardType.Inventory) section.SetAsSeen(card);
            section.Deck.Place(card.Id, section.Slots.IndexOf(slot));
        }
        else if (card.Type == CardController.CardType.Team)
        {
            section.TakeOut(card);
        }
    }
}
