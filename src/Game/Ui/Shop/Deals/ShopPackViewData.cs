using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Shop.Deals;

/// <summary>A layout in which everything has its place: the chest with its stars, and what the deal holds, the best first.</summary>
public sealed class ShopPackViewData : BaseShopPackViewData
{
    public Image chest = null!;

    public List<SceneObject> Stars { get; set; } = [];

    public List<OfferCardComponentWidget> Places { get; set; } = [];

    protected override void Show(ShopOfferMessage offer, bool hasDetails)
    {
        var things = OfferContents.Of(offer, Root.User);
        for (var i = 0; i < Places.Count; i++)
        {
            Places[i].Object.ActiveSelf = i < things.Count;
            if (i < things.Count) Places[i].Show(things[i], hasDetails);
        }

        if (OfferContents.ChestOf(offer, Root.User) is not { } inside) return;
        chest.Sprite = UiHelper.GetChestPicture(inside.ChestType);
        for (var i = 0; i < Stars.Count; i++) Stars[i].ActiveSelf = i < inside.Stars;
    }
}
