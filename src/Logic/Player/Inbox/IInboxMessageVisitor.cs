/*
 * Lets code act on each kind of inbox message without type tests. A message's Accept calls
 * Visit(this), and since it does so inside its own class, the compiler picks the overload for that
 * kind. A reader derives from the empty base and overrides what it needs, as NoticeInboxVisitor
 * does for the two text kinds. A new kind needs an overload in the interface, an empty one in the
 * base, and its own Accept.
 */
namespace Ostrel.Logic.Player.Inbox;

/// <summary>Reads the inbox, one operation per kind of message.</summary>
public interface IInboxMessageVisitor
{
    void Visit(LocalizedMessage message);
    void Visit(DefaultTextMessage message);
    void Visit(ShopOfferMessage message);
    void Visit(TrophyExchangeMessage message);
    void Visit(InviteRewardMessage message);
    void Visit(EventMessage message);
    void Visit(ClanMessage message);
    void Visit(ClanDonationMessage message);
    void Visit(EventResultMessage message);
    void Visit(ClanChestInfoMessage message);
    void Visit(VipRenewedMessage message);
}

/// <summary>Ignores every kind; derive from it to read some.</summary>
public class BaseInboxMessageVisitor : IInboxMessageVisitor
{
    public virtual void Visit(LocalizedMessage message) { }
    public virtual void Visit(DefaultTextMessage message) { }
    public virtual void Visit(ShopOfferMessage message) { }
    public virtual void Visit(TrophyExchangeMessage message) { }
    public virtual void Visit(InviteRewardMessage message) { }
    public virtual void Visit(EventMessage message) { }
    public virtual void Visit(ClanMessage message) { }
    public virtual void Visit(ClanDonationMessage message) { }
    public virtual void Visit(EventResultMessage message) { }
    public virtual void Visit(ClanChestInfoMessage message) { }
    public virtual void Visit(VipRenewedMessage message) { }
}
