namespace Ostrel.Game.Ui.Shop.Stalls;

/// <summary>The keeper hands gems over, and is happy about it for once.</summary>
public sealed class ShopGemsThxWindow : GameWindow<ShopGemsThxWindow, ShopGemsThxWindow.Gift>
{
    public Label lblTitle = null!;
    public Label lblDesc = null!;
    public Image imgGems = null!;

    /// <summary>The subscription's emblem stands in the gems' place when she brings them.</summary>
    public SceneObject ImgMonthlyIcon = null!;
    public SceneObject imgVipBagde = null!;
    public Label lblGemsAmount = null!;
    public CButton BtnBack = null!;

    /// <summary>Now, or once the player has been thanked for what came before.</summary>
    public static void Thank(Gift gift) => Root.Instance.UiManager.Thanks.Add(() =>
    {
        if (Open(gift) is null) gift.CountUp();
    });

    protected override void Show()
    {
        Root.Instance.Sound.PlaySfx("Gems");
        WriteTexts();
        var isHers = Param.Picture is null;
        imgGems.Object.ActiveSelf = !isHers;
        ImgMonthlyIcon.ActiveSelf = isHers;
        imgVipBagde.ActiveSelf = isHers && Context.User.Vip;
        if (!isHers) Root.Instance.AsyncFactory.Ui.GetShopItemIcon($"Sprites/Shop/{Param.Picture}", gems => imgGems.Sprite = gems, imgGems);
        lblGemsAmount.Text = $"+{Param.Gems}";
        BtnBack.Clicked += Close;
        View.CloseStart += _ => Param.CountUp();
    }

    public override void LanguageChanged(string locale) => WriteTexts();

    private void WriteTexts()
    {
        lblTitle.Text = Text(Param.Title);
        lblDesc.Text = Text(Param.Words);
    }

    /// <param name="Gems">How many.</param>
    /// <param name="Picture">The gems' in the shop; null: they come from the subscription.</param>
    /// <param name="Title">A text key, as is what the keeper says.</param>
    /// <param name="CountUp">Lets them fly to their counter.</param>
    public sealed record Gift(int Gems, string? Picture, string Title, string Words, Action CountUp);
}
