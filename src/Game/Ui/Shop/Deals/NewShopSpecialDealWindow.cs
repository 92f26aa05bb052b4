using Ostrel.Frame.Resources;
using Ostrel.Frame.Ui.Shop;
using Ostrel.Game.Services.Store;
using Ostrel.Game.Ui.Shop.Pennies;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Shop.Deals;

/// <summary>A special deal in its picnic hamper: it is taken as a whole, or not at all.</summary>
public sealed class NewShopSpecialDealWindow : GameWindow<NewShopSpecialDealWindow, NewShopSpecialDealWindow.SpecialDealParams>
{
    private bool isBought;

    /// <summary>Of an offer that brings its own.</summary>
    public LocalizedDataDownloader cloth = null!;

    public RectTransform contentParent = null!;
    public Label lblTitle = null!;
    public Label lblSubtitle = null!;
    public Label lblSale = null!;
    public SceneObject pnlTimer = null!;
    public Label lblTimer = null!;
    public PriceView cost = null!;
    public CButton BtnBuy = null!;
    public CButton BtnRefuse = null!;

    private ShopOfferMessage Offer => Param.OfferMessage;

    protected override void Show()
    {
        var texts = Context.TextManager;
        lblTitle.Text = texts.GetText(Offer.LocalizedTitle ?? "");
        lblSubtitle.Text = texts.GetText(Offer.LocalizedSubtitle ?? "");
        BaseShopPackViewData.ShowSale(Offer, lblSale);
        Root.Instance.Sound.PlaySfx("HamperPop");
        ShopReports.OfferShown(Offer, Param.Location);
        cloth.Object.ActiveSelf = !string.IsNullOrEmpty(Offer.Image);
        cloth.Show("Offers", Offer.Image);
        BaseShopPackViewData.Fill(contentParent, Offer, hasDetails: true);
        cost.Show(SpecialOffers.PriceOf(Offer));
        BtnBuy.Clicked += Buy;
        BtnRefuse.Clicked += Close;
        View.CloseStart += _ => (isBought ? Param.OnBought : Param.OnRefuse)?.Invoke();
        pnlTimer.ActiveSelf = Offer.LastsUntil != BaseInboxMessage.NoEnd;
        if (Offer.LastsUntil != BaseInboxMessage.NoEnd) Countdown.On(lblTimer).Run(Offer.LastsUntil, CloseWhenOver);
    }

    /// <summary>Whoever has paid in time gets it.</summary>
    private void CloseWhenOver()
    {
        if (!isBought && View.CurrentState is Window.State.Open or Window.State.Opening) Close();
    }

    private void Buy()
    {
        if (Offer.IsIAP) StoreSheetWindow.Open(new(Offer.StoreIds[PennyStore.Name], lblTitle.Text, PictureOf(Offer), Receive));
        else Purse.Pay(SpecialOffers.PriceOf(Offer).Cost, () => Context.User.Actions.BuyOffer(Offer.Key!, reply => Receive(reply.Reward)).Covered());
    }

    /// <summary>Of what lies in it; cards have faces in place of a picture.</summary>
    private string PictureOf(ShopOfferMessage offer) => OfferContents.Of(offer, Context.User).Select(static thing => thing.Picture).FirstOrDefault(static picture => picture.Length > 0) ?? "Sprites/Shop/gems_3";

    private void Receive(Reward reward)
    {
        isBought = true;
        ShopReports.OfferBought(Offer, Param.Location);
        Root.Instance.Sound.PlaySfx("MagpiePleased");
        Close();
        SpecialPacksPurchaser.ProcessReward(Offer, reward, isBought: true);
    }

    /// <param name="OfferMessage">The deal.</param>
    /// <param name="OnBought">Runs when it was taken.</param>
    /// <param name="OnRefuse">Runs when it was not, or its time is over.</param>
    /// <param name="Location">Where it was opened.</param>
    public sealed record SpecialDealParams(ShopOfferMessage OfferMessage, Action? OnBought = null, Action? OnRefuse = null, DisplayLocations Location = DisplayLocations.Shop);

    /// <summary>Where it was opened.</summary>
    public enum DisplayLocations
    {
        Shop = 0,
        Game = 1,
        Event = 2,
    }
}
