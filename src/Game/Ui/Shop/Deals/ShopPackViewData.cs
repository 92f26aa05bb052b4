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

        var inside = OfferContents.ChestOf(offer, Root.User);
        chest.Object.ActiveSelf = inside is not null;
        if (inside is not null) chest.Sprite = UiHelper.GetChestPicture(inside.ChestType);
        for (var i = 0; i < Stars.Count; i++) Stars[i].ActiveSelf = i < inside?.Stars;
    }
}
