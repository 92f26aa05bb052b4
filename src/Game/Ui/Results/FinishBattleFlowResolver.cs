/*
 * Leads the player from the end of a battle to the next scene. BattleFinished plays the sound,
 * builds the result and opens one of three first windows. Two of these carry callbacks that come
 * back to ClassicContinue or PostBattleContinue, which open a reward or defeat window or load a
 * scene. The session is read anew through the properties at each step, so the battle's context
 * must still hold it when the player clicks.
 */
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Ending;
using Ostrel.Game.Ui.Arcade;
using Ostrel.Game.Ui.Events;
using Ostrel.Game.Ui.Rewards;
using Ostrel.Game.Ui.Versus;
using Ostrel.Logic.Definitions.Campaign;
using Window = Ostrel.Frame.Ui.KXUiConfig.Window;

namespace Ostrel.Game.Ui.Results;

/// <summary>What the player sees after a battle: which window comes first, which follows, and where the game returns to.</summary>
public sealed class FinishBattleFlowResolver(BattleVisual battleVisual)
{
    private static UiManager Ui => Root.Instance.UiManager;

    private static IWindowManager Windows => Ui.WindowManager;

    private IBattleSession Session => battleVisual.Context.BattleSession;

    private PreBattleModel Battle => Session.BattleParams;

    private IUser User => Session.User;

    private bool IsEvent => Battle.Arena == Globals.EVENT;

    private bool IsMainArena => Battle.Arena == User.MainArena;

    public void BattleFinished(ResultStatus status, PostBattleModel postBattleModel)
    {
        // A draw is not a win, so it sounds like a defeat.
        if (status == ResultStatus.Won) battleVisual.SoundHandler.OnBattleWon();
        else battleVisual.SoundHandler.OnBattleLost();

        var logic = Session.BattleLogic;
        var result = new BattleResult(
            status,
            logic.Lookup.Character[logic.PlayerId].Crowns,
            logic.Lookup.Character[logic.EnemyId].Crowns,
            postBattleModel);
        // Hotseat is tested first, so it keeps its own window even when battle eggs are enabled.
        // Its window gets no continue action, so it does not come back to this class through one.
        if (Session.BattleMode == BattleModes.Hotseat)
        {
            Open(QmrOMatKXUiConfig.Window.QmrOMatWinLoseWindow, new WinLoseController.WinLoseParams(result));
        }
        else if (Session.BattleCustomSettings.BattleEggs is { Enabled: true })
        {
            var (name, look) = DescribeOpponent();
            Open(Window.PostBattleWindow, new PostBattleController.Params(result)
            {
                EnemyName = name,
                EnemyLook = look,
                ContinueAction = () => PostBattleContinue(result),
                RematchAction = PostBattleRematch,
            });
        }
        else
        {
            // The callback keeps this result, so the next step decides by the same status and
            // reply that the window shows.
            Open(Window.WinLoseWindow, new WinLoseController.WinLoseParams(result, () => ClassicContinue(result)));
        }
    }

    /// <summary>The player has seen that he has won or lost.</summary>
    public void ClassicContinue(BattleResult result)
    {
        // The connection is closed before the next window or scene, on a win and on a defeat.
        if (Session.BattleMode == BattleModes.Sync) Disconnect();
        // The order of the cases matters. A refused victory comes before every reward, an event
        // before the main arena, and the plain Won case takes the wins that are left. So a won
        // event battle that is not refused goes to ClassicEventContinue, and a won battle on the
        // map goes to its chest.
        switch (result.Status)
        {
            case ResultStatus.Won when result.PostBattleModel.Reply.IsVictoryRefused:
                LeaveUncounted();
                break;
            case ResultStatus.Won when IsEvent:
                ClassicEventContinue(result);
                break;
            case ResultStatus.Won when IsMainArena:
                Open(Window.WinEndlessWindow, result);
                break;
            case ResultStatus.Won:
                OpenChest(result);
                break;
            // No win gets this far, so this is a defeat or a draw in an event: it has no defeat
            // window and returns straight to the event.
            case var _ when IsEvent:
                EventWindowOpener.ReturnFromBattle(Battle.EventId);
                break;
            default:
                Open(Window.LoseWindow, result, addBG: true);
                break;
        }
    }

    /// <summary>The player leaves the screen with the crowns.</summary>
    public void PostBattleContinue(BattleResult result)
    {
        if (Session.BattleMode == BattleModes.Sync) Disconnect();
        if (result is { Status: ResultStatus.Won, PostBattleModel.Reply.IsVictoryRefused: true })
        {
            LeaveUncounted(Window.PostBattleWindow);
        }
        else if (Session.BattleMode == BattleModes.Sync || IsMainArena)
        {
            // Won or not, these battles go back to the arena without a chest window. The open
            // window's name is passed on, so that it covers the loading.
            SceneUtils.LoadSceneTransparent(ObjectNames.MainFrame.YVArena, Window.PostBattleWindow, skipFade: true);
        }
        else if (result.Status == ResultStatus.Won)
        {
            // Closed here because the chest window takes its place. The other branches leave it
            // open and hand its name to the scene change instead.
            Windows.CloseWindow(Window.PostBattleWindow);
            OpenChest(result);
        }
        else
        {
            SceneUtils.LoadSceneTransparent(ObjectNames.MainFrame.Battle, Window.PostBattleWindow, skipFade: true);
        }
    }

    /// <summary>On the map a new opponent is asked for first; without one the player stays where he is.</summary>
    public void PostBattleRematch()
    {
        var mission = Battle.MissionId;
        // Both must hold for a new opponent to be asked for: the mode is Pvp and the arena is the
        // map's. Everything else starts the same mission again at once.
        if (Session.BattleMode != BattleModes.Pvp || Battle.Arena != User.Data.Globals.MapArena)
        {
            VersusWindowLauncher.LaunchForPveBattle(mission);
            return;
        }

        // The launch waits for the reply, because the opponent comes with it.
        User.Actions
            .GetPvpCandidate(Battle.Arena, refresh: false, mission, map: true, adWatched: false, reply => VersusWindowLauncher.LaunchForMapPvpBattle(mission, reply.Candidate))
            .Covered();
    }

    /// <summary>A result that cannot be shown must not keep the player on the battlefield.</summary>
    private void Open(string window, object param, bool addBG = false)
    {
        // The window may outlast the battlefield, and must not take its music along.
        if (Windows.OpenWindow(window, param, addBG) is not null) battleVisual.Context.BattleEnv.StartTask(battleVisual.SoundHandler.PlayAfterJingle("TalesMusic"));
        else if (!Windows.IsOpen(window)) SceneUtils.LoadSceneWithSplash(ObjectNames.MainFrame.Battle, skipFade: true);
    }

    /// <summary>Nothing was won, and the player hears why.</summary>
    private void LeaveUncounted(string? window = null)
    {
        UiMessageBox.Say("STR_REFUSED_VICTORY");
        // Null from ClassicContinue and OpenChest, which gives the splash; PostBattleContinue
        // passes its window, which is still open.
        Return(window);
    }

    /// <param name="window">Covers the way, instead of the usual picture.</param>
    private void Return(string? window = null)
    {
        // Used only outside events, as an event finds its own way back on the next line.
        var section = IsMainArena ? ObjectNames.MainFrame.YVArena : ObjectNames.MainFrame.Battle;
        if (IsEvent) EventWindowOpener.ReturnFromBattle(Battle.EventId, window);
        else if (window is null) SceneUtils.LoadSceneWithSplash(section, skipFade: true);
        else SceneUtils.LoadSceneTransparent(section, window, skipFade: true);
    }

    /// <summary>
    /// Does nothing for a battle without partners or without a server connection.
    /// </summary>
    private void Disconnect() => Battle.Partners?.PvpServerConnection?.Disconnect();

    /// <summary>
    /// Beat-them-up and hunter events have result windows of their own, which get the result
    /// itself; an event of another type ends with a chest, like a battle on the map.
    /// </summary>
    private void ClassicEventContinue(BattleResult result)
    {
        // An event that has ended meanwhile leads back to the map.
        if (User.Data.LiveOpsEvents.GetValueOrDefault(Battle.EventId) is not { } liveEvent) SceneUtils.LoadSceneWithSplash(ObjectNames.MainFrame.Battle, skipFade: true);
        else if (liveEvent.EventType == LiveOpsEvent.BeatThemUp) Open(Window.BeatEmUpRewardWindow, result);
        else if (liveEvent.EventType == LiveOpsEvent.Hunter) Open(Window.HunterResultWindow, result);
        else OpenChest(result);
    }

    /// <summary>
    /// A lost reply leaves without a word, and a chest without a visual is reported like a refused
    /// victory. Only a chest that can be drawn opens the window. The user's status from before the
    /// battle comes from the model, or from the state before the last reply when the model has
    /// none.
    /// </summary>
    private void OpenChest(BattleResult result)
    {
        var reply = result.PostBattleModel.Reply;
        if (reply.IsLost) Return();
        else if (reply.Chest.ChestVisual is null) LeaveUncounted();
        else Open(Window.ChestRewardWindow, new ChestRewardController.ChestParams
        {
            BattleResult = result,
            Chest = reply.Chest,
            UserStatusData = result.PostBattleModel.Before ?? UserStatusData.BeforeLastReply(User),
        });
    }

    /// <summary>Made-up opponents and bosses have names in every language.</summary>
    private (string Name, CustomizationConfig Look) DescribeOpponent()
    {
        // A real or made-up opponent goes before the mission's team. In the main arena the name
        // stays as it is; elsewhere it goes through GetOstrelName first.
        if (Battle.Opponent is { } opponent)
        {
            var name = TextUtils.GetPlayerName(opponent);
            return (IsMainArena ? name : TextUtils.GetOstrelName(name), opponent.Customization);
        }

        var team = Session.CurrentMission.EnemyTeam!;
        var boss = User.Data.EnemyOstrels.GetValueOrDefault(team.SkinId);
        // A team name equal to its skin id counts as no name. Team "Rex" with skin "b1" is called
        // "Rex"; team "b1" with skin "b1" takes the translated name of boss "b1", or an empty one
        // if there is no such boss. The skin serves as the body only when the boss is known.
        return (team.Name != team.SkinId ? team.Name : boss is null ? "" : Translate(boss.Name), new CustomizationConfig { BodyId = boss is null ? "" : team.SkinId });
    }

    private string Translate(string key) => battleVisual.Context.TextManager.GetText(key);
}
