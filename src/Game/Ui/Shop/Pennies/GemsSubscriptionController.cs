/*
 * Shows the subscription in the shop: for sale, or while it runs, with its end and the gems to
 * collect. Refresh takes a new Hen.Now and sets the parts from it; ShowEggs does those about the
 * gems and also serves VipSubscriptionWindow. Countdowns and a finished collection call the shop's
 * callback, which is to bring the next Refresh.
 */
using Ostrel.Game.Services.Store;

namespace Ostrel.Game.Ui.Shop.Pennies;

/// <summary>The hen's own shelf: how long she stays, and the gems that she has laid.</summary>
public sealed class GemsSubscriptionController : UiComponent
{
    private Action refresh = static () => { };

    public Label lblTitle = null!;
    public Label lblDescription = null!;
    public SceneObject eggs = null!;
    public CButton BtnBuySubscription = null!;
    public CButton BtnCollectSubscription = null!;
    public SceneObject lblCollect = null!;
    public Label lblPickUpCountdown = null!;
    public SceneObject pnlSubscriptionCountdown = null!;
    public Label lblSubscriptionTitle = null!;
    public Label lblSubscriptionCountdown = null!;

    /// <param name="whenChanged">Shows the shop anew: subscribers get more in it.</param>
    public void Refresh(Action whenChanged)
    {
        refresh = whenChanged;
        // A snapshot, so that everything below goes by the same moment.
        var (hen, texts) = (Hen.Now, Root.Instance.Text);
        Object.ActiveSelf = hen.Package is not null;
        if (hen.Package is not { } package) return;
        TextExt.Write(lblTitle, package.Name);
        lblDescription.Text = hen.IsImportant ? texts.GetText("STR_VIP_BUY_DESC", "value", $"{package.BonusGems}") : texts.GetText("STR_SUBSCRIPTION_DESC", "value", $"{package.GemAmount}");
        BtnBuySubscription.Object.ActiveSelf = !hen.IsHere;
        // The important hen's button only opens her window, which checks the price itself, so it
        // works without the store. The monthly one leads straight to the store's sheet and needs a
        // ware; without a counter the comparison is null == true, which is false, and the button
        // is disabled.
        BtnBuySubscription.Enable(hen.IsImportant || PennyStore.Current.Counter?.Wares.ContainsKey(package.ID) == true);
        pnlSubscriptionCountdown.ActiveSelf = hen.IsHere;
        lblSubscriptionTitle.Text = texts.GetText(hen.Stays ? "STR_RENEWED" : "STR_VIP_ENDS_IN");
        if (hen.IsHere) Countdown.On(lblSubscriptionCountdown).Run(hen.MonthEnds, whenChanged);
        else Countdown.On(lblSubscriptionCountdown).Stop();
        ShowEggs(hen, BtnCollectSubscription, eggs, lblCollect, lblPickUpCountdown, whenChanged);
    }

    /// <summary>The gems lie in the nest, or it takes a while until the next ones do. Whoever has not taken her in sees what he would have.</summary>
    public static void ShowEggs(Hen hen, CButton collect, SceneObject eggs, SceneObject lblCollect, Label countdown, Action whenLaid)
    {
        // LaysAgain is 0 once the gems are ready. Without a subscription nothing is waited for:
        // the eggs show, but the collect button is hidden.
        var isWaiting = hen.IsHere && hen.LaysAgain > 0;
        eggs.ActiveSelf = !isWaiting;
        collect.Object.ActiveSelf = hen.IsHere;
        collect.Enable(!isWaiting);
        lblCollect.ActiveSelf = !isWaiting;
        countdown.Object.ActiveSelf = isWaiting;
        if (isWaiting) Countdown.On(countdown).Run(hen.LaysAgain, whenLaid);
        else Countdown.On(countdown).Stop();
    }

    protected override void OnCreated()
    {
        BtnBuySubscription.Clicked += static () =>
        {
            // Read anew at the press, as the hen may have changed since the last Refresh.
            if (Hen.Now is { IsImportant: false, Package: { } package }) GemPacksPurchaser.Subscribe(package);
            else VipSubscriptionWindow.Open();
        };
        BtnCollectSubscription.Clicked += () =>
        {
            if (Hen.Now.Package is { } package) GemPacksPurchaser.CollectSubscription(package).Finally(refresh);
        };
    }
}
