/*
 * Follows the versus window from its opening to the battle or back again. Some tests use the whole
 * game with its server. Others use a bare TestUi with a SilentLine, which holds requests until the
 * test answers or loses them, so the test can see exactly what was sent and when.
 * VersusWindowLauncher opens the window in most of them; the last two check the opponent's looks
 * and the strength needle without any window.
 */
using Ostrel.Game.Battle;
using Ostrel.Game.Battle.Avatars;
using Ostrel.Game.Ui.Hud;
using Ostrel.Game.Ui.Versus;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Game.Tests.Ui.Versus;

[Collection(TestGame.Collection)]
public sealed class VersusTests
{
    /// <summary>The whole road with the real server: a new player fights from the home screen with another team.</summary>
    [Fact]
    public void A_battle_is_fought_from_the_main_frame_to_its_end()
    {
        using var game = new TestGame();
        game.Play();
        game.Driver.Wait(1);
        game.Driver.Tap("BtnLanding_1");
        // The slot may already be there while a request still covers the screen, so the loading
        // sign must be gone as well.
        game.RunUntil(() => game.Stage.Find("Slot_l01_t01_pve01") is not null && !Root.Instance.UiManager.Env.SceneCanvas.NetActionLoading.IsActive);
        game.Driver.Tap("Slot_l01_t01_pve01");
        game.RunUntil(() => game.Stage.Find<VersusWindowView>() is { CurrentState: Window.State.Open });
        var view = game.Stage.Find<VersusWindowView>()!;
        Assert.Contains(view.PlayerSlots, static slot => !slot.IsFree);
        Assert.Contains(view.EnemySlots, static slot => !slot.IsFree);

        // The window names the player itself; above it he sees what he can pay with.
        Assert.Equal((true, false), (game.Stage.Find("HudGemsPanel")!.IsActive, game.Stage.Find<MainHudView>()!.PanelObjects[(int)MainHudView.Panels.XPPanel].IsActive));

        // Teams go round in a ring.
        foreach (var (button, team) in new[] { ("PreviousTeamButton", "3"), ("NextTeamButton", "1"), ("NextTeamButton", "2") })
        {
            // Three teams, beginning with the first: back from 1 goes to 3, forward to 1 again,
            // then to 2. The view is left on team 2.
            game.Driver.Tap(button);
            Assert.EndsWith(team, view.PlayerTeamTxt.Text);
        }

        // If team 2 is empty, the battle button must explain itself with a message and start
        // nothing. One step back then returns to the first team, which can fight.
        if (view.PlayerSlots.TrueForAll(static slot => slot.IsFree))
        {
            game.Driver.Tap("BattleButton");
            game.Driver.Wait(0.5f);
            Assert.NotEmpty(game.Message);
            game.Driver.Tap("BtnMessageOk");
            game.Driver.Wait(0.5f);
            game.Driver.Tap("PreviousTeamButton");
        }

        game.Driver.Tap("BattleButton");
        // The second tap comes while the first is still being dealt with and must not disturb the
        // start.
        game.Driver.Tap("BattleButton");
        // The logic is checked for null first, because the session stands on the stage before its
        // battle is loaded.
        game.RunUntil(() => game.Stage.Find<BattleSession>() is { BattleLogic: not null } running && running.BattleScheduler.BattleElapsedTime() > 0);
        game.Driver.Wait(0.5f);
        Assert.Null(game.Stage.Find<VersusWindowView>());

        var session = game.Stage.Find<BattleSession>()!;
        session.SetAutoplay(true);
        // Six times the speed shortens the fight only; the clock is set back before the result is
        // awaited.
        game.Stage.Clock.Scale = 6;
        game.RunUntil(() => session.BattleLogic.GameOver);
        game.Stage.Clock.Scale = 1;
        game.RunUntil(() => game.Stage.SceneName == KXUiConfig.Scene.Map || Root.Instance.UiManager.WindowManager.GetActualWindow() is not null);
        Assert.Empty(game.Log.Errors);
    }

    [Fact]
    public void From_a_battlefield_too_the_teams_are_reached_and_the_way_back()
    {
        using var game = new TestGame();
        game.Play();
        var ui = Root.Instance.UiManager;
        // The loading scene serves as a place away from the map. With the main frame hidden as
        // well, this resembles coming from a battlefield.
        ui.LoadScene(KXUiConfig.Scene.Loading);
        game.RunUntil(() => ui.CurrentScene() == KXUiConfig.Scene.Loading && !ui.IsLoadingScene);
        ui.HideMainFrame();
        VersusWindowLauncher.LaunchForPveBattle("l01_t01_pve01");
        game.RunUntil(() => game.Stage.Find<VersusWindowView>() is { CurrentState: Window.State.Open });
        game.Driver.Tap("BtnTeamManagement");
        // Managing teams must bring the hidden main frame back, with the cards as its active page.
        game.RunUntil(() => !ui.IsLoadingScene && ui.MainFrame is { Object.IsActive: true } frame && frame.GetActiveButtonId() == ObjectNames.MainFrame.Cards);
        game.Driver.Wait(1);
        Assert.Null(game.Stage.Find<VersusWindowView>());
        // Return has to remember where the player came from: the versus window opens again and the
        // frame stands on its battle page.
        ui.MainFrame!.Return();
        game.RunUntil(() => game.Stage.Find<VersusWindowView>() is { CurrentState: Window.State.Open });
        Assert.Equal(ObjectNames.MainFrame.Battle, ui.MainFrame.GetActiveButtonId());
    }

    [Fact]
    public void A_battle_that_cannot_be_loaded_leads_back_to_the_map()
    {
        using var game = new TestGame();
        game.Play();
        VersusWindowLauncher.LaunchForPveBattle("l01_t01_pve01");
        game.RunUntil(() => game.Stage.Find<VersusWindowView>() is { CurrentState: Window.State.Open });
        Event.Register(static happening =>
        {
            // Changing the mode just as loading begins turns the prepared battle into one that
            // cannot be loaded.
            if (happening.Type == Types.BattleLoadStarted) Root.Instance.Stage.Find<BattleSession>()!.BattleParams.Mode = BattleModes.Pvp;
        });
        game.Driver.Tap("BattleButton");
        game.RunUntil(() => game.Message.Length > 0 && game.IsPlaying && !Root.Instance.UiManager.Env.SceneCanvas.NetActionLoading.IsActive);
        game.Confirm();
        game.Driver.Wait(1);
        Assert.Null(Root.Instance.UiManager.WindowManager.GetActualWindow());
        // The failure is logged once, not again on the way back to the map.
        Assert.Single(game.Log.Errors);
    }

    [Fact]
    public void A_storm_of_clicks_sends_one_request_and_a_lost_one_can_be_sent_again()
    {
        using var game = new TestUi();
        var line = new SilentLine();
        Root.Instance.Experimentation.Data = new() { [Experimentation.MultiDecks] = true };
        var player = TestPlayer.Create(new NetActions(line, Root.Instance.DataSaver), ("Knight1", 1, 0));
        // A second team with the same card in slot 3, so that there is something to switch to.
        player.Teams.Teams.Add(new Dictionary<int, string> { [3] = "Knight1" });
        game.Manager.OnBootFinished(player);
        // With a pool of one, the window closed by BtnBack is used again for the second opening.
        // The clicks below thus meet a window that has already been open once.
        Root.Instance.Res.ObjectPool.CreatePool(game.Templates.Load($"Prefabs/Ui/Windows/{KXUiConfig.Window.VersusWindow}")!, 1, 1);
        VersusWindowLauncher.LaunchForPveBattle("l01_t01_pve01");
        game.Driver.Wait(1);
        game.Driver.Tap("BtnBack");
        game.Driver.Wait(1);
        VersusWindowLauncher.LaunchForPveBattle("l01_t01_pve01");
        game.Driver.Wait(1);
        Fight();
        // Take insists on a single waiting request, so five taps that sent two would fail here. By
        // default it also ends the request as failed, after which the battle must be startable
        // again.
        Assert.IsType<StartMissionRequest>(line.Take());
        game.Driver.Wait(0.2f);

        // With another team the server must know it first.
        game.Driver.Tap("NextTeamButton");
        Fight();
        // Index 1 is the second team. This update is lost, so the next Fight has to send it again
        // and must not go on to the mission.
        Assert.Equal(1, Assert.IsType<UpdateTeamRequest>(line.Take()).TeamIndex);
        Fight();
        // Once the update is answered, the mission follows by itself, without another tap.
        // SilentLine empties its list before it completes a request, so the one sent from within
        // that completion is still there to be taken.
        Assert.IsType<UpdateTeamRequest>(line.Take(RequestEnd.Answered));
        Assert.IsType<StartMissionRequest>(line.Take());

        void Fight()
        {
            for (var i = 0; i < 5; i++) game.Driver.Tap("BattleButton");
            game.Driver.Tap("Btn_Knight1");
            // The tap on the card during the start must not open a window over this one.
            Assert.Equal(1, game.Manager.WindowManager.GetVisibleWindowsCount());
        }
    }

    [Fact]
    public void After_a_start_that_failed_another_opponent_can_be_had_and_a_team_is_saved_before_its_battle_is_offered()
    {
        using var game = new TestUi();
        var line = new SilentLine();
        var player = TestPlayer.Create(new NetActions(line, Root.Instance.DataSaver), ("Knight1", 1, 0));
        (player.Progress.MapLeague, player.Progress.MapRegion) = (1, 1);
        game.Manager.OnBootFinished(player);
        game.Manager.DoPostInit();
        game.Manager.LoadScene(KXUiConfig.Scene.Map, null, withTransition: false);
        game.Driver.Wait(0.5f);
        VersusWindowLauncher.LaunchForMapPvpBattle("l01_t01_pvp04", new UserInfo { Name = "Nettletail" });
        game.Driver.Wait(1);
        game.Driver.Press(KeyboardKey.Enter);
        game.Driver.Wait(0.2f);
        // The start is sent by Enter and lost here; only after that is the panel for another
        // opponent expected.
        Assert.IsType<StartMissionRequest>(line.Take());
        game.Driver.Wait(0.2f);
        Assert.True(game.Stage.Find<VersusWindowView>()!.ChangeOpponentPanel.ActiveSelf);

        game.Driver.Tap("BtnTeamManagement");
        game.Driver.Wait(1);
        // Pretends that a changed team is still on its way to the server. Returning then shows the
        // loading sign and no versus window, until OnTeamUpdate reports the team as saved and the
        // window opens.
        Root.Instance.PublicHandler.IsWaitingForTeamUpdate = true;
        game.Manager.MainFrame!.Return();
        game.Driver.Wait(1);
        Assert.Equal((null, true), (game.Stage.Find<VersusWindowView>(), game.Manager.Env.SceneCanvas.NetActionLoading.IsActive));
        Root.Instance.PublicHandler.OnTeamUpdate();
        game.Driver.Wait(1);
        Assert.NotNull(game.Stage.Find<VersusWindowView>());
    }

    [Fact]
    public void Another_opponent_costs_coins_and_takes_the_same_place()
    {
        using var game = new TestUi();
        var line = new SilentLine();
        var player = game.Enter(line, ("Knight1", 1, 0));
        Root.Instance.Res.ObjectPool.CreatePool(game.Templates.Load($"Prefabs/Ui/Windows/{KXUiConfig.Window.VersusWindow}")!, 1, 1);
        VersusWindowLauncher.LaunchForMapPvpBattle("l01_t01_pvp04", new UserInfo { Name = "Nettletail" });
        game.Driver.Wait(1);
        var view = game.Stage.Find<VersusWindowView>()!;
        var place = view.EnemyPanel.Rect.AnchoredPosition.X;

        // Without the coins nobody is asked.
        game.Driver.Tap("ChangeOpponentBtn");
        game.Driver.Wait(0.5f);
        // Without the coins no request may leave; Escape then closes what the tap has opened.
        Assert.True(line.IsEmpty);
        game.Driver.Press(KeyboardKey.Escape);
        game.Driver.Wait(0.5f);

        player.Profile.SoftCurrency = 1000;
        game.Driver.Tap("ChangeOpponentBtn");
        // The candidate has one unit, so exactly one enemy slot may be filled afterwards, whatever
        // the former opponent had.
        line.Answer(new GetPvpCandidateResponse { Candidate = new UserInfo { Id = "ABC", Units = [new PublicUnit { Id = "Archer1", Level = 2 }] } });
        game.Driver.Wait(1);
        Assert.Equal("ABC", view.EnemyNameTxt.Text);
        Assert.Equal((350, place), (view.EnemyPanel.Rect.AnchoredPosition.X, place));
        Assert.Equal("Archer1", Assert.Single(view.EnemySlots, static slot => !slot.IsFree).Card!.Id);

        // While there are videos, one is the price, as often as a day has them.
        Root.Instance.AdController = new Videos(ShowResult.Finished);
        // One video left for the day and the enabling mission done: together with the controller
        // this replaces the button for coins by the one for a video.
        player.Profile.AdWatchesAvailable = 1;
        player.Progress.CompletedMissions.Add(player.Data.Globals.VideoAdsEnabler);
        game.Driver.Step(2);
        Assert.False(view.ChangeOpponentBtn.Object.IsActive);
        game.Driver.Tap("WatchAdBtn/watch");
        game.Driver.Wait(0.5f);
        // The request must tell the server that a video was watched. Take loses it, and the
        // loading sign has to go even so.
        Assert.True(Assert.IsType<GetPvpCandidateRequest>(line.Take()).AdWatched);
        game.Driver.Step();
        Assert.False(game.Manager.Env.SceneCanvas.NetActionLoading.IsActive);
    }

    [Fact]
    public void Two_players_who_have_chosen_nothing_are_no_twins()
    {
        using var game = new TestUi();
        // Both have the same body and no further choices, yet the two icons must differ.
        game.Enter(new SilentLine(), ("Knight1", 1, 0)).Customization.BodyId = Globals.OstrelMale;
        VersusWindowLauncher.LaunchForMapPvpBattle("l01_t01_pvp04", new UserInfo { Customization = { BodyId = Globals.OstrelMale } });
        game.Driver.Wait(1);
        var view = game.Stage.Find<VersusWindowView>()!;
        Assert.NotEqual(view.PlayerIcon.Sprite!.Name, view.EnemyIcon.Sprite!.Name);
    }

    [Fact]
    public void A_friend_who_has_dressed_without_a_beard_is_met_without_one()
    {
        var friend = new UserInfo { Customization = { BodyId = Globals.OstrelMale, SpriteOptions = { ["tshirt"] = "blue_tshirt" } } };
        // Dressing an opponent may not fill in what he left out: a shirt alone stays a shirt
        // alone.
        AvatarLook.DressOpponent(friend);
        Assert.Equal(["tshirt"], friend.Customization.SpriteOptions.Keys);
    }

    /// <summary>
    /// Equal strength keeps the needle upright, and swapping the sides only changes the sign. The
    /// lean has a limit of 24.75, reached at three to one and equally against 0, while 0 against 0
    /// counts as equal.
    /// </summary>
    [Theory]
    [InlineData(100, 100, 0)]
    [InlineData(150, 100, 16.5f)]
    [InlineData(100, 150, -16.5f)]
    [InlineData(300, 100, 24.75f)]
    [InlineData(100, 0, 24.75f)]
    [InlineData(0, 0, 0)]
    public void The_needle_leans_to_the_stronger_side(float own, float other, float angle) =>
        Assert.Equal(angle, VersusWindowDataLoader.AngleOf(own, other), 0.01f);
}
