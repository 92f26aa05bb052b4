using System.Text.Json.Serialization;
using Ostrel.Logic.Definitions.Shop;

namespace Ostrel.Logic.Protocol;

/// <summary>Requests carry no prices: the server prices every purchase.</summary>
[ServerMethod("buy_items", DelaysWorldChange = true)]
public sealed record BuyItemsRequest(IReadOnlyList<BuyItemsRequest.ItemOrder> Items, string Shop) : ActionRequest<EmptyResponse>
{
    /// <summary>A store item is named by its value and the amount that one of it holds.</summary>
    public sealed record ItemOrder(string Value, int ContentAmount, int Amount);
}

/// <summary>An order for one shop, line by line.</summary>
public sealed class ShopItemList(string shop)
{
    public string Shop { get; } = shop;

    public List<BuyItemsRequest.ItemOrder> Order { get; } = [];

    public void Add(StoreItem item, int amount) => Order.Add(new BuyItemsRequest.ItemOrder(item.Value, item.Amount, amount));

    public void Add(IData data, string itemValue, int contentAmount, int amount) =>
        Add(data.StoreItems[Shop].First(item => item.Value == itemValue && item.Amount == contentAmount), amount);
}

[ServerMethod("buy_shop_chest", DelaysWorldChange = true)]
public sealed record BuyShopChestRequest(string ChestId, string ShopId, int Amount) : ActionRequest<BuyShopChestResponse>;

public sealed record BuyShopChestResponse : ActionResponse
{
    /// <summary>One per chest.</summary>
    [JsonPropertyName("contentList")]
    public required List<Reward> Rewards { get; set; }
}

[ServerMethod("buy_coins", DelaysWorldChange = true)]
public sealed record BuyCoinsRequest(int Amount) : ActionRequest<EmptyResponse>;

[ServerMethod("buy_cards_offer", DelaysWorldChange = true)]
public sealed record BuyCardsOfferRequest(int SlotId, string PrototypeId) : ActionRequest<EmptyResponse>;

/// <summary>Buys a special deal, or claims a gift of the inbox.</summary>
[ServerMethod("buy_offer", DelaysWorldChange = true)]
public sealed record BuyOfferRequest(string OfferKey) : ActionRequest<BuyOfferResponse>;

public sealed record BuyOfferResponse : ActionResponse
{
    public Reward Reward { get; set; } = new();
}

[ServerMethod("unlock_offer")]
public sealed record UnlockOfferRequest(string OfferId) : ActionRequest<UnlockOfferResponse>;

public sealed record UnlockOfferResponse : ActionResponse
{
    public string? UnlockedId { get; set; }
}

[ServerMethod("claim_free_gems", DelaysWorldChange = true)]
public sealed record ClaimFreeGems(string Platform, string PackageType) : ActionRequest<EmptyResponse>;

[ServerMethod("consume_promo_code", DelaysWorldChange = true)]
public sealed record ConsumePromoCodeRequest(string Code) : ActionRequest<ConsumePromoCodeResponse>;

public sealed record ConsumePromoCodeResponse : ActionResponse
{
    public enum Results
    {
        UsedUp,
        Invalid,
        Valid,
        Expired,
    }

    [JsonPropertyName("Result"), JsonConverter(typeof(PromoCodeResultConverter))]
    public Results Result { get; set; } = Results.Invalid;

    [JsonPropertyName("Reward")]
    public Reward? Reward { get; set; }

    private sealed class PromoCodeResultConverter() : NameConverter<Results>(Results.Invalid);
}

[ServerMethod("buy_ostrel_gear", DelaysWorldChange = true)]
public sealed record BuyOstrelGearRequest(string GearId) : ActionRequest<EmptyResponse>;

/// <summary>Gives the player what the store's receipt says, once.</summary>
[ServerMethod("claim_purchase", DelaysWorldChange = true, Silent = true)]
public sealed record ClaimPurchaseRequest(string Receipt) : ActionRequest<ClaimPurchaseResponse>;

public sealed record ClaimPurchaseResponse : ActionResponse
{
    /// <summary>The player has not had it before.</summary>
    public bool IsNew { get; set; }

    /// <summary>Nothing when he has had it already, or when a letter brings it.</summary>
    public Reward Reward { get; set; } = new();
}
