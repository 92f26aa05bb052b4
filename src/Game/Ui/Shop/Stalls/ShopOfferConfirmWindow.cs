using Ostrel.Game.Ui.Cards;

namespace Ostrel.Game.Ui.Shop.Stalls;

/// <summary>Copies of a card. It stays open: the next ones cost a little more.</summary>
public sealed class ShopOfferConfirmWindow : StallWindow<ShopOfferConfirmWindow>
{
    public CardCounterBar copies = null!;

    protected override string Speech => Text("STR_QUESTION_BUY_HERO", "heroName", ShopStock.NameOf(Context.User, Item.ID));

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
        var isNew = Item.IsNew;
        return Context.User.Actions.BuyCardsOffer(Item.ID, Item.Order, _ =>
        {
            if (isNew) new NewUnitsHelper(Root.Instance.DataSaver, Context.User).AddNewUnits([Item.ID]);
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
