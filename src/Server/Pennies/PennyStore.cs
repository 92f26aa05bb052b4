using System.Globalization;
using Microsoft.Data.Sqlite;
using Ostrel.Server.Content;
using Ostrel.Server.Protocol;
using Ostrel.Server.Store;

namespace Ostrel.Server.Pennies;

/// <summary>
/// Sells for pocket money what a store would sell for money. It knows nothing of the game: whoever has paid gets a receipt, and the
/// game gives him something for it. Until it has, the receipt is written anew whenever the player comes by.
/// </summary>
internal sealed class PennyStore(GameStore store, PriceList prices, Receipts receipts, TextTables texts, TimeProvider clock) : IService
{
    private const int LongestId = 64;

    /// <summary>What the store buys by itself begins so, and no order of a player does.</summary>
    private const char Own = '*';

    public string Prefix => StoreVisit.Path;

    public async Task<Reply> Answer(Call call)
    {
        if (!call.IsPost || call.Path.Length > 0)
            throw new BadHttpRequestException("The store has one counter.", StatusCodes.Status404NotFound);
        var visit = await call.Read<StoreVisit>();
        return Reply.Json((await call.InTurn(() => store.Transact(connection => Serve(connection, call.Player(connection), visit))))!);
    }

    private StoreCounter Serve(SqliteConnection connection, string player, StoreVisit visit)
    {
        var (time, book) = (clock.GetLocalNow(), new PurseBook(connection, player));
        var now = time.ToUnixTimeMilliseconds();
        var purse = book.FindPurse() ?? new Purse { Player = player, FirstSunday = Purse.SundayOf(time) };
        purse.ForgetTheFuture(now);
        var hasLetter = purse.TakeLetter(time, prices.PocketMoney);
        book.NoteReceived(visit.Received);
        // Nobody can hand over what is no more, so its price comes back.
        foreach (var gone in book.Waiting().FindAll(purchase => !prices.Wares.ContainsKey(purchase.Ware)))
        {
            purse.Pennies += gone.Pennies;
            book.NoteReceived([gone.Id]);
        }
        if (visit.Cancels || purse is { Subscription: not null, Renews: false })
            purse.EndSubscription(now);
        if (purse.IsRenewalDue(now) && !Buy($"{Own}{purse.Subscription}-{purse.MonthEnds}", purse.Subscription!, isRenewal: true))
            purse.EndSubscription(now);
        if (visit.Order is { Id: [not Own, ..] and { Length: <= LongestId } } order && !book.Knows(order.Id) && prices.Wares.GetValueOrDefault(order.Ware)?.Pennies == order.Pennies
            && order.Ware != purse.Subscription)
            Buy(order.Id, order.Ware, isRenewal: false);
        book.Save(purse);
        return new StoreCounter(
            (int)purse.Pennies,
            prices.Wares.ToDictionary(ware => ware.Key, ware => new StoreWare(ware.Value.Pennies, Write(ware.Value, visit.Language))),
            book.Waiting().ConvertAll(purchase => new StoreReceipt(purchase.Id, purchase.Ware, purchase.Pennies, purchase.Renewal, receipts.Write(new Receipt(
                purchase.Id, player, purchase.Ware, time, purchase.MonthEnds is { } end ? DateTimeOffset.FromUnixTimeMilliseconds(end) : null, purchase.Renewal)))),
            purse.Renews,
            // Whoever has no use for pennies is told of them once.
            hasLetter && (purse.Letters == 1 || book.HasEverBought()) ? new PocketMoney((int)purse.Letters, prices.PocketMoney) : null);

        bool Buy(string id, string name, bool isRenewal)
        {
            if (prices.Wares.GetValueOrDefault(name) is not { } ware || purse.Pennies < ware.Pennies)
                return false;
            purse.Pennies -= ware.Pennies;
            if (ware.Days > 0)
                purse.BeginMonth(name, ware.Days, now);
            book.Add(new Purchase { Id = id, Ware = name, Pennies = ware.Pennies, Time = now, MonthEnds = ware.Days > 0 ? purse.MonthEnds : null, Renewal = isRenewal });
            return true;
        }
    }

    private string Write(PriceList.Ware ware, string language)
    {
        var price = ware.Pennies.ToString(CultureInfo.InvariantCulture);
        return ware.Days == 0 ? price : texts.Find("STR_STORE_MONTHLY", language)!.Replace("{*price*}", price, StringComparison.Ordinal);
    }
}
