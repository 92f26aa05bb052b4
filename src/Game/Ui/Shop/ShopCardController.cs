/*
 * Shows one ware of the shop as locked, collected, free or for sale. Init derives the state from
 * the data and switches the panels to match, so the same niche can be given other data later.
 * ShowWare does the picture, name and bonus from Data, which has to be set before it, and PriceTag
 * does the price. When a lock, bonus or discount runs out, refresh is called to show the shelves
 * again.
 */
using Ostrel.Engine.Animation.Tweens;
using Ostrel.Game.Ui.Cards;
using static Ostrel.Game.Ui.Shop.ShopItemData;

namespace Ostrel.Game.Ui.Shop;

/// <summary>One ware in its niche. Its state is that of its data: nothing stays from what stood there before.</summary>
public sealed class ShopCardController : UiComponent
{
    private const float SwingAngle = 8;
    private const float SwingTime = 0.4f;

    /// <summary>How each picture stands in its niche.</summary>
    public List<Niche> Niches { get; set; } = [];

    /// <summary>Only what can be taken for nothing shines.</summary>
    public SceneObject glow = null!;

    public Image imgBackground = null!;
    public Image? imgIcon;
    public Label lblName = null!;
    public SpecialDealCardController? card;

    /// <summary>How many of the card the player has.</summary>
    public CardCounterBar? copies;
    public CButton BtnBuy = null!;
    public PriceTag prices = null!;
    public SceneObject pnlFree = null!;
    public Label lblFree = null!;
    public SceneObject adAnchor = null!;
    public SceneObject pnlCollected = null!;
    public Label lblCountdown = null!;
    public SceneObject pnlLocked = null!;
    public Label lblMission = null!;
    public SceneObject bonusAnchor = null!;
    public Label lblBonus = null!;
    public SceneObject bonusTime = null!;
    public Label lblBonusTime = null!;
    public SceneObject vipBadge = null!;
    public SceneObject imgNewCard = null!;

    public ShopItemData Data { get; private set; } = null!;

    /// <summary>
    /// A niche without imgIcon has to have a card.
    /// </summary>
    public RectTransform Icon => imgIcon?.Rect ?? card!.Rect;

    /// <param name="data">What stands there now.</param>
    /// <param name="refresh">Shows the shelves anew, as something on them has changed with the time.</param>
    public void Init(ShopItemData data, Action refresh)
    {
        Data = data;
        // Free cards share one fixed name, cards for sale carry their ID behind a prefix, and
        // other wares have the bare ID.
        Object.Name = data is { Type: ItemType.HERO } ? data.FreeItem is null ? ObjectNames.Shop.OfferCard + data.ID : ObjectNames.Shop.FreeOfferCard : data.ID;
        BtnBuy.Object.Name = ObjectNames.Shop.BtnBuy + data.ID;
        var isLocked = data.UnlockAt.Length > 0;
        // A free item does not count as sold even while it cannot be taken, so no price appears in
        // its place.
        var isSold = data.FreeItem is null && !isLocked;
        ShowWare(isSeen: !isLocked && !data.IsCollected, refresh);
        BtnBuy.Interactable = isSold || data.IsFree;
        glow.ActiveSelf = pnlFree.ActiveSelf = data.IsFree;
        adAnchor.ActiveSelf = data.IsFree && FreeItems.CostTale;
        // Reads adAnchor back, so it has to be set first: a free card that costs a tale says
        // STR_EARN, the rest STR_FREE.
        TextExt.Write(lblFree, adAnchor.ActiveSelf && data.Type == ItemType.HERO ? "STR_EARN" : "STR_FREE");
        vipBadge.ActiveSelf = data.Vip;
        imgNewCard.ActiveSelf = data.IsNew && !data.IsCollected;

        pnlLocked.ActiveSelf = isLocked;
        // The order counts from zero and the player from one: order 4 is shown as mission 5.
        if (isLocked) lblMission.Text = Root.Instance.Text.GetText("STR_MISSION", "value", $"{Root.User.Campaign.GetMainMissionAbsoluteOrder(data.UnlockAt) + 1}");

        pnlCollected.ActiveSelf = data.IsCollected && !isLocked;
        if (data.IsCollected) Countdown.On(lblCountdown).Run(data.Price.LockedUntil, refresh);
        else Countdown.On(lblCountdown).Stop();

        prices.Object.ActiveSelf = isSold;
        if (isSold) prices.Show(data, refresh);
    }

    /// <summary>
    /// Goes by the panel that Init has switched on, so it has to come after Init.
    /// </summary>
    public void SwingTag(float delay)
    {
        var tag = pnlFree.ActiveSelf ? pnlFree : prices.Object;
        // Turns from 8 back to 0 in 0.4 seconds; OutBack swings a little past 0 before it comes to
        // rest.
        tag.Tween(SwingAngle, 0, SwingTime, angle => tag.Transform.LocalRotation = angle).Ease(Eases.OutBack).Delay(delay);
    }

    private void ShowWare(bool isSeen, Action refresh)
    {
        // Locked and collected wares show neither bonus nor name.
        var hasBonus = isSeen && Data.Bonus.Length > 0;
        bonusAnchor.ActiveSelf = hasBonus;
        lblBonus.Text = Data.Bonus;
        bonusTime.ActiveSelf = hasBonus && Data.BonusTimestamp > 0;
        // The timestamp is in seconds and Run takes milliseconds: 1,500 becomes 1,500,000.
        if (bonusTime.ActiveSelf) Countdown.On(lblBonusTime).Run(Data.BonusTimestamp * 1000, refresh);
        else Countdown.On(lblBonusTime).Stop();
        // With a bonus the plain name is struck through, as lblBonus says what is given instead.
        lblName.Text = !isSeen ? "" : hasBonus ? TextUtils.StrikeThrough(Data.Name) : Data.Name;
        if (card is not null)
        {
            card.Show(Data.SpriteIcon, "");
            // Wherever there is a card, copies has to be set too.
            if (Data.FreeItem is null) copies!.ShowCopiesOf(Data.ID);
            else copies!.Hide();
            imgBackground.Ramp = Data.FreeItem is null ? "wood" : "green";
            // The card has drawn the picture itself, so imgIcon may be null here and Niches is not
            // asked.
            return;
        }

        imgIcon!.Sprite = Data.Type == ItemType.CHEST
            ? UiHelper.GetChestIcon(Data.SpriteIcon)
            : Root.Instance.Res.Load<Sprite>($"Sprites/Shop/{Data.SpriteIcon}");
        // A picture without an entry in Niches leaves ramp and size as they are, so a new one that
        // needs its own look has to be added there.
        if (Niches.Find(niche => niche.Icon == Data.SpriteIcon) is not { } look) return;
        imgBackground.Ramp = look.Ramp;
        imgIcon.Rect.Size = new Vector2(look.Size);
    }

    /// <param name="Icon">The picture.</param>
    /// <param name="Ramp">A colour that it does not have itself.</param>
    /// <param name="Size">The picture's.</param>
    public sealed record Niche(string Icon, string Ramp, float Size = 126);
}
