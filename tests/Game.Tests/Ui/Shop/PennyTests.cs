/*
 * Drives the penny store through its windows while the test plays both far ends by hand. Visits to
 * the store queue up in said until a test answers or fails them, and requests to the game server
 * wait in line. A purchase therefore runs in a fixed order: a tap sends a visit, Pay answers it
 * with a receipt, the game claims the receipt over line, and only an honoured claim reaches
 * counted. The constructor makes and answers one visit, so each test starts with a known counter
 * and nothing waiting.
 */
using Ostrel.Frame.Net;
using Ostrel.Game.Services.Revenue;
using Ostrel.Game.Services.Store;
using Ostrel.Game.Ui.Shop;
using Ostrel.Game.Ui.Shop.Pennies;
using Ostrel.Game.Ui.Shop.Stalls;
using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Game.Tests.Ui.Shop;

/// <summary>Buying for pennies, with a line that breaks wherever it can.</summary>
[Collection(TestGame.Collection)]
public sealed class PennyTests : IDisposable
{
    private readonly TestUi ui = new();
    private readonly SilentLine line = new();
    private readonly List<Purchase> counted = [];

    /// <summary>What was said at the counter and has not been answered.</summary>
    private readonly Queue<(StoreVisit Visit, Action<StoreCounter> Answer, Action<NetException> Fail)> said = [];

    private readonly User user;
    /// <summary>
    /// The store's next reply, replaced with a changed copy when a test wants another one. Of the
    /// 42 pennies gems_2 takes 10, while gems_5 at 80 is out of reach.
    /// </summary>
    private StoreCounter counter = new(42, new() { ["gems_2"] = new(10, "10"), ["gems_5"] = new(80, "80"), ["hen"] = new(25, "25 a month") }, [], false);

    public PennyTests()
    {
        user = ui.Enter(line, ("Knight1", 1, 0));
        Root.Instance.Experimentation.Data = new() { [Experimentation.VipSubscription] = true };
        // The running store has to go first, so that PennyStore.Current means the one whose visits
        // land in said.
        PennyStore.Current.DestroyNow();
        var store = (PennyStore)Root.Instance.Object.Add(new PennyStore((visit, answered, failed) => said.Enqueue((visit, answered, failed))));
        // Purchases and renewals share one list, so a count of one also shows that the same
        // payment was not reported both ways.
        store.PurchaseUpdated += counted.Add;
        store.SubscriptionRenewed += counted.Add;
        store.Visit();
        Answer();
    }

    private static bool IsCovered => Root.Instance.UiManager.Env.SceneCanvas.NetActionLoading.IsActive;

    public void Dispose() => ui.Dispose();

    [Fact]
    public void A_broken_line_leaves_the_sheet_open_and_the_same_order_is_sent_again()
    {
        OpenSheet("gems_2");
        ui.Driver.Tap("BtnBuy");
        Assert.True(IsCovered);
        // Taken off the queue, so that the Peek after the second tap sees the second visit and not
        // this one.
        var (first, _, fail) = said.Dequeue();
        fail(new NetException("STR_NO_CONNECTION", NetException.NoConnection));
        ui.Driver.Wait(0.5f);
        Assert.False(IsCovered);
        ui.Driver.Tap("BtnMessageOk");
        ui.Driver.Wait(0.5f);

        // The store had taken the pennies already.
        ui.Driver.Tap("BtnBuy");
        // The retry must carry the order of the first try. With a new one the store could not tell
        // the two apart and might take the pennies twice.
        Assert.Equal(first.Order, said.Peek().Visit.Order);
        Pay(first.Order!);
        Assert.Equal("paper", ((ClaimPurchaseRequest)line.Answer(new ClaimPurchaseResponse { Status = "OK", IsNew = true, Reward = new Reward { Hard = 18 } })).Receipt);
        // Once the claim is honoured another visit goes out, naming the order as received.
        Assert.Equal([first.Order!.Id], said.Peek().Visit.Received);
        ui.Driver.Wait(1);
        Assert.Equal((false, true, false), (IsCovered, IsOpen("ShopGemsThxWindow"), IsOpen("StoreSheetWindow")));
        Assert.Equal(("gems_2", "10"), (Assert.Single(counted).ProductId, counted[0].BaseCost));
    }

    [Fact]
    public void What_is_paid_and_cannot_be_handed_over_comes_with_the_next_visit()
    {
        OpenSheet("gems_2");
        ui.Driver.Tap("BtnBuy");
        Pay(said.Peek().Visit.Order!);
        // The pennies are gone and the receipt exists, but the claim for it fails on the way to
        // the game server.
        line.Take(RequestEnd.Failed);
        ui.Driver.Wait(0.5f);
        Assert.False(IsCovered);

        // The counter still holds the receipt from Pay, so this visit brings it back and the claim
        // is made again without a new payment.
        PennyStore.Current.Visit();
        Answer();
        line.Answer(new ClaimPurchaseResponse { Status = "OK", IsNew = true, Reward = new Reward { Hard = 18 } });
        Assert.Single(counted);

        // A receipt that was honoured before brings nothing, and counts for nothing.
        said.Clear();
        // The queue was emptied first because an honoured claim sends a visit of its own, and
        // Answer would have replied to that older one.
        PennyStore.Current.Visit();
        Answer();
        line.Answer(new ClaimPurchaseResponse { Status = "OK" });
        Assert.Single(counted);
    }

    [Fact]
    public void Whoever_has_too_few_pennies_reads_how_many_he_lacks()
    {
        OpenSheet("gems_5");
        var sheet = ui.Stage.Find<StoreSheetWindow>()!;
        // 42 less 80 is 38 short. The label gives the shortage without a sign, and the button is
        // dead.
        Assert.Equal(("42", "- 80", "38", false), (sheet.lblPurse.Text, sheet.lblPrice.Text, sheet.lblLeft.Text, sheet.BtnBuy.Interactable));

        // The price has changed meanwhile: nobody pays what he has not read.
        ui.Driver.Tap("BtnNotNow");
        ui.Driver.Wait(0.5f);
        OpenSheet("gems_2");
        ui.Driver.Tap("BtnBuy");
        // The reply holds no receipt for the order and still shows 42 pennies, so nothing was
        // bought: the sheet closes and a message says so.
        Answer();
        ui.Driver.Wait(0.5f);
        Assert.Equal((false, false, true), (IsCovered, IsOpen("StoreSheetWindow"), IsOpen("MessageWindow")));
    }

    [Fact]
    public void The_next_month_is_paid_when_this_one_is_over_whatever_the_player_does()
    {
        (user.Profile.Vip, user.Profile.VipAutoRenew, counter) = (true, true, counter with { Renews = true });
        user.TimedEffects.Add(new() { EffectType = StorePackage.Vip, LastsUntil = ui.Time.GetUtcNow().AddSeconds(30).UtcDateTime });
        PennyStore.Current.Visit();
        Answer();
        ui.Driver.Wait(2);
        // With most of the 30 seconds still to run, no visit may go out early.
        Assert.Empty(said);

        // One second past the end of the month. Nothing is tapped in this test, so the passing of
        // time alone has to bring about the visit answered below.
        ui.Time.Advance(TimeSpan.FromSeconds(31));
        ui.Driver.Wait(2);
        line.Answer<RefreshRequest>(new EmptyResponse());
        counter = counter with { Receipts = [new("2", "hen", 25, true, "paper")] };
        Answer();
        line.Answer<ClaimPurchaseRequest>(new ClaimPurchaseResponse { Status = "OK", IsNew = true });
        Assert.Equal((ProductType.Subscription, "25"), (Assert.Single(counted).Type, counted[0].BaseCost));
    }

    [Fact]
    public void An_answer_that_has_been_overtaken_is_old_news()
    {
        PennyStore.Current.Visit();
        PennyStore.Current.Visit();
        // The older visit is set aside with the old counter of 42 pennies. The record is copied on
        // change, so old keeps its 42 when counter goes to 7.
        var (late, old) = (said.Dequeue(), counter);
        counter = counter with { Pennies = 7 };
        Answer();
        // The reply to the first visit arrives after that to the second and must not put the 42
        // back.
        late.Answer(old);
        Assert.Equal(7, PennyStore.Current.Counter!.Pennies);
    }

    /// <summary>What the hen's shelf and house say, by the time that is left.</summary>
    [Theory]
    [InlineData(0, 0, false, "STR_VIP_BECOME, BtnSubscribe, eggs")]
    [InlineData(300, 0, true, "STR_VIP_ACTIVATED, BtnCollect, eggs, BtnCancel")]
    [InlineData(300, 5, true, "STR_VIP_ACTIVATED, countdown, BtnCancel")]
    [InlineData(300, 0, false, "STR_VIP_ACTIVATED, BtnCollect, eggs")]
    [InlineData(-1, 5, true, "STR_VIP_BECOME, BtnSubscribe, eggs")]
    public void The_hen_shows_what_can_be_done_with_her(int hoursLeft, int hoursToLay, bool renews, string expected)
    {
        var now = ui.Time.GetUtcNow();
        user.Profile.Vip = hoursLeft != 0;
        user.Profile.VipAutoRenew = renews;
        // Zero hours means no subscription at all. With -1 the profile still says Vip but the
        // effect ended an hour ago, and she must look unsubscribed.
        if (hoursLeft != 0) user.TimedEffects.Add(new() { EffectType = StorePackage.Vip, LastsUntil = now.AddHours(hoursLeft).UtcDateTime });
        if (hoursToLay != 0) user.TimedLocks.Add(new() { EffectType = FreeItem.Subscription.Lock, LastsUntil = now.AddHours(hoursToLay).UtcDateTime });
        var hen = VipSubscriptionWindow.Open()!;
        ui.Driver.Wait(1);
        // The expected text follows the order of this list, not the screen. The collect button
        // counts only when it can also be pressed, so a lock of 5 hours leaves the countdown in
        // its place.
        var seen = new (string Name, bool IsSeen)[]
        {
            ("STR_VIP_BECOME", hen.lblBecome.IsActive), ("STR_VIP_ACTIVATED", hen.lblActivated.IsActive), ("BtnSubscribe", hen.BtnSubscribe.Object.IsActive),
            ("BtnCollect", hen.BtnCollect is { Object.IsActive: true, Interactable: true }), ("countdown", hen.lblPickUpCountdown.Object.IsActive), ("eggs", hen.eggs.IsActive), ("BtnCancel", hen.BtnCancel.Object.IsActive),
        };
        Assert.Equal(expected, string.Join(", ", seen.Where(static part => part.IsSeen).Select(static part => part.Name)));
    }

    [Fact]
    public void Where_nobody_finds_the_hen_important_she_comes_for_a_month()
    {
        // Takes back the experiment the constructor switched on, which brings the monthly shelf
        // instead of the hen.
        Root.Instance.Experimentation.Data = [];
        counter.Wares["hen_month"] = new(20, "20");
        ui.Manager.DoPostInit();
        ui.Manager.LoadScene(KXUiConfig.Scene.Map, new LoadSceneParam { MainFrameSection = "Shop" });
        ui.Driver.WaitUntil(() => ui.Stage.Find<GemsSubscriptionController>() is not null);
        var shelf = ui.Stage.Find<GemsSubscriptionController>()!;
        Assert.Equal("A handful of gems every day", shelf.lblTitle.Text);
        shelf.BtnBuySubscription.Click();
        ui.Driver.Wait(0.7f);
        Assert.True(IsOpen("StoreSheetWindow"));

        user.TimedEffects.Add(new() { EffectType = StorePackage.Monthly, LastsUntil = ui.Time.GetUtcNow().AddDays(30).UtcDateTime });
        ui.Manager.WindowManager.CloseWindow("StoreSheetWindow", immediately: true);
        PennyStore.Current.Visit();
        while (said.Count > 0) Answer();

        // Another gift is still on its way out of sight.
        ShopGemsThxWindow.Open(new(3, "gems_1", "", "", static () => { }))!.Close();
        shelf.BtnCollectSubscription.Click();
        Assert.Equal(StorePackage.Monthly, line.Answer<ClaimFreeGems>(new EmptyResponse()).PackageType);
        ui.Driver.Wait(1);
        // The new gift needs its window although another of the same kind was still closing at the
        // click.
        Assert.True(IsOpen("ShopGemsThxWindow"));
    }

    private static bool IsOpen(string window) => Root.Instance.UiManager.WindowManager.IsOpen(window);

    private void OpenSheet(string ware)
    {
        GemPacksPurchaser.Buy(ShopStock.Now.Gems.Single(pack => pack.ID == ware));
        ui.Driver.Wait(0.7f);
    }

    /// <summary>
    /// Replies to the oldest waiting visit with the counter as it is now. An empty queue throws, so
    /// each call also proves that a visit was made.
    /// </summary>
    private void Answer() => said.Dequeue().Answer(counter);

    /// <summary>
    /// Plays a store that has accepted the order: 42 pennies less 10 leaves 32, and a receipt bears
    /// the order's id. The counter stays changed, so later answers show the same receipt again.
    /// </summary>
    private void Pay(StoreOrder order)
    {
        counter = counter with { Pennies = counter.Pennies - order.Pennies, Receipts = [new(order.Id, order.Ware, order.Pennies, false, "paper")] };
        Answer();
    }
}
