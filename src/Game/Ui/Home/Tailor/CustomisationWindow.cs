/*
 * Lets the player try on gear and bodies in a Fitting, which works on its own copy of the saved
 * options, so nothing reaches the server before Buy or Save. A tab fills the list through
 * SelectCategory, a click on an item changes the fitting, and Refresh then redraws figure,
 * palette, items, tabs and price from it. The same button buys while something worn is not owned,
 * and saves otherwise. Show must run first, since it creates the fitting and the tab map that the
 * other methods read.
 */
using Ostrel.Engine.Ui;
using Ostrel.Frame.Ui.Shop;
using Ostrel.Game.Battle.Avatars;

namespace Ostrel.Game.Ui.Home.Tailor;

/// <summary>The player dresses his avatar: he tries on what he likes, buys what is not his yet, and goes home in it.</summary>
public sealed class CustomisationWindow : GameWindow<CustomisationWindow>
{
    private readonly List<OstrelCustomItemCntr> customControllers = [];
    private Dictionary<CButton, string> categories = [];
    private Fitting fitting = null!;
    /// <summary>
    /// Null until the first tab opens, so the early return in SelectCategory cannot stop that first
    /// call.
    /// </summary>
    private CButton selectedCategory = null!;

    public AvatarFigure SprCharacter = null!;
    public SkinPalette skin = null!;
    public CButton BtnHats = null!;
    public CButton BtnFemaleHats = null!;
    public CButton BtnHair = null!;
    public CButton BtnFemaleHair = null!;
    public CButton BtnBeard = null!;
    public CButton BtnTshirt = null!;
    public CButton BtnFemaleTshirt = null!;
    public CButton BtnLogo = null!;
    public CButton BtnShorts = null!;
    public CButton BtnFemaleSkirt = null!;
    public CButton BtnOstrels = null!;
    public ScrollComponent scrollRect = null!;
    public SceneObject pnlCustomItems = null!;
    public CButton BtnBuyAllCustoms = null!;
    public Label lblBuySaveTitle = null!;
    public SceneObject lblSave = null!;
    public SceneObject pnlPrice = null!;
    public SceneObject pnlCoinPrice = null!;
    public Label lblCoinPrice = null!;
    public SceneObject pnlGemPrice = null!;
    public Label lblGemPrice = null!;
    public Label lblUserCoins = null!;
    public Label lblUserGems = null!;
    public CButton BtnBuyCoins = null!;
    public CButton BtnBuyGems = null!;
    public CButton BtnBack = null!;

    protected override void Show()
    {
        fitting = new Fitting(Context.User, Wardrobe.Shared);
        categories = new()
        {
            [BtnHats] = "hat",
            [BtnFemaleHats] = "f_hat",
            [BtnHair] = "hair",
            [BtnFemaleHair] = "f_hair",
            [BtnBeard] = "beard",
            [BtnTshirt] = "tshirt",
            [BtnFemaleTshirt] = "f_tshirt",
            [BtnLogo] = "tshirt_logo",
            [BtnShorts] = "shorts",
            [BtnFemaleSkirt] = "f_skirt",
            [BtnOstrels] = OstrelGearDefinition.Body,
        };
        foreach (var tab in categories.Keys) tab.Clicked += () => SelectCategory(tab);
        BtnBuyAllCustoms.Clicked += OnBuyAllClick;
        BtnBuyCoins.Clicked += static () => ShopErrand.Begin(ObjectNames.Shop.CoinsShopCategory);
        BtnBuyGems.Clicked += static () => ShopErrand.Begin(ObjectNames.Shop.GemsShopCategory);
        // Back does not save: what was only tried on is lost with the fitting.
        BtnBack.Clicked += Close;
        skin.Chosen += color =>
        {
            fitting.Skin = color;
            Refresh();
        };
        // The balance can change while the window is open, for instance through a purchase, so the
        // labels follow the event and not only the first call below.
        Context.User.Events.OnCurrencyChanged += RefreshUserCurrency;
        RefreshUserCurrency();
        OpenFirstCategory();
        Refresh();
    }

    protected override void OnDestroyed()
    {
        // The user's event would otherwise keep this window's handler and write to its labels
        // after it is gone.
        if (!Root.IsQuitting && Context is not null) Context.User.Events.OnCurrencyChanged -= RefreshUserCurrency;
    }

    /// <summary>
    /// Must agree with the check in SelectCategory: a body that cannot dress may open only the tab
    /// of bodies, so any other first tab would bring up the message and leave the list empty.
    /// </summary>
    private void OpenFirstCategory() => SelectCategory(fitting.BodyId switch
    {
        Globals.OstrelMale => BtnHats,
        Globals.OstrelFemale => BtnFemaleHats,
        _ => BtnOstrels,
    });

    private void SelectCategory(CButton tab)
    {
        if (tab == selectedCategory) return;
        // A refused tab returns before selectedCategory changes, so the open list and its marks
        // stay as they were.
        if (tab != BtnOstrels && !fitting.CanDress)
        {
            UiMessageBox.Say("STR_CANNOT_CUSTOMISE");
            return;
        }

        selectedCategory = tab;
        // The old items go before the new ones are made, since both live in pnlCustomItems and
        // Refresh walks customControllers, which must not hold destroyed items.
        foreach (var item in customControllers) item.Object.DestroyNow();
        customControllers.Clear();
        var template = Context.ResourceManager.LoadTemplate($"Prefabs/Ui/Components/Home/{(tab == BtnOstrels ? "BodyItem" : "CustomItem")}")!;
        foreach (var gear in fitting.Choices(categories[tab]))
        {
            var item = template.Make(pnlCustomItems).Get<OstrelCustomItemCntr>()!;
            item.Init(gear, Context.User, OnCustomItemClick);
            customControllers.Add(item);
        }

        scrollRect.VerticalPosition = 1;
        Refresh();
    }

    private void OnCustomItemClick(OstrelCustomItemCntr item)
    {
        // Try works as a switch: a second click on a worn piece takes it off.
        if (selectedCategory != BtnOstrels) fitting.Try(categories[selectedCategory], item.GearDef.ID);
        else if (item.GearDef.ID != fitting.BodyId) fitting.Become(item.GearDef.ID);
        Context.SoundManager.PlaySfx("Cloth");
        Refresh();
    }

    /// <summary>The mirror, the wares and the price show what is tried on.</summary>
    private void Refresh()
    {
        SprCharacter.Show(fitting.Config, Get<Canvas>()!.SortingOrder);
        skin.Show(fitting.Skin);
        skin.Object.ActiveSelf = fitting.CanDress;
        // Redone for the whole list, because putting one piece on also takes the mark from the
        // piece it replaces.
        foreach (var item in customControllers) item.Refresh(fitting.IsOwned(item.GearDef), fitting.IsWorn(item.GearDef));
        foreach (var (tab, category) in categories)
        {
            (tab.Object.Child("on")!.ActiveSelf, tab.Object.Child("off")!.ActiveSelf) = (tab == selectedCategory, tab != selectedCategory);
            if (tab == BtnOstrels) continue;
            // A body that can dress shows just the tabs whose category is among the parts of its
            // look. For other bodies the tabs keep their last visibility and only turn grey.
            if (fitting.CanDress) tab.Object.ActiveSelf = fitting.Look.Parts.ContainsKey(category);
            tab.SetGrey(!fitting.CanDress);
        }

        SetCustomsPrice(fitting.ToBuy);
    }

    /// <summary>
    /// An empty list means that everything worn is owned, and the button saves. Two pieces, one for
    /// 200 coins and one for 5 gems, give the text with count 2 and show both prices. Free pieces
    /// count as owned and do not get into the list.
    /// </summary>
    private void SetCustomsPrice(List<OstrelGearDefinition> toBuy)
    {
        var (texts, price) = (Context.TextManager, Fitting.PriceOf(toBuy));
        lblBuySaveTitle.Text = toBuy.Count switch
        {
            0 => texts.GetText("STR_SAVE_CHANGES"),
            1 => texts.GetText("STR_BUY_CUSTOM_ITEM"),
            _ => texts.GetText("STR_BUY_CUSTOM_ITEMS", "count", $"{toBuy.Count}"),
        };
        lblSave.ActiveSelf = toBuy.Count == 0;
        pnlPrice.ActiveSelf = toBuy.Count > 0;
        pnlCoinPrice.ActiveSelf = price.Soft > 0;
        pnlGemPrice.ActiveSelf = price.Hard > 0;
        lblCoinPrice.Text = TextUtils.GetNumberWithSpacing(price.Soft);
        lblGemPrice.Text = TextUtils.GetNumberWithSpacing(price.Hard);
    }

    private void RefreshUserCurrency()
    {
        lblUserCoins.Text = TextUtils.GetNumberWithSpacing(Context.User.SoftCurrency);
        lblUserGems.Text = TextUtils.GetNumberWithSpacing(Context.User.HardCurrency);
    }

    private void OnBuyAllClick()
    {
        // ToBuy builds a new list at each read, so it is read once here: what is priced is exactly
        // what Buy orders after payment.
        var toBuy = fitting.ToBuy;
        if (toBuy.Count == 0) Save();
        else Purse.Pay(Fitting.PriceOf(toBuy), () => Buy(toBuy));
    }

    /// <summary>All pieces travel together, and are worn from then on; he may still try on others.</summary>
    private void Buy(List<OstrelGearDefinition> toBuy)
    {
        // Needs at least one piece, since the cover is disposed only in the callback of a
        // purchase. OnBuyAllClick sees to that by sending an empty list to Save.
        var (actions, cover, left) = (Context.User.Actions, Cover.Patient(), toBuy.Count);
        actions.DelayActions();
        foreach (var gear in toBuy)
        {
            actions.BuyOstrelGear(gear.ID).Finally(() =>
            {
                // Only the last answer goes on: with three pieces, left falls to 2 and 1 and
                // returns, then reaches 0.
                if (--left > 0) return;
                cover.Dispose();
                // The window may have been closed meanwhile. The cover is disposed before this
                // test, so it does not outlive the window.
                if (!this.Alive()) return;
                if (fitting.ToSave() is { } look) actions.UpdateUserAvatar(Context.User.Name, look.SpriteOptions, look.BodyId);
                Refresh();
            });
        }

        actions.FlushActions();
        Context.SoundManager.PlaySfx("Scissors");
    }

    private void Save()
    {
        // When something has changed, the window closes only in the callback of the update; with
        // nothing to save it closes at once.
        if (fitting.ToSave() is { } look) Context.User.Actions.UpdateUserAvatar(Context.User.Name, look.SpriteOptions, look.BodyId, _ => Close()).Covered();
        else Close();
    }
}
