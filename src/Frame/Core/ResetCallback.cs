using static Ostrel.Frame.Ui.KXUiConfig;

namespace Ostrel.Frame.Core;

/// <summary>Lets go of a player: what this device remembers of him.</summary>
public static class ResetCallback
{
    private static readonly string[] SavedData =
    [
        DataKey.LastPlayedAnimMission,
        DataKey.LastFinishedMission,
        DataKey.SelectedMission,
        DataKey.UnlockFinishButtonAnimationPlayed,
        DataKey.RegionIntroduction,
        DataKey.LeagueReward,
        DataKey.UnseenRewards,
        DataKey.SeenChangeName,
        DataKey.SeenQuests,
        DataKey.NewUnits,
        DataKey.BattlesPlayedCount,
        DataKey.SeenInboxMsg,
        DataKey.SeenEventMsg,
        DataKey.SeenSyncPvpInfo,
        DataKey.LastAnimFinshedChapter,
        DataKey.GdprAgreed,
        DataKey.Gdpr2Agreed,
        DataKey.GdprAgreedTimestamp,
        DataKey.GdprServerTimestamp,
    ];

    /// <summary>Forgets the player too: the next start begins as a new one.</summary>
    public static void Do(Root root)
    {
        // What is still on its way belongs to the player who goes; its reply would make the device remember him.
        root.Session.Queue.Dispose();
        root.Session.User?.ResetProgress();
        DeleteSavedData(root.DataSaver);
        Root.Setup.Bundles?.CleanBundleCache();
    }

    /// <summary>Forgets what the screens have noted about the player. His options stay.</summary>
    public static void DeleteSavedData(IDataSaver saver)
    {
        foreach (var key in SavedData) saver.DeleteKey(key);
    }
}
