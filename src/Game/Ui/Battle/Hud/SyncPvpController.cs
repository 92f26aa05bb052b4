using Ostrel.Frame.Core;
using Ostrel.Frame.Net.RealTime;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Reports;
using Ostrel.Logic.Battle.Engine.Modes;
using Ostrel.Logic.Definitions;

namespace Ostrel.Game.Ui.Battle.Hud;

/// <summary>The ways out of a battle in real time: the player gives up, or he is told why it cannot go on. Both lead to the arena.</summary>
public sealed class SyncPvpController
{
    private readonly IBattleSession battleSession;

    public SyncPvpController(IBattleSession session)
    {
        battleSession = session;
        if (session.BattleMode != BattleModes.Sync) return;
        session.BattleLogic.Events.OnDisconnected += OnDisconnected;
        session.BattleLogic.Events.OnCanceled += OnCanceled;
    }

    private static PvpServerConnection Server => Root.Instance.Session.PvpServerConnection;

    /// <summary>The battle goes on while he thinks about it.</summary>
    public void AskToLeave() => UiMessageBox.OpenYesNoMessage(Root.Instance.Text.GetText("STR_PVP_SYNC_LEAVE"), () =>
    {
        UnregisterCallbacks();
        Server.Disconnect();
        QuitSyncBattle();
    });

    /// <summary>It is over, so there is nothing left to leave.</summary>
    public void UnregisterCallbacks()
    {
        if (battleSession.BattleMode == BattleModes.Sync) Root.Instance.UiManager.WindowManager.CloseWindow(KXUiConfig.Window.QuestionWindow);
        battleSession.BattleLogic.Events.OnDisconnected -= OnDisconnected;
        battleSession.BattleLogic.Events.OnCanceled -= OnCanceled;
    }

    private void OnDisconnected() => Tell("STR_PVP_SYNC_DISCONNECTED");

    /// <summary>The battle may have been won by that.</summary>
    private void OnCanceled(string text)
    {
        if (text == SyncPvpProcessor.NetworkIssue) AnalyticsManager.Track(AnalyticsEvent.sync_pvp_desync);
        Tell(text);
        var root = Root.Instance;
        battleSession.BattleParams.SyncResult?.Await(result => new ProcessFinishMission(root.DataSaver, root.PersistentData).Process(
            result, new PostBattleModel(battleSession.BattleLogic.Recording, battleSession.BattleParams) { PlayerWon = result.Trophies > 0 }));
    }

    private void Tell(string text)
    {
        // One reason is enough.
        UnregisterCallbacks();
        battleSession.Pause(nameof(SyncPvpController));
        var texts = Root.Instance.Text;
        UiMessageBox.OpenMessage(texts.GetText("STR_CONNECTION_PROBLEM"), texts.GetText(text), QuitSyncBattle, closeImmediately: true);
    }

    private void QuitSyncBattle()
    {
        Server.ClearAllHandlers();
        battleSession.Quit();

        // Whoever goes may have lost by that, which the server knows by the time the arena is there.
        SceneUtils.LoadSceneWithSplash(ObjectNames.MainFrame.YVArena, skipFade: true, onFinished: () => battleSession.User.Actions.Refresh());
    }
}
