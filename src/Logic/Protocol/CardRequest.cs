using System.Text.Json;

namespace Ostrel.Logic.Protocol;

/// <summary>The payload of a chat message that asks for cards.</summary>
/// <param name="CardRequested">The card.</param>
/// <param name="ReceiveLimit">So many copies, and no more.</param>
/// <param name="ReceivedBy">Who gave how many, by user key.</param>
public sealed record CardRequest(string CardRequested, int ReceiveLimit, Dictionary<string, int> ReceivedBy)
{
    public int Received => ReceivedBy.Values.Sum();

    public bool IsFulfilled => Received >= ReceiveLimit;

    public static CardRequest Of(ClanChatMessage message) => message.Payload.Deserialize<CardRequest>(Wire.Replies)!;
}
