using Ostrel.Engine.Animation.Tweens;
using Ostrel.Engine.Ui;
using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Frame.Ui.Shop;
using Ostrel.Game.Services.Reports;
using Ostrel.Game.Services.Store;
using Ostrel.Game.Ui.Shop.Deals;
using Ostrel.Game.Ui.Shop.Pennies;
using Ostrel.Game.Ui.Shop.Stalls;
using static Ostrel.Game.Ui.Shop.ShopItemData;

namespace Ostrel.Game.Ui.Shop;

/// <summary>The shop: its keeper stands at the counter, the cabinet with the wares scrolls beside her.</summary>
public sealed class ShopContentController : MainFrameMiddleController, IShopContent
{
    private const float JoyTime = 2;
    private const float ScrollTime = 0.4f;

    /// <summary>Seconds from one shelf to the next.</summary>
    private const float ShelfDelay = 0.06f;

    /// <summary>Where the cabinet is to stop; empty: it stays.</summary>
    private string scrollCategory = "";

    public Image keeper = null!;
    public ScrollComponent scrollPanel = null!;
    public ShopCategoryController FreeCategory = null!;
    public ShopCategoryController OffersShopCategory = null!;
    public ShopCategoryController ChestShopCategory = null!;
    public ShopCategoryController CoinsShopCategory = null!;

    public ShopCategoryController GemsShopCategory = null!;

    /// <summary>The pennies in the purse; unseen until the store has told them.</summary>
    public SceneObject pnlPurse = null!;
    public Label lblPurse = null!;
    public GemsSubscriptionController VipSubscription = null!;

    /// <summary>Special deals, each on its own shelf.</summary>
    public PooledList packs = null!;

    /// <summary>Until the cards on offer change.</summary>
    public Label lblTimer = null!;

    public override void Load()
    {
        using var loading = AnalyticsManager.Measure(AnalyticsEvent.shop_load_time);
        base.Load();
        Refresh();
        PennyStore.Current.Changed += Refresh;
    }

    public override void Refresh()
    {
        var stock = ShopStock.Now;
        FreeCategory.Show(stock.Free, OnClick, Refresh);
        packs.Show(SpecialOffers.InShop(Context.User, Clock.UnixMilliseconds), (shelf, offer) => shelf.Get<ShopPackController>()!.Init(offer, Refresh));
        OffersShopCategory.Show(stock.Cards, OnClick, Refresh);
        ChestShopCategory.Show(stock.Chests, OnClick, Refresh);
        CoinsShopCategory.Show(stock.Coins, OnClick, Refresh);
        GemsShopCategory.Show(stock.Gems, OnClick, Refresh);
        pnlPurse.ActiveSelf = PennyStore.Current.Counter is not null;
        lblPurse.Text = TextUtils.GetNumberWithSpacing(PennyStore.Current.Counter?.Pennies ?? 0);
        VipSubscription.Refresh(Refresh);
        if (Context.User.Offers.NextCardOfferRefreshTimestamp is > 0 and var change) Countdown.On(lblTimer).Run(change, ShowNewCards, Context.TextManager.GetText("STR_SHOP_NEW_IN"));
    }

    public override void Open()
    {
        scrollCategory = "";
        scrollPanel.VerticalPosition = 1;
        Context.SoundManager.PlaySfx("ShopBell");
        ShopReports.Opened();
        PennyStore.Current.Visit();
        var delay = 0f;
        foreach (var category in scrollPanel.Content.AllInChildren<ShopCategoryController>()) category.Arrive(delay += ShelfDelay);
    }

    public override void LanguageChanged(string locale) => Refresh();

    public void SetScrollToCategory(string category) => scrollCategory = category;

    protected override void OnDestroyed()
    {
        if (!Root.IsQuitting) PennyStore.Current.Changed -= Refresh;
    }

    protected override void OnUpdate()
    {
        // She comes out from behind the counter to sell. Windows to which the player will go back do not count.
        keeper.Object.ActiveSelf = Context?.WindowManager.GetActualWindow()?.Get<Canvas>() is not { Enabled: true };

        // On the first visit the gems come a moment later.
        if (scrollCategory.Length == 0 || scrollPanel.Content.Child(scrollCategory) is not { ActiveSelf: true } target) return;
        scrollCategory = "";

        // A lesson leads to what it talks about.
        if (Root.Instance.UiManager.Tutorial?.GetActualTutorialStep().Length is null or 0) ScrollTo(target);
    }

    /// <summary>The shelves are still taking their places when the player enters.</summary>
    private void ScrollTo(SceneObject category)
    {
        var start = scrollPanel.ScrolledDown;
        scrollPanel.Object.Tween(0, 1, ScrollTime, at => scrollPanel.ScrolledDown = float.Lerp(start, PlaceOf(category), at)).Ease(Eases.OutCubic);
    }

    private float PlaceOf(SceneObject category)
    {
        var room = MathF.Max(0, scrollPanel.Content.Rect.Size.Y - scrollPanel.Rect.Size.Y);
        return MathF.Min(room, scrollPanel.Content.Children.TakeWhile(child => child != category).Where(static child => child.ActiveSelf).Sum(static child => child.Rect.Size.Y));
    }

    /// <summary>What lies on the stall may be for sale today as well.</summary>
    private void ShowNewCards()
    {
        Refresh();
        Context.WindowManager.GetWindow(KXUiConfig.Window.ShopOfferConfirmWindow)?.OnActive();
    }

    /// <summary>For once she has given something away.</summary>
    private void Rejoice()
    {
        Refresh();
        keeper.Sprite = Root.Instance.Res.Load<Sprite>("Sprites/Shop/Keeper/keeper_joy");
        keeper.Object.Tween(0, 1, JoyTime, static _ => { }).Then(() => keeper.Sprite = Root.Instance.Res.Load<Sprite>("Sprites/Shop/Keeper/keeper_welcome"));
    }

    private void OnClick(ShopCardController ware)
    {
        var item = ware.Data;
        ShopReports.ItemClicked(item);
        var order = new ShopOrder(item, Refresh);
        if (item.FreeItem is not null) FreeItems.Take(item, ware.Icon, Rejoice);
        else if (ShopStock.Now.Find(item) is null) ShopStock.SayTooLate();
        else if (item.Type == ItemType.CHEST) ShopBuyConfirmWindow.Open(order);
        else if (item.Type == ItemType.COIN) ShopCoinsConfirmWindow.Open(order);
        else if (item.Type == ItemType.HERO) ShopOfferConfirmWindow.Open(order);
        else GemPacksPurchaser.Buy(item);
    }
}
