using Ostrel.Engine.Ui;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Shop.Deals;

/// <summary>Stands the things of a deal side by side, the best in the middle and largest. Fewer things are bigger, not further apart.</summary>
public sealed class ShopPackGridViewData : BaseShopPackViewData
{
    private const float Apart = 186;

    /// <summary>Lower places have smaller things.</summary>
    private const float FullHeight = 250;

    /// <summary>How much larger the best one is.</summary>
    private const float First = 1.22f;

    public PooledList items = null!;

    /// <summary>What does not fit any more is left out.</summary>
    public int MostThings { get; set; } = 7;

    public void Show(IReadOnlyList<OfferThing> things, bool hasDetails)
    {
        var shown = things.Take(MostThings).ToList();
        var scale = MathF.Min(MathF.Min(1, Rect.Size.Y / FullHeight), Rect.Size.X / (Apart * (shown.Count - 1 + First)));
        var made = 0;
        items.Show(shown, (thing, data) =>
        {
            var place = made++;
            thing.Get<OfferCardComponentWidget>()!.Show(data, hasDetails);
            var size = scale * (place == 0 ? First : 1);
            thing.Transform.LocalScale = new Vector3(size, size, 1);
            thing.Rect.AnchoredPosition = new Vector2(PlaceOf(place, shown.Count) * Apart * scale, 0);
        });
    }

    protected override void Show(ShopOfferMessage offer, bool hasDetails) => Show(OfferContents.Of(offer, Root.User), hasDetails);

    /// <summary>Widths from the middle of the row: right and left in turn, a little further from the large one.</summary>
    private static float PlaceOf(int place, int count)
    {
        const float besideFirst = (First - 1) / 2;
        var isEven = count % 2 == 0;
        var way = place == 0 ? 0 : (place % 2 == 1 ? 1 : -1) * ((place + 1) / 2 + besideFirst);
        return isEven ? way - 0.5f : way;
    }
}
