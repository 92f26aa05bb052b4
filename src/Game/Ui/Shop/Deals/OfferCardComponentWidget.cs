namespace Ostrel.Game.Ui.Shop.Deals;

/// <summary>Shows one thing of a deal.</summary>
public sealed class OfferCardComponentWidget : UiComponent
{
    public Image picture = null!;
    public SpecialDealCardController card = null!;
    public Label BigCount = null!;

    /// <param name="thing">What it is.</param>
    /// <param name="hasDetails">A card tells about itself when it is pressed.</param>
    public void Show(OfferThing thing, bool hasDetails)
    {
        card.BtnDetail.Object.ActiveSelf = hasDetails;
        var isCard = thing.UnitId is not null;
        card.Object.ActiveSelf = isCard;
        picture.Object.ActiveSelf = BigCount.Object.ActiveSelf = !isCard;
        BigCount.Text = thing.Text;
        if (isCard) card.Show(thing.UnitId!, thing.Text);
        else picture.Sprite = Root.Instance.Res.Load<Sprite>(thing.Picture);
    }
}
