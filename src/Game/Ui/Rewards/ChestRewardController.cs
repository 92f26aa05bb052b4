using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Core;
using Ostrel.Game.Ui.Framework.Widgets;
using Ostrel.Game.Ui.Framework.Windows;
using Ostrel.Logic.Player;

namespace Ostrel.Game.Ui.Rewards;

/// <summary>The one screen through which every reward of the game reaches the player.</summary>
public sealed class ChestRewardController : WindowController
{
    private ChestParams chestParams = null!;

    /// <summary>What the chest holds, in the order in which it comes out.</summary>
    public IReadOnlyList<ChestRewardData> RewardData { get; private set; } = [];

    public override void Init(object? param)
    {
        chestParams = (ChestParams)param!;
        var chest = Root.Instance.PersistentData.PopData(ChestData.Key) as ChestData ?? new ChestData();
        RewardData = new ChestRewardDataConverter(Context.User, Context.TextManager).Convert(chest, chestParams.UserStatusData);
        ((ChestRewardView)View).ChestButton.Clicked += Leave;
    }

    private void Leave()
    {
        chestParams.OnWindowClose?.Invoke();
        Close();
    }

    public sealed record ChestParams
    {
        /// <summary>Only after a battle; the game goes on from here then.</summary>
        public BattleResult? BattleResult { get; init; }

        /// <summary>The player as he was before the reward.</summary>
        public required UserStatusData UserStatusData { get; init; }

        /// <summary>Called when the player leaves, except after a battle.</summary>
        public Action? OnWindowClose { get; init; }
    }
}

public sealed class ChestRewardView : Window
{
    public CButton ChestButton = null!;
}
