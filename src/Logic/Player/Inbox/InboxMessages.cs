using System.Text.Json;
using System.Text.Json.Serialization;

namespace Ostrel.Logic.Player.Inbox;

public sealed class LocalizedMessage : BaseInboxMessage, IJsonOnSerializing, IJsonOnDeserialized
{
    /// <summary>A text key.</summary>
    public string? Text { get; set; }

    /// <summary>Names and values in turn.</summary>
    [JsonIgnore] public List<string> Params { get; set; } = [];

    /// <summary>The parameters travel as members of their own: "param1", "param2" and so on.</summary>
    [JsonExtensionData, JsonInclude] internal Dictionary<string, JsonElement>? ParamMembers { get; set; }

    public override void Accept(IInboxMessageVisitor visitor) => visitor.Visit(this);

    void IJsonOnSerializing.OnSerializing() =>
        ParamMembers = Params.Chunk(2).ToDictionary(pair => pair[0], pair => JsonSerializer.SerializeToElement(pair[1]));

    void IJsonOnDeserialized.OnDeserialized()
    {
        for (var n = 1; ParamMembers?.TryGetValue($"param{n}", out var value) == true; n++) Params.AddRange([$"param{n}", value.ToString()]);
        ParamMembers = null;
    }
}

public sealed class DefaultTextMessage : BaseInboxMessage
{
    public string? Text { get; set; }

    public override void Accept(IInboxMessageVisitor visitor) => visitor.Visit(this);
}

public sealed class ShopOfferMessage : BaseInboxMessage
{
    public string? Key { get; set; }
    public string? Name { get; set; }

    /// <summary>Store name in lower case to the offer's id there.</summary>
    public Dictionary<string, string> StoreIds { get; set; } = [];

    /// <summary>Name of the offer's layout.</summary>
    [JsonPropertyName("asset")] public string? AssetName { get; set; }

    [JsonPropertyName("localizationName")] public string? LocalizedName { get; set; }
    [JsonPropertyName("localizationTitle")] public string? LocalizedTitle { get; set; }
    [JsonPropertyName("localizationSubtitle")] public string? LocalizedSubtitle { get; set; }
    [JsonPropertyName("localizationSale")] public string? Sale { get; set; }

    /// <summary>That of its badge, such as "blue" or "#E0506A"; red without one.</summary>
    public string? SaleColor { get; set; }

    public string? Chest { get; set; }

    /// <summary>Unix milliseconds, or <see cref="BaseInboxMessage.NoEnd"/>.</summary>
    [JsonPropertyName("expiration"), JsonRequired] public long LastsUntil { get; set; }

    public int PriceSoft { get; set; }
    public int PriceHard { get; set; }

    /// <summary>The name of a <see cref="ShowPopUpTypes"/>.</summary>
    public string? ShowPopup { get; set; }

    /// <summary>Name of an <see cref="OfferType"/> to the place where the offer is shown.</summary>
    [JsonPropertyName("locations")] public Dictionary<string, string> OfferTypes { get; set; } = [];

    [JsonIgnore] public bool IsIAP => StoreIds.Count > 0;
    [JsonIgnore] public bool IsInGamePurchase => PriceSoft >= 1 || PriceHard > 0;
    [JsonIgnore] public bool IsFree => !IsIAP && PriceSoft == 0 && PriceHard == 0;

    [JsonIgnore] public bool IsRewardInChest => !string.IsNullOrEmpty(Chest)
        || AssetName is { } asset && (asset.Contains("OneCard") || asset.Contains("TwoCards") || asset.Contains("ThreeCards"));

    public override void Accept(IInboxMessageVisitor visitor) => visitor.Visit(this);

    public enum OfferType
    {
        Shop = 0,
        Event = 1,
    }
}

/// <summary>Trophies paid out in gems, which stand in the reward.</summary>
public sealed class TrophyExchangeMessage : BaseInboxMessage
{
    [JsonRequired] public int Trophies { get; set; }

    public override void Accept(IInboxMessageVisitor visitor) => visitor.Visit(this);
}

public sealed class InviteRewardMessage : BaseInboxMessage
{
    [JsonPropertyName("inviterMessage"), JsonRequired] public bool IsInviterMessage { get; set; }

    /// <summary>The next four are for the inviter, the last two for the invited.</summary>
    public List<string> ClaimedRewardIds { get; set; } = [];

    [JsonPropertyName("currentRewardId")] public string? CurrectRewardId { get; set; }
    public UserInfo? Invitee { get; set; }
    public string? InviteeFbName { get; set; }
    public bool FacebookLoginStep { get; set; }
    public Reward? RewardForLogin { get; set; }

    public override void Accept(IInboxMessageVisitor visitor) => visitor.Visit(this);
}

/// <summary>A news event.</summary>
public sealed class EventMessage : BaseInboxMessage
{
    public string? Key { get; set; }
    public string? Name { get; set; }
    [JsonPropertyName("localizationTitle")] public string? LocalizedTitle { get; set; }
    [JsonPropertyName("localizationSubtitle")] public string? LocalizedSubtitle { get; set; }
    [JsonPropertyName("localizationText")] public string? LocalizedText { get; set; }
    [JsonPropertyName("localizationMenuTitle")] public string LocalizedMenuTitle { get; set; } = "";

    /// <summary>Name of the event's layout.</summary>
    [JsonPropertyName("asset")] public string? AssetName { get; set; }

    /// <summary>Unix milliseconds, or <see cref="BaseInboxMessage.NoEnd"/>.</summary>
    [JsonPropertyName("expiration"), JsonRequired] public long LastsUntil { get; set; }

    public bool ShowTimer { get; set; } = true;

    /// <summary>The name of a <see cref="ShowPopUpTypes"/>.</summary>
    public string? ShowPopup { get; set; }

    /// <summary>Text key of each button; its target stands in <see cref="ButtonUrls"/>.</summary>
    [JsonRequired] public List<string> ButtonLabels { get; set; } = [];

    [JsonRequired] public List<string> ButtonUrls { get; set; } = [];

    public override void Accept(IInboxMessageVisitor visitor) => visitor.Visit(this);
}

public sealed class ClanMessage : BaseInboxMessage
{
    /// <summary>"admin" or "kicked".</summary>
    public string? ClanMsgType { get; set; }

    public string? ClanName { get; set; }
    public string? ClanIcon { get; set; }
    public string KickReason { get; set; } = "";

    public override void Accept(IInboxMessageVisitor visitor) => visitor.Visit(this);
}

public sealed class ClanDonationMessage : BaseInboxMessage
{
    /// <summary>Player name to cards given.</summary>
    public Dictionary<string, int> Donators { get; set; } = [];

    [JsonRequired] public int Received { get; set; }

    public override void Accept(IInboxMessageVisitor visitor) => visitor.Visit(this);
}

public sealed class EventResultMessage : BaseInboxMessage
{
    [JsonPropertyName("eventId")] public string? EventNameTxtId { get; set; }
    [JsonRequired] public int Score { get; set; }
    [JsonPropertyName("position"), JsonRequired] public int LeaderboardPosition { get; set; }
    [JsonPropertyName("eventRewards")] public List<LiveOpsEventReward> TierRewards { get; set; } = [];

    public override void Accept(IInboxMessageVisitor visitor) => visitor.Visit(this);
}

public sealed class ClanChestInfoMessage : BaseInboxMessage
{
    public override void Accept(IInboxMessageVisitor visitor) => visitor.Visit(this);
}

/// <summary>The gems of the renewal stand in the reward.</summary>
public sealed class VipRenewedMessage : BaseInboxMessage
{
    public override void Accept(IInboxMessageVisitor visitor) => visitor.Visit(this);
}
