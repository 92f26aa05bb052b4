using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Game.Ui.Home.Hud;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>The one road on which everything that the player receives reaches him, whoever gave it.</summary>
public static class Grants
{
    private const string PlainChest = "silver";

    /// <summary>
    /// Shows what a reply has brought, then lets the player's values count up to it. Call it in the reply's callback; several
    /// at once are shown one after the other.
    /// </summary>
    /// <param name="reward">What the player has received; nothing is shown of nothing.</param>
    /// <param name="chestType">The chest that it lies in; without one, coins and gems just fly to their counters.</param>
    /// <param name="then">Runs once, when the player has seen what he got; in any case, also when the chest is closed early.</param>
    /// <param name="stars">Those on the chest.</param>
    public static void Show(Reward? reward, string? chestType = null, Action? then = null, int stars = 0)
    {
        if (reward is not { HasReward: true })
        {
            then?.Invoke();
            return;
        }

        var countUp = HudHelper.HoldBack(reward);
        if (string.IsNullOrEmpty(chestType) && reward is { Experience: 0, Units.Count: 0, LeveledCards.Count: 0, OstrelGear.Count: 0 })
        {
            Leave();
            return;
        }

        var ui = Root.Instance.UiManager;
        var chest = new ChestRewardController.ChestParams
        {
            Chest = new ChestData(reward, string.IsNullOrEmpty(chestType) ? PlainChest : chestType) { ChestStars = stars },
            UserStatusData = UserStatusData.BeforeLastReply(ui.Context.User),
            OnWindowClose = Leave,
        };
        ui.Chests.Add(() =>
        {
            if (ui.WindowManager.OpenWindow(KXUiConfig.Window.ChestRewardWindow, chest, addBG: false) is null) Leave();
        });

        void Leave()
        {
            countUp();
            then?.Invoke();
        }
    }
}
