using Ostrel.Frame.Resources;
using Ostrel.Game.Ui.Shop.Deals;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Events.Inbox;

/// <summary>A parcel from the inbox: an offer that costs nothing.</summary>
public sealed class GiftMessageWindow : GameWindow<GiftMessageWindow, GiftMessageWindow.GiftData>
{
    public Label lblTitle = null!;
    public Label lblSubTitle = null!;
    public LocalizedDataDownloader imgBanner = null!;
    public CButton BtnClaim = null!;

    protected override void Show()
    {
        Context.SoundManager.PlaySfx("Paper");
        var offer = Param.OfferMsg;
        Write(lblTitle, offer.LocalizedTitle);
        Write(lblSubTitle, offer.LocalizedSubtitle);
        imgBanner.Show("Offers", offer.Image);
        BtnClaim.Clicked += () => Context.User.Actions.BuyOffer(offer.Key ?? "", reply =>
        {
            Param.OnClaim?.Invoke();
            SpecialPacksPurchaser.ProcessReward(offer, reply.Reward, isBought: false);
        }).Covered().Finally(() =>
        {
            // What was refused stays in the inbox.
            if (this.Alive()) Close();
        });
    }

    private void Write(Label label, string? key)
    {
        if (!string.IsNullOrEmpty(key)) label.Text = Text(key);
    }

    public sealed record GiftData(ShopOfferMessage OfferMsg, Action? OnClaim = null);
}
