using Ostrel.Engine.Graphics;
using Ostrel.Frame.Core;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;

namespace Ostrel.Game.Ui.Shop.Stalls;

/// <summary>The keeper gives gems away, and is happy about it for once.</summary>
public sealed class ShopGemsThxWindow : GameWindow<ShopGemsThxWindow, ShopGemsThxWindow.Gift>
{
    public Label lblTitle = null!;
    public Label lblDesc = null!;
    public Image imgGems = null!;
    public Label lblGemsAmount = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        Root.Instance.Sound.PlaySfx("Gems");
        WriteTexts();
        imgGems.Sprite = Root.Instance.Res.Load<Sprite>($"Sprites/Shop/{Param.Item.SpriteIcon}");
        lblGemsAmount.Text = $"+{Param.Item.Reward.Hard}";
        BtnBack.Clicked += Close;
        View.CloseStart += _ => Param.CountUp();
    }

    public override void LanguageChanged(string locale) => WriteTexts();

    private void WriteTexts()
    {
        lblTitle.Text = Text(Param.Title);
        lblDesc.Text = Text(Param.Words);
    }

    /// <param name="Item">The gems.</param>
    /// <param name="CountUp">Lets them fly to their counter.</param>
    /// <param name="Title">A text key, as is what the keeper says.</param>
    public sealed record Gift(ShopItemData Item, Action CountUp, string Title = "STR_SHOP_GIFT_TITLE", string Words = "STR_CONFIRMATION_HC_SUBSCIPTION_BUY");
}
