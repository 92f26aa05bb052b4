using Ostrel.Game.Ui.Hud;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>The one road on which everything that the player receives reaches him, whoever gave it.</summary>
public static class Grants
{
    /// <summary>Brings what lay in no chest, and therefore does not tell its own name.</summary>
    private const string PlainChest = "silver";

    /// <summary>
    /// Shows what a reply has brought, then lets the player's values count up to it. Call it in the reply's callback; several
    /// at once are shown one after the other.
    /// </summary>
    /// <param name="reward">What the player has received; nothing is shown of nothing.</param>
    /// <param name="chestType">The chest that it lies in; without one, coins and gems just fly to their counters.</param>
    /// <param name="then">Runs once, when the player has seen what he got; in any case, also when the chest is closed early.</param>
    /// <param name="stars">Those on the chest.</param>
    /// <param name="title">The key of what stands above it, if not the chest's own name.</param>
    public static void Show(Reward? reward, string? chestType = null, Action? then = null, int stars = 0, string? title = null) => Keep(reward, chestType, stars, title)(then);

    /// <summary>The same for a reward that is seen later, when the result is called; until then the player's values leave it out.</summary>
    /// <inheritdoc cref="Show"/>
    public static Action<Action?> Keep(Reward? reward, string? chestType = null, int stars = 0, string? title = null)
    {
        if (reward is not { HasReward: true }) return static then => then?.Invoke();
        var countUp = HudHelper.HoldBack(reward);
        var isLoose = string.IsNullOrEmpty(chestType);
        if (isLoose && reward is { Experience: 0, Units.Count: 0, LeveledCards.Count: 0, OstrelGear.Count: 0 })
        {
            return then =>
            {
                countUp();
                then?.Invoke();
            };
        }

        var chest = new ChestData(reward, isLoose ? PlainChest : chestType!) { ChestStars = stars, Title = title ?? (isLoose ? "STR_GIFT_TITLE" : null) };
        var before = UserStatusData.BeforeLastReply(Root.User);
        UnseenRewards.Current.Add(chest, before);
        return then => OpenChest(new ChestRewardController.ChestParams
        {
            Chest = chest,
            UserStatusData = before,
            OnWindowClose = () =>
            {
                countUp();
                then?.Invoke();
            },
        });
    }

    private static void OpenChest(ChestRewardController.ChestParams chest)
    {
        var ui = Root.Instance.UiManager;
        ui.Chests.Add(() =>
        {
            if (ChestRewardController.Open(chest, addBG: false) is null) chest.OnWindowClose!();
        });
    }
}
