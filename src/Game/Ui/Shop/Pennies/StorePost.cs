using Ostrel.Game.Services.Store;
using Ostrel.Game.Ui.Events.Inbox;
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Ui.Shop.Pennies;

/// <summary>Shows what the store brings without being asked: Grandma's letters, and purchases that arrive late.</summary>
public static class StorePost
{
    private static WindowTurns Turns => Root.Instance.UiManager.Turns;

    public static void Follow(PennyStore store)
    {
        store.LetterCame += static letter => Turns.Ask(Speaker.Inbox, nameof(PocketMoneyWindow), () => PocketMoneyWindow.Open(letter), IsPlayerThere);
        store.Delivered += Deliver;
        store.Changed += ShowOffers;

        // Only now it is known which offers of the inbox the store sells.
        void ShowOffers()
        {
            store.Changed -= ShowOffers;
            InboxController.Current.CheckInbox();
        }
    }

    /// <summary>At home, or in the shop, where he may hear of pennies for the first time.</summary>
    private static bool IsPlayerThere() => IMap.IsPlayerHome || Root.Instance.UiManager.MainFrame?.GetMiddleContent() is ShopContentController;

    private static void Deliver(Reward reward)
    {
        if (reward.Units.Count > 0) Grants.Show(reward);
        else Turns.Ask(Speaker.Unlock, $"Delivery_{Guid.NewGuid()}", GemPacksPurchaser.ProcessReward(reward), IsPlayerThere);
    }
}
