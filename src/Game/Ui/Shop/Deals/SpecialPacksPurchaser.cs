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
    /// <param name="then">Runs when the player has seen it.</param>
    public static void ProcessReward(ShopOfferMessage offer, Reward reward, Action? then = null)
    {
        var user = Root.User;
        var chest = user.Data.SlotChests.GetValueOrDefault(user.Data.Utils.GetScaledChestId(offer.Chest ?? "", user));
        var outfit = reward.OstrelGear.Find(gear => user.Data.OstrelGear.Exists(known => known.ID == gear && known.Type == OstrelGearDefinition.Body));
        Grants.Show(reward, chest?.ChestType ?? (offer.IsRewardInChest || reward.Units.Count > 0 ? Precious : null), outfit is null ? then : ShowOff, chest?.Stars ?? 1);

        // Whoever buys a new outfit wants to see himself in it.
        void ShowOff()
        {
            then?.Invoke();
            user.Actions.UpdateUserAvatar(user.Name, user.Customization.SpriteOptions, outfit, static _ => PlayerProfileWindow.Open()).Covered();
        }
    }
}
