namespace Ostrel.Game.Services.Revenue;

/// <summary>Sells things for money, or for what stands for it.</summary>
public interface IInAppPurchasesService
{
    event Action<Purchase>? PurchaseUpdated;

    event Action<Purchase>? SubscriptionRenewed;
}

public enum PurchaseState { Unspecified = 0, Succeeded = 1, Failed = 2, Pending = 3 }

public enum ProductType { None = 0, Consumable = 1, NonConsumable = 2, Subscription = 3 }

/// <param name="ProductId">What was bought.</param>
/// <param name="Type">Of the product.</param>
/// <param name="State">How far the purchase has come.</param>
/// <param name="BaseCost">What was paid, as the store has written it.</param>
public sealed record Purchase(string ProductId, ProductType Type, PurchaseState State, string BaseCost)
{
    /// <summary>Bought before, and given to the player again.</summary>
    public bool Restored { get; init; }

    /// <summary>No money has flowed.</summary>
    public bool Sandboxed { get; init; }
}
