namespace Ostrel.Game.Ui.Shop;

/// <summary>A price. While it is reduced, the usual one is crossed out and a pennant beside it bears the lower one, and how long it holds.</summary>
public sealed class PriceTag : UiComponent
{
    public PriceView cost = null!;
    public SceneObject discount = null!;
    public PriceView reducedCost = null!;
    public SceneObject discountTime = null!;
    public Label lblDiscountTime = null!;

    /// <param name="item">What it is the price of.</param>
    /// <param name="whenOver">Shows the price that holds after the discount.</param>
    public void Show(ShopItemData item, Action whenOver)
    {
        var price = item.Price;
        var isReduced = price.Regular is not null;
        var ends = isReduced && item.DiscountTimestamp > 0;
        cost.Show(price.Regular is { } regular ? new Price(regular) { IsOver = true } : price);
        discount.ActiveSelf = isReduced;
        discountTime.ActiveSelf = ends;
        if (isReduced) reducedCost.Show(new Price(price.Cost));
        if (ends) Countdown.On(lblDiscountTime).Run(item.DiscountTimestamp * 1000, whenOver, timeMode: TimeUtils.TimeMode.CLASSIC);
        else Countdown.On(lblDiscountTime).Stop();
    }
}
