using Ostrel.Frame.Net.RealTime;
using Ostrel.Game.Battle;
using Ostrel.Game.Services.Reports;
using Ostrel.Logic.Battle.Engine.Modes;

namespace Ostrel.Game.Ui.BattleHud;

/// <summary>The ways out of a battle in real time before it is fought out: the player gives up, or he is told why it cannot go on.</summary>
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

    /// <summary>The battle has gone on without the player for a while, and he may have won it.</summary>
    private void OnDisconnected()
    {
        UnregisterCallbacks();
        battleSession.Pause(nameof(SyncPvpController));
        var cover = new Cover();
        battleSession.BattleParams.SyncResult!.Await(result =>
        {
            cover.Dispose();
            if (result is { Trophies: > 0 }) TakeVictory();
            else Tell("STR_PVP_SYNC_DISCONNECTED", QuitSyncBattle);
        });
    }

    private void OnCanceled(string text)
    {
        if (text == SyncPvpProcessor.NetworkIssue) AnalyticsManager.Track(AnalyticsEvent.sync_pvp_desync);
        Tell(text, text == SyncPvpProcessor.OpponentLeft ? TakeVictory : QuitSyncBattle);
    }

    private void Tell(string text, Action then)
    {
        // One reason is enough.
        UnregisterCallbacks();
        battleSession.Pause(nameof(SyncPvpController));
        var texts = Root.Instance.Text;
        UiMessageBox.OpenMessage(texts.GetText("STR_CONNECTION_PROBLEM"), texts.GetText(text), then, closeImmediately: true);
    }

    /// <summary>It ends like any other battle that was won. The server knows it already and has settled it.</summary>
    private void TakeVictory()
    {
        Server.Disconnect();
        battleSession.Resume(nameof(SyncPvpController));
        battleSession.BattleLogic.Events.WinByDefault();
    }

    private void QuitSyncBattle()
    {
        Server.ClearAllHandlers();
        battleSession.Quit();

        // Whoever goes may have lost by that, which the server knows by the time the arena is there.
        SceneUtils.LoadSceneWithSplash(ObjectNames.MainFrame.YVArena, skipFade: true, onFinished: () => battleSession.User.Actions.Refresh());
    }
}
