using Ostrel.Engine.Scenes;
using Ostrel.Frame.Core;
using Ostrel.Frame.Ui;
using Ostrel.Logic.Definitions;
using Ostrel.Logic.Protocol;

namespace Ostrel.Game.Ui.Battle.Results;

/// <summary>What the server answers to the end of a battle: without it nobody knows what was won.</summary>
public static class FinishMissionReply
{
    /// <summary>Covers the screen until the answer is there; whoever stops waiting uncovers it.</summary>
    public static IEnumerator<Wait> Await(BattleModes mode)
    {
        if (HasCome(mode)) yield break;
        using (new Cover()) yield return Wait.Until(() => HasCome(mode));
    }

    /// <summary>Battles in real time are settled by their own server.</summary>
    private static bool HasCome(BattleModes mode) =>
        mode == BattleModes.Sync || Root.Instance.PersistentData.PopData(KXUiConfig.DataKey.FinishMissionResp) is ActionResponse;
}
