using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game.Ui.Clans.Chat;
using Ostrel.Game.Ui.Clans.Chest;
using Ostrel.Game.Ui.Clans.Members;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Events.Inbox;

/// <summary>Which window shows which kind of letter. News and invitations have places of their own.</summary>
internal sealed class InboxPopups(InboxController inbox) : BaseInboxMessageVisitor
{
    public override void Visit(DefaultTextMessage message)
    {
        if (message.Reward is { } reward) inbox.Ask(message, () => PromoRewardWindow.Open(new(reward, message.Text, Read(message))));
        else inbox.Ask(message, () => InboxMessageWindow.Open(new(message, Read(message), Read(message))));
    }

    public override void Visit(ShopOfferMessage message)
    {
        var isShown = inbox.IsNew(message) || (inbox.HasComeBack && message.ShowPopup == nameof(ShowPopUpTypes.Always));
        if (!isShown || message.ShowPopup == nameof(ShowPopUpTypes.Never)) return;
        if (message.IsFree) inbox.Ask(message, () => GiftMessageWindow.Open(new(message, () => inbox.SaveMessageId(message.Id))));
    }

    public override void Visit(TrophyExchangeMessage message) => inbox.Ask(message, () => Root.Instance.UiManager.WindowManager.OpenWindow(
        KXUiConfig.Window.TrophyExchangeWindow, new TrophyExchangeController.TrophyExchangeParams(message.Trophies, message.Reward?.Hard ?? 0, Read(message))));

    public override void Visit(ClanMessage message) => inbox.Ask(message, () => ClanMessageWindow.Open(new(message, Read(message))));

    public override void Visit(ClanDonationMessage message)
    {
        if (message.Reward is null) inbox.DeleteMessage(message.Id);
        else inbox.Ask(message, () => ClanDonationWindow.Open(new(message, Read(message))));
    }

    public override void Visit(ClanChestInfoMessage message) => inbox.Ask(message, () => ClanChestMessageWindow.Open(new(Read(message))));

    public override void Visit(VipRenewedMessage message) =>
        inbox.Ask(message, () => PromoRewardWindow.Open(new(message.Reward ?? new(), "STR_VIP_RENEWED", Read(message))));

    private Action Read(BaseInboxMessage message) => () => inbox.DeleteMessage(message.Id);
}
