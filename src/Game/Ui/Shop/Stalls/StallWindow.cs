using Ostrel.Engine.Animation.Tweens;
using Ostrel.Frame.Ui.Shop;

namespace Ostrel.Game.Ui.Shop.Stalls;

/// <summary>What the player looks at.</summary>
/// <param name="Item">As it stood on the shelf.</param>
/// <param name="Refresh">Shows the shelves anew.</param>
public sealed record ShopOrder(ShopItemData Item, Action Refresh);

/// <summary>One ware before it is bought. The price is the one that holds now, on the tag as well as for the purchase.</summary>
/// <typeparam name="TSelf">The class itself.</typeparam>
public abstract class StallWindow<TSelf> : GameWindow<TSelf, ShopOrder> where TSelf : StallWindow<TSelf>
{
    /// <summary>Seconds after a purchase in which a second click buys nothing: the price may be another one.</summary>
    private const float Rest = 0.6f;

    private const float HopSize = 1.5f;

    public ShopStall stall = null!;
    public PriceTag prices = null!;
    public CButton BtnBuy = null!;
    public CButton BtnBack = null!;

    protected ShopItemData Item { get; private set; } = null!;

    /// <summary>What the keeper says.</summary>
    protected abstract string Speech { get; }

    /// <summary>As it is at this moment; null when the shop does not sell it any more.</summary>
    private ShopItemData? Current => ShopStock.Now.Find(Item) is { FreeItem: null } found ? found : null;

    protected override void Show()
    {
        Item = Param.Item;
        KeepHudInSight();
        BtnBack.Clicked += Close;
        BtnBuy.Clicked += OnBuyClick;
        Context.SoundManager.PlaySfx("Awning");
        Refresh();
    }

    public override void LanguageChanged(string locale) => Refresh();

    public override void OnActive() => Refresh();

    /// <summary>What has left the shop cannot be bought any more.</summary>
    protected virtual void Refresh()
    {
        if (Current is not { } current)
        {
            Close();
            ShopStock.SayTooLate();
            return;
        }

        Item = current;
        stall.Show(Item, Speech);
        prices.Show(Item, Refresh);
    }

    protected abstract SentRequest Buy();

    /// <summary>The price that holds now comes with a hop.</summary>
    private void OnBought(RequestEnd end)
    {
        Param.Refresh();
        if (end != RequestEnd.Answered || !this.Alive()) return;
        BtnBuy.Interactable = false;
        prices.Object.SpringFrom(HopSize, Rest);
        After(Rest, () => BtnBuy.Interactable = true);
    }

    private void OnBuyClick()
    {
        var read = Read(Item);
        Refresh();

        // Nobody pays more than he has read, or gets less.
        if (Current is { } now && Read(now) == read) Purse.Pay(now.Price.Cost, () => Buy().Covered().Finally(OnBought));

        static (int Soft, int Hard, string Name, string Bonus) Read(ShopItemData item) => (item.Price.Cost.Soft, item.Price.Cost.Hard, item.Name, item.Bonus);
    }
}
