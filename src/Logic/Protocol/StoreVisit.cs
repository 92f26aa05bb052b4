namespace Ostrel.Logic.Protocol;

/// <summary>What a player says at the counter of the store. He always hears the same in return: how things stand there now.</summary>
/// <param name="Language">In which he reads prices.</param>
public sealed record StoreVisit(string Language)
{
    /// <summary>Below the server's address.</summary>
    public const string Path = "/pennies/";

    /// <summary>Null: he only looks.</summary>
    public StoreOrder? Order { get; init; }

    /// <summary>Purchases that the game has handed over: their receipts have done their work.</summary>
    public List<string> Received { get; init; } = [];

    /// <summary>He does not want the next month of his subscription.</summary>
    public bool Cancels { get; init; }
}

/// <param name="Id">Made by the buyer: the same order is charged once, however often it is sent.</param>
/// <param name="Ware">As the store knows it.</param>
/// <param name="Pennies">The price that he was shown. At another one he buys nothing.</param>
public sealed record StoreOrder(string Id, string Ware, int Pennies);

/// <param name="Pennies">In the player's purse.</param>
/// <param name="Wares">What the store sells.</param>
/// <param name="Receipts">For all that is paid and has not been handed over.</param>
/// <param name="Renews">His subscription will be paid again.</param>
/// <param name="Letter">Has come with pocket money just now.</param>
public sealed record StoreCounter(int Pennies, Dictionary<string, StoreWare> Wares, List<StoreReceipt> Receipts, bool Renews, PocketMoney? Letter = null);

/// <param name="Pennies">The price.</param>
/// <param name="Price">The same as a text in the player's language.</param>
public sealed record StoreWare(int Pennies, string Price);

/// <param name="Id">That of the order, or the store's own for a month that was paid by itself.</param>
/// <param name="IsRenewal">Nobody pressed a button for it.</param>
/// <param name="Text">What the game's server honours.</param>
public sealed record StoreReceipt(string Id, string Ware, int Pennies, bool IsRenewal, string Text);

/// <param name="Number">Of the letter, from 1.</param>
public sealed record PocketMoney(int Number, int Pennies);
