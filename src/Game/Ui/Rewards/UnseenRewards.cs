namespace Ostrel.Game.Ui.Rewards;

/// <summary>
/// The chests that the player has received and not opened yet. What lies in them is his already, so the device remembers them:
/// a program that ends meanwhile shows them at its next start.
/// </summary>
public sealed class UnseenRewards : BehaviourBase
{
    private readonly List<Unseen> rewards = [];
    private List<Unseen> leftBefore = [];

    public static UnseenRewards Current => Root.Instance.Object.Get<UnseenRewards>()!;

    /// <param name="chest">Whoever adds it twice is heard once.</param>
    /// <param name="before">The player as he was before.</param>
    public void Add(ChestData chest, UserStatusData before)
    {
        if (rewards.Exists(unseen => unseen.Chest == chest)) return;
        rewards.Add(new Unseen(chest, before));
        Save();
    }

    /// <summary>The player has seen what lies in it, or did not want to.</summary>
    public void Remove(ChestData chest)
    {
        if (rewards.RemoveAll(unseen => unseen.Chest == chest) > 0) Save();
    }

    /// <summary>Called whenever the player comes to the menu: what he has missed at the end of the program before opens there once.</summary>
    public void OnMenuEntered()
    {
        for (var i = 0; i < leftBefore.Count; i++)
        {
            var param = new ChestRewardController.ChestParams { Chest = leftBefore[i].Chest, UserStatusData = leftBefore[i].Before };
            Root.Instance.UiManager.Turns.Ask(Speaker.Unlock, $"{nameof(UnseenRewards)}{i}", () => ChestRewardController.Open(param, addBG: false), static () => IMap.IsPlayerHome);
        }

        leftBefore = [];
    }

    protected override void OnCreated()
    {
        rewards.AddRange(Root.Instance.DataSaver.GetSerializable(KXUiConfig.DataKey.UnseenRewards, new SavedList<Unseen>()).Items);
        leftBefore = [.. rewards];
    }

    private void Save()
    {
        if (rewards.Count == 0) Root.Instance.DataSaver.DeleteKey(KXUiConfig.DataKey.UnseenRewards);
        else Root.Instance.DataSaver.Save(KXUiConfig.DataKey.UnseenRewards, new SavedList<Unseen> { Items = rewards });
    }

    private sealed record Unseen(ChestData Chest, UserStatusData Before);
}
