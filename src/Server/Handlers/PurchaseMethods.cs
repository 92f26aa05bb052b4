using Ostrel.Logic.Definitions.Campaign;
using Ostrel.Logic.Definitions.Shop;
using Ostrel.Logic.Player.Inbox;
using Ostrel.Server.Pennies;
using Ostrel.Server.Rules;

namespace Ostrel.Server.Handlers;

/// <summary>What was paid at the store. The game asks no more about it than whether the receipt is good.</summary>
internal static class PurchaseMethods
{
    private static readonly TimeSpan Month = TimeSpan.FromDays(30);

    public static ClaimPurchaseResponse Claim(Visit visit, ClaimPurchaseRequest request, Receipts? receipts)
    {
        // The seal changes with every start of the server: an honest player can have a receipt of before.
        if (receipts?.Read(request.Receipt) is not { } receipt || receipt.IsOld(visit.Time))
            throw new TooLateException("This receipt is worth nothing any more.");
        if (receipt.Player != visit.Key)
            throw new ImpossibleRequestException("This receipt is somebody else's.");
        if (!visit.Memory.Purchases.Add(receipt.Id))
            return new();
        visit.Analytics.PaymentCount++;
        return new() { IsNew = true, Reward = HandOver(visit, receipt) };
    }

    /// <summary>The subscription runs to the end of the month that is paid.</summary>
    public static EmptyResponse CancelVip(Visit visit, CancelVipSubsRequest request)
    {
        visit.Info.SubsAutorenew = false;
        return new();
    }

    /// <summary>A day's gems of a subscription.</summary>
    public static void PickUp(Visit visit, string subscription)
    {
        var gems = FreeItem.DailyGems(subscription);
        if (visit.EndOf(subscription) is null || !gems.IsReady(visit.Info.TimedLocks, visit.Time))
            throw new TooLateException("There is nothing to pick up now.");
        visit.Lock(gems.Lock, TimeSpan.FromHours(gems.Hours));
    }

    private static Reward HandOver(Visit visit, Receipt receipt)
    {
        if (visit.Data.StorePackages.Values.SelectMany(static packages => packages).FirstOrDefault(package => package.ID == receipt.Ware) is not { } package)
        {
            return ShopMethods.HandOver(visit, visit.FindOffer(receipt.Ware) ?? throw new ImpossibleRequestException($"Nobody knows what \"{receipt.Ware}\" is."));
        }
        if (package.Type == StorePackage.Monthly)
            visit.Prolong(package.Type, (visit.EndOf(package.Type) ?? visit.Time) + Month);
        if (package.Type != StorePackage.Vip)
        {
            visit.Count(QuestDefinition.TaskType.boughtHard);
            return Give(new Reward { Hard = package.GemAmount + package.BonusGems });
        }
        visit.Subscribe(receipt.Until!.Value);
        if (!receipt.IsRenewal)
            return Give(new Reward { Hard = package.BonusGems });

        // Nobody pressed a button for it, so a letter tells him.
        visit.Send(new VipRenewedMessage { Reward = new Reward { Hard = package.BonusGems } });
        return new Reward();

        Reward Give(Reward reward)
        {
            visit.Receive(reward);
            return reward;
        }
    }
}
