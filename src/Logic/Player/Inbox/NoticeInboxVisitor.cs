namespace Ostrel.Logic.Player.Inbox;

/// <summary>Tells whether there is a text newer than the last one seen.</summary>
public sealed class NoticeInboxVisitor(int lastKnownId) : BaseInboxMessageVisitor
{
    public bool Show { get; private set; }

    public override void Visit(LocalizedMessage message) => Notice(message);
    public override void Visit(DefaultTextMessage message) => Notice(message);

    private void Notice(BaseInboxMessage message) => Show |= message.Id > lastKnownId;
}
