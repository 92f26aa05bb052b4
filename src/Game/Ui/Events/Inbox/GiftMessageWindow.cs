/*
 * Shows an offer as a card made from the asset that the offer names, and takes it with the same
 * BuyOffer request that a purchase uses. The window builds the card and sends the request; the
 * card fills in its own texts and banner.
 */
using Ostrel.Frame.Resources;
using Ostrel.Game.Ui.Shop.Deals;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Events.Inbox;

/// <summary>A parcel from the inbox: an offer that costs nothing.</summary>
public sealed class GiftMessageWindow : GameWindow<GiftMessageWindow, GiftMessageWindow.GiftData>
{
    public SceneObject pnlContent = null!;
    public CButton BtnClaim = null!;

    protected override void Show()
    {
        Context.SoundManager.PlaySfx("Paper");
        var offer = Param.OfferMsg;
        Root.Instance.AsyncFactory.Ui.GetEventInfo<GiftMessageData>(offer.AssetName, "Gift", pnlContent).Show(offer);
        BtnClaim.Clicked += () => Context.User.Actions.BuyOffer(offer.Key ?? "", reply =>
        {
            // Runs only on a reply, so a failed request leaves the parcel unmarked; InboxPopups
            // passes SaveMessageId here.
            Param.OnClaim?.Invoke();
            SpecialPacksPurchaser.ProcessReward(offer, reply.Reward, isBought: false);
        }).Covered().Finally(() =>
        {
            // What was refused stays in the inbox.
            if (this.Alive()) Close();
        });
    }

    public sealed record GiftData(ShopOfferMessage OfferMsg, Action? OnClaim = null);
}

/// <summary>What the card in the parcel says.</summary>
public sealed class GiftMessageData : UiComponent
{
    public LocalizedDataDownloader? imgBanner;
    public Label? lblTitle;
    public Label? lblSubTitle;

    public void Show(ShopOfferMessage offer)
    {
        Write(lblTitle, offer.LocalizedTitle);
        Write(lblSubTitle, offer.LocalizedSubtitle);
        imgBanner?.Show("Offers", offer.Image);
    }

    private static void Write(Label? label, string? key)
    {
        // Without a key the label keeps the text it has in the asset, and a card may lack the
        // label altogether.
        if (!string.IsNullOrEmpty(key)) label?.Text = Root.Instance.Text.GetText(key);
    }
}
