using System.Text.Json.Serialization;

namespace Ostrel.Logic.Player.Inbox;

/// <summary>A message of the server to the player. What is not ignored travels as its payload.</summary>
public abstract class BaseInboxMessage
{
    /// <summary>The end of what stays for good.</summary>
    public const long NoEnd = -1;

    [JsonIgnore] public int Id { get; set; }

    /// <summary>Higher is shown first.</summary>
    [JsonIgnore] public int Priority { get; set; }

    public Reward? Reward { get; set; }
    [JsonIgnore] public InboxMessageTypes MessageType { get; set; }
    [JsonIgnore] public DateTime Created { get; set; }
    [JsonIgnore] public int ActionsTaken { get; set; }
    public string? Image { get; set; }

    /// <summary>Where the message's button leads.</summary>
    public string? Url { get; set; }

    public string? ButtonLabel { get; set; }

    public abstract void Accept(IInboxMessageVisitor visitor);
}

public enum InboxMessageTypes
{
    LocalizedMessage = 2,
    PlainText = 3,
    Attacked = 4,
    ShopOffer = 5,
    TrophiesToGemsMessage = 6,
    InviteRewardMessage = 7,
    EventMessage = 8,
    ClanMessage = 9,
    ClanDonationMessage = 10,
    EventResultMessage = 11,
    ClanChestInfoMessage = 12,
    VipRenewed = 13,
}

/// <summary>How often an offer or event opens by itself; messages name the member.</summary>
public enum ShowPopUpTypes
{
    Once = 0,
    Never = 1,
    Always = 2,
}
