using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Shop.Deals;

/// <summary>How the things of a deal lie beside each other.</summary>
public abstract class BaseShopPackViewData : UiComponent
{
    /// <summary>Lays a deal out as it wants, as large as there is room.</summary>
    /// <param name="place">Where.</param>
    /// <param name="offer">The deal; it can name a layout.</param>
    /// <param name="hasDetails">Cards tell about themselves when they are pressed.</param>
    public static void Fill(RectTransform place, ShopOfferMessage offer, bool hasDetails)
    {
        var layout = Root.Instance.AsyncFactory.Ui.GetShopOffer<BaseShopPackViewData>(offer.AssetName, place.Object);
        var room = place.Size / layout.Rect.Size;
        layout.Transform.LocalScale = new Vector3(new Vector2(MathF.Min(room.X, room.Y)), 1);
        layout.Show(offer, hasDetails);
    }

    /// <summary>The badge of a deal that costs less than usual.</summary>
    public static void ShowSale(ShopOfferMessage offer, Label text)
    {
        var badge = text.Object.Parent!.Get<Image>()!;
        badge.Object.ActiveSelf = !string.IsNullOrEmpty(offer.Sale);
        text.Text = Root.Instance.Text.GetText(offer.Sale ?? "");
        if (offer.SaleColor is ['#', ..] && Color.TryParse(offer.SaleColor, out var color)) (badge.Ramp, badge.Color) = ("paper", color);
        else (badge.Ramp, badge.Color) = (offer.SaleColor ?? "red", Color.White);
    }

    protected abstract void Show(ShopOfferMessage offer, bool hasDetails);
}
