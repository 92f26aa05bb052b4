/*
 * Ties the player's events to the values at the top of the screen. OnCreated fetches the view and
 * wires its buttons, and must run before Init, which hands that view to a new HudDataLoader and
 * subscribes it to the user. From then on events refresh the values, and each update lets the
 * loader count its waiting time. OnDestroyed takes the handlers off again.
 */
using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Frame.Ui.Shop;
using Ostrel.Game.Ui.Players;

namespace Ostrel.Game.Ui.Hud;

/// <summary>The player's name, level and riches over all sections.</summary>
public sealed class MainHudController : MainFrameHudController
{
    public MainHudView HudView { get; private set; } = null!;

    public HudDataLoader HudDataLoader { get; private set; } = null!;

    public override void Init()
    {
        var user = Context.User;
        // Without a user the loader stays null, which is why LanguageChanged, OnUpdate and
        // OnDestroyed test for it.
        if (user is null) return;
        HudDataLoader = new HudDataLoader(user, HudView);
        HudDataLoader.Load();
        ShowName();
        user.Events.OnCurrencyChanged += HudDataLoader.RefreshHUD;
        user.Events.OnXpChanged += OnXpChanged;
        user.Events.OnTrophiesChanged += HudDataLoader.OnTrophiesChanged;
        Context.User.Events.OnLeveledUp += OnXpChanged;
        Root.Instance.UiManager.EventDispatcher.Register(Types.PlayerNameChanged, ShowName);
    }

    public override void LanguageChanged(string locale)
    {
        if (HudDataLoader is null) return;
        HudDataLoader.Load();
        ShowName();
    }

    public override void ShowPlayer(bool shown)
    {
        if (shown) HudView.SetHudPanels(MainHudView.Panels.All);
        else HudView.SetHudPanels(MainHudView.Panels.HudCoinsPanel, MainHudView.Panels.HudGemsPanel);
    }

    protected override void OnCreated()
    {
        HudView = Get<MainHudView>()!;
        foreach (var button in (CButton[])[HudView.BtnHudXpIcon, HudView.BtnProfileBig])
            button.Clicked += static () => PlayerProfileWindow.Open();
        foreach (var button in (CButton[])[HudView.BtnBuySC, HudView.BtnBuySCBig]) button.Clicked += static () => ShopDoor.Open(ObjectNames.Shop.CoinsShopCategory);
        foreach (var button in (CButton[])[HudView.BtnBuyHC, HudView.BtnBuyHCBig]) button.Clicked += static () => ShopDoor.Open(ObjectNames.Shop.GemsShopCategory);
    }

    /// <summary>
    /// While a reward is expected, the loader adds up these seconds and loads the true values once
    /// more than 10 have passed without an arrival.
    /// </summary>
    protected override void OnUpdate() => HudDataLoader?.Wait(Clock.Delta);

    protected override void OnDestroyed()
    {
        if (Root.IsQuitting || HudDataLoader is null) return;
        // Removal works because the loader is still the same object as in Init; a new one put in
        // its place would leave the old handlers attached.
        Context.User.Events.OnCurrencyChanged -= HudDataLoader.RefreshHUD;
        Context.User.Events.OnXpChanged -= OnXpChanged;
        Context.User.Events.OnLeveledUp -= OnXpChanged;
        Context.User.Events.OnTrophiesChanged -= HudDataLoader.OnTrophiesChanged;
        Root.Instance.UiManager.EventDispatcher.Unregister(Types.PlayerNameChanged, ShowName);
    }

    /// <summary>
    /// Serves both the change of XP and the new level; the amount is not used.
    /// </summary>
    private void OnXpChanged(int amount) => HudDataLoader.Xp.Refresh();

    /// <summary>
    /// The optional argument lets one method be both event handler and plain call; the name itself
    /// is read from TextUtils.
    /// </summary>
    private void ShowName(string? changed = null) => HudView.playerName.Text = TextUtils.OwnName;
}
