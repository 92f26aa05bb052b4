/*
 * Turns each inbox message into a request for a turn on the screen. InboxController.CheckInbox
 * sends the messages through Accept, and the matching Visit hands inbox.Ask a function that opens
 * the window later, when its turn has come. The windows get a callback that reports back to the
 * controller: for most kinds it deletes the message, for offers it only moves the seen mark.
 */
using Ostrel.Game.Ui.Clans.Chat;
using Ostrel.Game.Ui.Clans.Chest;
using Ostrel.Game.Ui.Clans.Members;
using Ostrel.Game.Ui.Events.Ranking;
using Ostrel.Game.Ui.Shop.Deals;
using Ostrel.Game.Ui.Shop.Stalls;
using Ostrel.Logic.Player.Inbox;
using LocalizedMessage = Ostrel.Logic.Player.Inbox.LocalizedMessage;

namespace Ostrel.Game.Ui.Events.Inbox;

/// <summary>Which window shows which kind of letter. News and invitations have places of their own.</summary>
internal sealed class InboxPopups(InboxController inbox) : BaseInboxMessageVisitor
{
    public override void Visit(DefaultTextMessage message) => AskToRead(message, () => TextUtils.Translate(message.Text));

    public override void Visit(LocalizedMessage message) => AskToRead(message, () => Root.Instance.Text.GetText(message.Text ?? "", message.Params));

    /// <summary>
    /// Deals stay in the shop after they were shown; a gift is nowhere else, so it comes until it is taken.
    /// </summary>
    public override void Visit(ShopOfferMessage message)
    {
        if (message.ShowPopup == nameof(ShowPopUpTypes.Never)) return;
        Action seen = () => inbox.SaveMessageId(message.Id);
        // IsSold comes first because Opens also notes the id as opened. With a seen mark of 7,
        // deal 8 opens; deal 7 does so only if it is set to Always and has not been noted since
        // the last return to the game. A free offer that fails here still gets the gift window.
        if (SpecialOffers.IsSold(message) && inbox.Opens(message)) inbox.Ask(message, () => NewShopSpecialDealWindow.Open(new(message, seen, seen, NewShopSpecialDealWindow.DisplayLocations.Game)));
        else if (message.IsFree) inbox.Ask(message, () => GiftMessageWindow.Open(new(message, seen)));
    }

    public override void Visit(TrophyExchangeMessage message) =>
        inbox.Ask(message, () => TrophyExchangeController.Open(new(message.Trophies, message.Reward?.Hard ?? 0, Read(message))));

    public override void Visit(ClanMessage message) => inbox.Ask(message, () => ClanMessageWindow.Open(new(message, Read(message))));

    public override void Visit(ClanDonationMessage message)
    {
        // There is nothing to hand over, so it goes without a window. DeleteMessage sends no
        // second request while the first is under way.
        if (message.Reward is null) inbox.DeleteMessage(message.Id);
        else inbox.Ask(message, () => ClanDonationWindow.Open(new(message, Read(message))));
    }

    public override void Visit(ClanChestInfoMessage message) => inbox.Ask(message, () => ClanChestMessageWindow.Open(new(Read(message))));

    public override void Visit(EventResultMessage message)
    {
        if (message.Reward is null) inbox.DeleteMessage(message.Id);
        else inbox.Ask(message, () => EventLeaderboardRewardWindow.Open(new(message, Read(message))));
    }

    public override void Visit(VipRenewedMessage message) =>
        inbox.Ask(message, () => ShopGemsThxWindow.Open(new(message.Reward?.Hard ?? 0, null, "STR_SUBSCRIPTION", "STR_VIP_RENEWED", Read(message))));

    /// <summary>
    /// The text is fetched when the window opens, not when the turn is asked for. A letter without
    /// a reward gets the same callback for both buttons, so declining its link deletes it too.
    /// </summary>
    private void AskToRead(BaseInboxMessage message, Func<string> text) => inbox.Ask(message, () => message.Reward is { } reward
        ? PromoRewardWindow.Open(new(reward, text(), Read(message)))
        : InboxMessageWindow.Open(new(message, text(), Read(message), Read(message))));

    private Action Read(BaseInboxMessage message) => () => inbox.DeleteMessage(message.Id);
}
