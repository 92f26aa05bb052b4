/*
 * Sells copies of one card through the base window's price check and purchase, and stays open so
 * that more can follow. A purchase and a level-up both lead to Refresh; the level-up handler is
 * held from Show until OnDestroyed.
 */
using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.Shop.Stalls;

/// <summary>Copies of a card. It stays open: the next ones cost a little more.</summary>
public sealed class ShopOfferConfirmWindow : StallWindow<ShopOfferConfirmWindow>
{
    public CardCounterBar copies = null!;

    private bool hasBought;

    protected override string Speech => hasBought ? Text("STR_NEXT_ONES_COST_MORE") : Text("STR_QUESTION_BUY_HERO", "heroName", ShopStock.NameOf(Context.User, Item.ID));

    protected override void Show()
    {
        base.Show();
        Context.User.Events.OnUnitLeveledUp += OnUnitLevelUp;
    }

    protected override void Refresh()
    {
        base.Refresh();
        copies.ShowCopiesOf(Item.ID);
    }

    protected override SentRequest Buy()
    {
        // Read before the request goes out, because a Refresh in the meantime replaces Item.
        var isNew = Item.IsNew;
        return Context.User.Actions.BuyCardsOffer(Item.ID, Item.Order, _ =>
        {
            if (isNew) new NewUnitsHelper(Root.Instance.DataSaver, Context.User).AddNewUnits([Item.ID]);
            // Set before Refresh, which reads Speech: the keeper then talks of the next price.
            hasBought = true;
            stall.Jump();
            Refresh();
        });
    }

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting && Context is not null) Context.User.Events.OnUnitLeveledUp -= OnUnitLevelUp;
    }

    /// <summary>The card can rise from its own window, which takes copies.</summary>
    private void OnUnitLevelUp(string id)
    {
        Refresh();
        Param.Refresh();
    }
}
