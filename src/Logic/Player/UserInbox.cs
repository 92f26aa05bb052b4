using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Logic.Player;

/// <summary>The server's messages to the player.</summary>
public sealed class UserInbox
{
    public int LastId { get; set; }
    public SortedDictionary<int, BaseInboxMessage> Messages { get; set; } = [];

    /// <summary>Shows every message to the visitor, newest first; the visitor may change the inbox.</summary>
    public void Accept(IInboxMessageVisitor visitor)
    {
        foreach (var message in Messages.Values.Reverse().ToList()) message.Accept(visitor);
    }
}
