/*
 * Fills a shelf with one deal of the inbox and opens that deal's window when it is pressed. Init
 * writes the texts, sale, contents, price, pictures and timer from the offer, and keeps the offer
 * and the callback. The press handler from OnCreated reads both only when pressed, so a later Init
 * changes what it opens without a second subscription.
 */
using Ostrel.Frame.Resources;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Shop.Deals;

/// <summary>A special deal on a shelf of its own, dressed with the picnic cloth.</summary>
public sealed class ShopPackController : UiComponent
{
    private Action refresh = static () => { };

    public CButton BtnWhole = null!;

    /// <summary>An offer can bring its own.</summary>
    public LocalizedDataDownloader cloth = null!;
    public RectTransform contentParent = null!;
    public Label lblTitle = null!;
    public Label lblSubtitle = null!;
    public Label lblSale = null!;
    public SceneObject pnlTimer = null!;
    public Label lblTimer = null!;
    public PriceView price = null!;

    public ShopOfferMessage Pack { get; private set; } = null!;

    public void Init(ShopOfferMessage offer, Action whenGone)
    {
        (Pack, refresh) = (offer, whenGone);
        var texts = Root.Instance.Text;
        Object.Name = ObjectNames.Shop.PackCategory + offer.AssetName;
        BtnWhole.Object.Name = offer.AssetName + "_Pack";
        lblTitle.Text = texts.GetText(offer.LocalizedName ?? "");
        lblSubtitle.Text = texts.GetText(offer.LocalizedSubtitle ?? "");
        BaseShopPackViewData.ShowSale(offer, lblSale);
        BaseShopPackViewData.Fill(contentParent, offer, hasDetails: false);
        // Pennies if the store has a ware for the offer, else its own coins and gems.
        price.Show(SpecialOffers.PriceOf(offer));
        BtnWhole.Get<Image>()!.Sprite = Root.Instance.Res.Load<Sprite>(offer.IsIAP ? "Sprites/Shop/Deal/pack-pennies" : "Sprites/Shop/Deal/pack");
        cloth.Show("Offers", offer.Image);
        pnlTimer.ActiveSelf = offer.LastsUntil != BaseInboxMessage.NoEnd;
        // A deal without an end has to stop the countdown, or one started by an earlier Init would
        // go on and call its whenGone.
        if (offer.LastsUntil == BaseInboxMessage.NoEnd) Countdown.On(lblTimer).Stop();
        else Countdown.On(lblTimer).Run(offer.LastsUntil, whenGone);
    }

    protected override void OnCreated() => BtnWhole.Clicked += () => SpecialOffers.Open(Pack, NewShopSpecialDealWindow.DisplayLocations.Shop, refresh);
}
