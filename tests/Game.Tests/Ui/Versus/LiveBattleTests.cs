/*
 * Plays battles in real time against the game's own server and checks how they end: fought out,
 * given up, lost by staying away, or won because the opponent left. Fight is the common way in. It
 * requests the mission, waits through the meeting and returns the session once the battle is
 * really running. The first test fights three battles in one game, so it has to be back in a
 * playing state before the next begins. In the second, another client takes the opponent's seat.
 */
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Lessons.Staging;
using Ostrel.Game.Tests.Net;
using Ostrel.Game.Ui;
using Ostrel.Game.Ui.Arena.Live;
using Ostrel.Game.Ui.BattleHud;
using Ostrel.Game.Ui.Results;
using Ostrel.Game.Ui.Versus;
using Ostrel.Logic.Protocol.RealTime;
using Raylib_cs;

namespace Ostrel.Game.Tests.Ui.Versus;

/// <summary>The whole road of a battle in real time, against somebody whom the game's own server plays.</summary>
[Collection(TestGame.Collection)]
public sealed class LiveBattleTests
{
    [Fact]
    public void A_live_battle_is_fought_from_the_see_saw_to_the_trophies_and_whoever_goes_away_is_out()
    {
        using var game = new TestGame();
        game.Play();
        var session = Fight(game);
        Assert.Equal((BattleModes.Sync, null), (session.BattleMode, game.Stage.Find("BtnPause")));

        // Lessons stop the battle.
        Assert.False(new LessonStage(Root.Instance.UiManager).Battle.CanWait);
        // Autoplay takes the player's side, so the battle reaches its end without further taps.
        session.SetAutoplay(true);
        game.Driver.Tap("BtnTaunt");
        game.Driver.Wait(0.3f);
        game.Driver.Tap("laugh");
        game.RunUntil(() => session.BattleLogic.GameOver);
        // Read at the moment the battle is over, before the window with the result appears. A
        // player without an entry for this arena counts as 0.
        var before = Root.Instance.Session.User!.Trophies.GetValueOrDefault(Globals.FIRST_ARENA);
        game.RunUntil(() => Root.Instance.UiManager.WindowManager.GetActualWindow() is not null);
        // A victory must have raised the trophies. After a defeat the line asks only that the
        // player had none before.
        Assert.True(session.BattleLogic.Recording.IsPlayerVictory ? Root.Instance.Session.User!.Trophies[Globals.FIRST_ARENA] > before : before == 0);
        SceneUtils.LoadSceneWithSplash(ObjectNames.MainFrame.YVArena);
        game.RunUntil(() => game.IsPlaying);

        session = Fight(game);

        // Alone, such a unit stops the battle to be introduced; here the opponent would play on.
        var (battle, cards) = (session.BattleLogic, session.BattleConfig.UnitStatsFactory);
        // Creates the unit directly in the battle logic for the player's side, then finds the
        // figure that shows it.
        var great = (Visual)battle.Lookup.Visual[battle.Factory.CreateUnit(battle.PlayerId, cards.CreateUnitFromDefinition(session.User.Data.Units["Ilvane1"], [], 5))];
        game.Driver.Wait(1.7f);
        // After 1.7 seconds the figure must already be fighting, with neither a pause nor a cut
        // scene.
        Assert.Equal((true, false, false), (great.IsInBattle, session.IsPaused, session.BattleVisual.Context.BattleEnv.CutScenes.IsPlaying));
        // Escape leads to a question and not to a pause. Confirming it gives the battle up and
        // ends on the map, with no message about a lost connection.
        game.Driver.Press(KeyboardKey.Escape);
        game.Driver.Wait(0.5f);
        Assert.False(session.IsPaused);
        game.Driver.Tap("BtnOK");
        game.RunUntil(() => game.IsPlaying);
        Assert.Equal((KXUiConfig.Scene.Map, ""), (game.Stage.SceneName, game.Message));

        // Whoever puts the game away for a moment plays on, and is out when he stays away.
        session = Fight(game);
        // Three seconds away are forgiven: 14 seconds after the return the connection still stands
        // and no message has come. The later absence of 15 seconds is what ends the battle.
        game.Stage.Pause(true);
        game.Driver.Wait(3);
        game.Stage.Pause(false);
        game.Driver.Wait(14);
        Assert.Equal(("", true), (game.Message, Root.Instance.Session.PvpServerConnection.IsConnected));
        game.Stage.Pause(true);
        game.Driver.Wait(15);
        game.RunUntil(() => game.Message.Length > 0);
        Assert.Equal(Root.Instance.Text.GetText("STR_PVP_SYNC_DISCONNECTED"), game.Message);
        game.Confirm();
        game.RunUntil(() => game.Stage.SceneName == KXUiConfig.Scene.Map);
    }

    [Fact]
    public void Whoever_is_left_alone_has_won_like_anybody_else()
    {
        using var game = new TestGame();
        game.Play();
        using var folder = new TestFolder();
        // A complete second client with a folder of its own, connected to the same server as the
        // game.
        using var other = new TestClient(game.Entrance, folder);
        other.Boot();
        var line = other.Session.PvpServerConnection;
        other.Session.User!.Actions.StartSyncPvpMission(Globals.FIRST_ARENA, reply => line.Connect(reply.BattleUrl!, static _ => { }));
        // The other one must be waiting on the server before the player asks for a battle, so that
        // the two are matched.
        other.RunUntil(() => line.IsConnected);

        // A friend's call reaches him before another battle, too.
        VersusWindowLauncher.LaunchForPveBattle("l01_t01_pve01");
        // The other client reports Ready only when Fight calls back, that is once the player's
        // versus window is there.
        var session = Fight(game, () => line.Perform(new(PvpServerAction.ActionType.Ready)));

        // The player is told first that the other has left, and only after confirming does he get
        // the usual window of a victory.
        line.Disconnect();
        game.RunUntil(() => game.Message == Root.Instance.Text.GetText("STR_PVP_SYNC_LEFT"));
        game.Confirm();
        game.RunUntil(static () => Root.Instance.UiManager.WindowManager.IsOpen(KXUiConfig.Window.WinEndlessWindow));
        Assert.True(session.BattleLogic.Recording.IsPlayerVictory);
        game.RunUntil(() => game.Stage.Find("BtnOK") is { IsActive: true });
        // The chest must be shown as after a battle fought to its end, and no second message may
        // follow.
        Assert.Equal(("", true), (game.Message, game.Stage.Find<WinEndlessView>()!.chest.Object.ActiveSelf));
    }

    /// <param name="game">The player's.</param>
    /// <param name="onMet">What the other one does when both have met.</param>
    private static BattleSession Fight(TestGame game, Action? onMet = null)
    {
        // The window of the matchmaker is opened from the reply, because only that brings the
        // address of the battle.
        Root.Instance.Session.User!.Actions.StartSyncPvpMission(Globals.FIRST_ARENA, static reply => SyncPvpMatchmakerWindow.Open(new(reply.BattleUrl!)));
        game.RunUntil(() => game.Stage.Find<VersusWindowController>() is { PvpParams.SyncPvp: true });

        // Nothing leads away from here.
        Assert.Null(game.Stage.Find("BtnBack"));
        // Has to come before the waits below, as this is where the other side says it is ready.
        onMet?.Invoke();
        // The pattern fails while there is no session or its BattleLogic is still null, so a
        // battle that is half loaded is simply waited for.
        game.RunUntil(() => game.Stage.Find<BattleSession>() is { BattleLogic.PlayTime: > 500 });
        game.RunUntil(() => game.Stage.Find<GameSceneController>() is not null);
        return game.Stage.Find<BattleSession>()!;
    }
}
