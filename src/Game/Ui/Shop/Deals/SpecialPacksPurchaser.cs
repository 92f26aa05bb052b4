using Ostrel.Game.Ui.Players;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Logic.Player.Inbox;

namespace Ostrel.Game.Ui.Shop.Deals;

/// <summary>Presents what a deal or a gift of the inbox has brought.</summary>
public static class SpecialPacksPurchaser
{
    private const string Precious = "golden";

    /// <param name="offer">What was bought or claimed.</param>
    /// <param name="reward">What the server has given for it.</param>
    /// <param name="isBought">Coins and gems that only fly to their counters are confirmed in words.</param>
    public static void ProcessReward(ShopOfferMessage offer, Reward reward, bool isBought)
    {
        var user = Root.User;
        var chest = OfferContents.ChestOf(offer, user);
        var chestType = chest?.ChestType ?? (offer.IsRewardInChest || reward.Units.Count > 0 ? Precious : null);
        var outfit = reward.OstrelGear.Find(gear => user.Data.OstrelGear.Exists(known => known.ID == gear && known.Type == OstrelGearDefinition.Body));
        Grants.Show(reward, chestType, outfit is null ? null : ShowOff, chest?.Stars ?? 1, chest is null ? offer.LocalizedTitle : null);
        if (!isBought || chestType is not null || reward.OstrelGear.Count > 0) return;
        var texts = Root.Instance.Text;
        MessageController.Open(new() { Message = texts.GetText("STR_CONFIRMATION_PACK_BUY", "packName", texts.GetText(offer.LocalizedName ?? "")), AcquireHud = true });

        // Whoever buys a new outfit wants to see himself in it.
        void ShowOff() => user.Actions.UpdateUserAvatar(user.Name, user.Customization.SpriteOptions, outfit, static _ => PlayerProfileWindow.Open()).Covered();
    }
}
