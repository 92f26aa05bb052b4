using System.Globalization;
using Ostrel.Frame.Net;
using Ostrel.Game.Services.Core;
using Ostrel.Game.Services.Revenue;
using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Game.Services.Store;

/// <summary>
/// Buys at the store and takes its receipts to the game's server, which gives the player something for them. Whatever was paid and
/// never arrived, because the game ended in between, arrives with the next visit.
/// </summary>
/// <param name="counter">Carries what is said there, and the answer or what stood in the way.</param>
public sealed class PennyStore(Action<StoreVisit, Action<StoreCounter>, Action<NetException>> counter) : Component, ICoreService, IInAppPurchasesService
{
    /// <summary>What the offers of the inbox call this store.</summary>
    public const string Name = "pennies";

    /// <summary>Receipts that are on their way to the game's server.</summary>
    private readonly HashSet<string> underWay = [];

    /// <summary>Who waits for what he has ordered.</summary>
    private readonly Dictionary<string, (SentRequest Order, Action<Reward> OnReceived)> orders = [];

    /// <summary>How often something was said, and which of it the last answer was for: one that comes later than a newer one is old news.</summary>
    private int asked;
    private int heard;

    /// <summary>When the running month of the subscription ends, which is when the next one is paid.</summary>
    private long monthEnds;

    public event Action<Purchase>? PurchaseUpdated;

    public event Action<Purchase>? SubscriptionRenewed;

    /// <summary>The purse, the prices or the subscription are others now.</summary>
    public event Action? Changed;

    /// <summary>Something arrived for which nobody was waiting any more.</summary>
    public event Action<Reward>? Delivered;

    public event Action<PocketMoney>? LetterCame;

    public static PennyStore Current => Root.Instance.Object.Get<PennyStore>()!;

    /// <summary>How things stood at the last visit; null before the first.</summary>
    public StoreCounter? Counter { get; private set; }

    /// <summary>Nobody hears of the store before he knows the shop.</summary>
    public Task Initialize(CancellationToken cancel)
    {
        if (Root.User.Data.Utils.FulFillRequirements(Root.User.Data.Globals.ShopLockedLevelOrMission, Root.User)) Visit();
        return Task.CompletedTask;
    }

    /// <summary>Looks how things stand.</summary>
    public SentRequest Visit() => Say(new StoreVisit(Language));

    /// <summary>Refused when the purse is too light or the price has changed. It may be tried again: the same order is paid once.</summary>
    /// <param name="order">What, and at which price.</param>
    /// <param name="onReceived">Gets what it has brought, in the callback of the reply.</param>
    public SentRequest Buy(StoreOrder order, Action<Reward> onReceived)
    {
        var bought = new SentRequest();
        orders[order.Id] = (bought, onReceived);
        Say(new StoreVisit(Language) { Order = order }).Finally(end =>
        {
            if (end != RequestEnd.Answered) End(order.Id, end);
            else if (!underWay.Contains(order.Id)) End(order.Id, RequestEnd.Refused);
        });
        return bought;
    }

    /// <summary>The subscription ends with the month that is paid.</summary>
    public SentRequest Cancel() => Say(new StoreVisit(Language) { Cancels = true });

    private static string Language => Root.Instance.Session.Connection.Language;

    private SentRequest Say(StoreVisit visit)
    {
        var (said, number) = (new SentRequest(), ++asked);
        counter(
            visit,
            answer =>
            {
                if (number > heard) Read(answer);
                heard = Math.Max(heard, number);
                said.Complete(RequestEnd.Answered);
            },
            _ => said.Complete(RequestEnd.Failed));
        return said;
    }

    private void Read(StoreCounter answer)
    {
        Counter = answer;
        foreach (var receipt in answer.Receipts) HandIn(receipt);

        // The game may not have heard it, if it ended just then.
        if (!answer.Renews && Root.User.VipAutoRenew) Root.User.Actions.CancelVipSubscription(_ => Changed.Raise());
        if (answer.Letter is { } letter) LetterCame.Raise(letter);
        AwaitNextMonth();
        Changed.Raise();
    }

    private void HandIn(StoreReceipt receipt)
    {
        if (!underWay.Add(receipt.Id)) return;
        Root.User.Actions.ClaimPurchase(receipt.Text, reply =>
        {
            if (!reply.Success) return;
            if (reply.IsNew) Report(receipt);
            if (orders.TryGetValue(receipt.Id, out var waiting)) waiting.OnReceived(reply.Reward);
            else if (reply.Reward.HasReward) Delivered.Raise(reply.Reward);
            Say(new StoreVisit(Language) { Received = [receipt.Id] });
        }).Finally(end =>
        {
            underWay.Remove(receipt.Id);
            End(receipt.Id, end);
        });
    }

    private void End(string order, RequestEnd end)
    {
        if (orders.Remove(order, out var waiting)) waiting.Order.Complete(end);
    }

    private void Report(StoreReceipt receipt)
    {
        var isSubscription = Root.User.Data.StorePackages.Values.Any(packages => packages.Exists(package => package.ID == receipt.Ware && package.Type == StorePackage.Vip));
        var purchase = new Purchase(receipt.Ware, isSubscription ? ProductType.Subscription : ProductType.Consumable, PurchaseState.Succeeded, receipt.Pennies.ToString(CultureInfo.InvariantCulture));
        (receipt.IsRenewal ? SubscriptionRenewed : PurchaseUpdated).Raise(purchase);
    }

    /// <summary>The next month is paid when this one is over, whatever the player does then.</summary>
    private void AwaitNextMonth()
    {
        var end = Root.User.TimedEffects.Where(static effect => effect.EffectType == StorePackage.Vip).Select(static effect => ((ITimedLock)effect).End.ToUnixTimeMilliseconds()).FirstOrDefault();
        if (end == monthEnds || !Root.User.VipAutoRenew) return;
        monthEnds = end;
        Root.Instance.UiManager.DueTimes.Await(end, () => Visit());
    }
}
