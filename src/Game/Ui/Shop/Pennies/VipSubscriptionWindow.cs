/*
 * Sells the subscription, hands out its daily gems and lets the player cancel it. Show wires the
 * buttons and the store's event, then calls Refresh, which redraws from a new Hen.Now. The same
 * Refresh runs when the store changes, the window becomes active, the language changes, a
 * collection ends or the countdown runs out.
 */
using Ostrel.Game.Services.Store;
using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Game.Ui.Shop.Pennies;

/// <summary>The hen at home: what she brings, what she costs, and how to be rid of her.</summary>
public sealed class VipSubscriptionWindow : GameWindow<VipSubscriptionWindow>
{
    private const string Question = "VipCancelWindow";

    public Label lblGemsImmediately = null!;
    public Label lblGemsDaily = null!;
    public SceneObject lblActivated = null!;
    public SceneObject lblBecome = null!;
    public SceneObject eggs = null!;
    public CButton BtnSubscribe = null!;
    public PriceView cost = null!;
    public CButton BtnCollect = null!;
    public SceneObject lblCollect = null!;
    public Label lblPickUpCountdown = null!;
    public SceneObject lblCancelHint = null!;
    public CButton BtnCancel = null!;
    public CButton BtnBack = null!;

    private static StorePackage? Package => Hen.Now.Package;

    protected override void Show()
    {
        // PocketMoneyWindow looks for this key before it shows the letter about the hen.
        Root.Instance.DataSaver.Save(KXUiConfig.DataKey.HasMetHen, true);
        Root.Instance.Sound.PlaySfx("Cluck");
        BtnBack.Clicked += Close;
        BtnSubscribe.Clicked += static () => GemPacksPurchaser.Subscribe(Package!);
        BtnCollect.Clicked += () => GemPacksPurchaser.CollectSubscription(Package!).Finally(Refresh);
        BtnCancel.Clicked += () => ConfirmationController.Open(new()
        {
            Text = Text("STR_VIP_CANCEL_ASK"),
            OkAction = static () => PennyStore.Current.Cancel().Covered(),
        }, name: Question);
        PennyStore.Current.Changed += Refresh;
        Refresh();
    }

    public override void OnActive() => Refresh();

    public override void LanguageChanged(string locale) => Refresh();

    protected override void OnDestroyed()
    {
        // The store can outlive the window, and a handler left behind would call Refresh on
        // destroyed labels. On quitting the store is not touched any more.
        if (!Root.IsQuitting) PennyStore.Current.Changed -= Refresh;
    }

    private void Refresh()
    {
        var hen = Hen.Now;
        if (hen.Package is not { } package) return;
        lblGemsImmediately.Text = Text("STR_VIP_GEMS_IMMEDIATELY", "value", $"{package.BonusGems}");
        lblGemsDaily.Text = Text("STR_VIP_GEMS_DAILY", "value", $"{package.GemAmount}");
        (lblActivated.ActiveSelf, lblBecome.ActiveSelf) = (hen.IsHere, !hen.IsHere);
        // Stays needs the important hen, a running month and renewal; without renewal the button
        // is hidden even while the paid month runs on.
        BtnCancel.Object.ActiveSelf = hen.Stays;
        lblCancelHint.ActiveSelf = !hen.IsHere;
        // Null without a counter or without this ware; the button below is then disabled.
        var price = PennyStore.Current.Counter?.Wares.GetValueOrDefault(package.ID)?.Price;
        BtnSubscribe.Object.ActiveSelf = !hen.IsHere;
        BtnSubscribe.Enable(price is not null);
        cost.Show(Price.AtStore(price ?? ""));
        GemsSubscriptionController.ShowEggs(hen, BtnCollect, eggs, lblCollect, lblPickUpCountdown, Refresh);
    }
}
