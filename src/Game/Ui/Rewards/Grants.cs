using Ostrel.Game.Core;
using Ostrel.Game.Ui.Framework.Windows;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>The one road on which everything that the player receives reaches him, whoever gave it.</summary>
public static class Grants
{
    /// <summary>
    /// Shows what a reply has brought, then lets the player's values count up to it. Call it in the reply's callback; several
    /// at once are shown one after the other.
    /// </summary>
    /// <param name="reward">What the player has received; nothing is shown of nothing.</param>
    /// <param name="chestType">The chest that it lies in; null: coins and gems fly to the purse without one.</param>
    /// <param name="then">Runs once, when the player has seen it all.</param>
    /// <param name="stars">Those on the chest.</param>
    public static void Show(Reward? reward, string? chestType = null, Action? then = null, int stars = 1)
    {
        if (reward is not { HasReward: true })
        {
            then?.Invoke();
            return;
        }

        UiMessageBox.OpenNewChestWindow(reward, chestType ?? "silver", stars, new ChestRewardController.ChestParams
        {
            UserStatusData = new UserSnapshot(Root.Instance.PersistentData, Root.Instance.UiManager.Context.User).GetUserData(),
            OnWindowClose = then,
        });
    }
}
