using Ostrel.Engine.Animation;

namespace Ostrel.Game.Ui.Cards;

/// <summary>A place for one card of a team.</summary>
public sealed class SlotController : Controller
{
    /// <summary>Holds the card.</summary>
    public SceneObject Content = null!;

    /// <summary>None where teams are only shown.</summary>
    public SlotView? View { get; private set; }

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

    protected override void OnCreated() => View = Get<SlotView>();
}

/// <summary>Lets a slot light up while a card may come there.</summary>
public sealed class SlotView : UiComponent
{
    private Animator animator = null!;
    private bool selected;

    public void Select() => Show(true);

    public void Deselect() => Show(false);

    protected override void OnCreated() => animator = Get<Animator>()!;

    private void Show(bool select)
    {
        if (selected == select) return;
        selected = select;
        animator.SetTrigger(select ? "select" : "deselect");
    }
}
