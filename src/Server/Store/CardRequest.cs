using System.Text.Json;
using Ostrel.Logic.Protocol;

namespace Ostrel.Server.Store;

/// <summary>The payload of a chat message that asks for cards.</summary>
/// <param name="ReceivedBy">Who gave how many.</param>
internal sealed record CardRequest(string CardRequested, int ReceiveLimit, Dictionary<string, int> ReceivedBy)
{
    public bool IsFulfilled => ReceivedBy.Values.Sum() >= ReceiveLimit;

    public static CardRequest Of(ClanChatMessage message) => message.Payload.Deserialize<CardRequest>(Wire.Replies)!;
}
