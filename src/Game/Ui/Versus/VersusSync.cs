using Ostrel.Frame.Net.RealTime;
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Services.Reports;
using Ostrel.Logic.Protocol.RealTime;
using static Ostrel.Logic.Protocol.RealTime.PvpServerEvent;
using static Ostrel.Logic.Protocol.RealTime.SyncPvpBattle;

namespace Ostrel.Game.Ui.Versus;

/// <summary>What the window before a battle does in real time: the battle begins for both players at once, when both have loaded it.</summary>
public sealed class VersusSync(VersusWindowController window)
{
    /// <summary>None until the scene has changed.</summary>
    private BattleSession? Session => window.Stage.Find<BattleSession>();

    private static PvpServerConnection Server => Root.Instance.Session.PvpServerConnection;

    /// <summary>From now on the opponent may leave at any time.</summary>
    public void Listen()
    {
        Server.SetHandler(EventType.BattleUpdated, OnUpdated);
        Server.SetHandler(EventType.Disconnected, OnDisconnected);
    }

    public void StopListening()
    {
        Server.RemoveHandler(EventType.BattleUpdated, OnUpdated);
        Server.RemoveHandler(EventType.Disconnected, OnDisconnected);
    }

    public PreBattleModel CreateBattle(VersusScreenModel screen)
    {
        var (game, user) = (Root.Instance.Session, Root.Instance.Session.User!);
        var battle = PreBattleModel.CreataForSyncPvp(screen, user.Data);
        battle.Partners = new() { PvpServerConnection = Server, UserKey = game.UserKey };
        battle.SyncResult = new SyncResult(Server, user);
        return battle;
    }

    /// <summary>The battle waits for the other player.</summary>
    public static void OnLoaded() => Server.Perform(new(PvpServerAction.ActionType.Ready));

    private void OnUpdated(PvpServerEvent message)
    {
        switch (From(message).State)
        {
            case BattleState.Started:
                AnalyticsManager.Track(AnalyticsEvent.sync_pvp_start);
                StopListening();
                Session!.StartBattle();
                window.Close();
                break;
            case BattleState.Finished or BattleState.Cancelled:
                Quit("STR_PVP_SYNC_CANCEL");
                break;
        }
    }

    private void OnDisconnected(PvpServerEvent message) => Quit("STR_PVP_SYNC_DISCONNECTED");

    /// <summary>Tells why nothing comes of the battle, and leads back to the arena, also out of a scene that is still being loaded.</summary>
    private void Quit(string reason)
    {
        Server.ClearAllHandlers();
        var texts = Root.Instance.Text;
        UiMessageBox.OpenMessage(texts.GetText("STR_CONNECTION_PROBLEM"), texts.GetText(reason), Leave, closeImmediately: true);
    }

    private void Leave()
    {
        Server.Disconnect();
        window.Close();
        if (Session is not null || Root.Instance.UiManager.IsLoadingScene) SceneUtils.LoadSceneWithSplash(ObjectNames.MainFrame.YVArena, skipFade: true);
    }
}
