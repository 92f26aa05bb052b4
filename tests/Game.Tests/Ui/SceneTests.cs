/*
 * Follows the UI manager through scene changes: the order of its events, what becomes of windows
 * that are open or closing meanwhile, and what the player can press. A test usually starts a
 * TestUi, asks for a scene and lets the driver run until the change is done, since loading only
 * moves on with the driver. Event handlers registered before that run note what happens on the
 * way. Further tests cover the download of asset bundles before the map and the loading screen
 * that lies over it all.
 */
using Ostrel.Frame.Resources.Bundles;
using Ostrel.Game.Ui;
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Tests.Ui;

/// <summary>
/// The classes of this collection share static state such as Root, and xUnit does not run tests of
/// one collection side by side.
/// </summary>
[Collection(TestGame.Collection)]
public sealed class SceneTests
{
    [Fact]
    public void The_map_scene_brings_the_main_frame_with_the_wanted_section()
    {
        using var game = new TestUi();
        game.Manager.DoPostInit();
        var events = new List<string>();
        Event.Register(evt => events.Add($"{evt.Type} {evt.Param}"));
        game.Manager.OnTransitionInFinished += () => events.Add("covered");
        game.Manager.OnTransitionOutFinished += () => events.Add("uncovered");
        game.Manager.LoadScene(KXUiConfig.Scene.Map, null, withTransition: true, () => events.Add("finished"), mainFrameSection: "Landing");
        // Asked for while the first load is still under way, this one is dropped. Its callback
        // would add "never" and break the exact list below.
        game.Manager.LoadScene(KXUiConfig.Scene.Map, null, withTransition: false, () => events.Add("never"));
        Assert.False(game.Stage.Pointers.Enabled);
        game.Driver.WaitUntil(() => events.Contains("finished"));

        // The old scene is covered before the new one loads, and the section is in place before
        // the cover lifts. The caller's callback comes last, so it can rely on a scene that is
        // ready and visible.
        Assert.Equal(["covered", "SceneLoaded MapScene", "MainFrameSectionLoaded LandingContent", "UiSceneLoaded MapScene", "uncovered", "finished"], events);
        Assert.True(game.Stage.Pointers.Enabled);
        Assert.Equal("Landing", game.Manager.MainFrame!.GetActiveButtonId());

        game.Driver.Tap("Shop");
        game.Driver.Wait(0.5f);
        Assert.Equal("ShopContent", game.Manager.MainFrame.GetMiddleContent()!.Id);
        Assert.Contains("MainFrameSectionClosed LandingContent", events);
    }

    [Fact]
    public void A_scene_stands_beside_the_loaded_one_until_it_is_taken_away()
    {
        using var game = new TestUi(("Scenes/Annex", "<Scene><Object name=\"annex\"/><Object name=\"shed\"/></Scene>"));
        game.Manager.LoadScene(KXUiConfig.Scene.Map, null, withTransition: false);
        game.Driver.WaitUntil(() => !game.Manager.IsLoadingScene);
        // Registered only after the map has loaded, so the list shows that the scene beside it
        // raises no events of its own: just the two callbacks are in it.
        var told = new List<string>();
        Event.Register(evt => told.Add($"{evt.Type}"));
        game.Manager.LoadSceneAsync("Annex", () => told.Add("here"));
        game.Driver.Step(3);
        Assert.NotNull(game.Stage.Find("annex"));
        Assert.Equal(KXUiConfig.Scene.Map, game.Manager.CurrentScene());

        // One of the two root objects is gone before the scene is unloaded, and the unloading has
        // to cope with that.
        game.Stage.Find("shed")!.Destroy();
        game.Manager.StartTask(game.Manager.UnloadScene("Annex", () => told.Add("gone")));
        game.Driver.Step(3);
        Assert.Null(game.Stage.Find("annex"));
        Assert.Equal(["here", "gone"], told);
    }

    [Fact]
    public void A_window_that_leaves_while_the_scene_changes_is_not_left_behind()
    {
        using var game = new TestUi();
        game.Manager.DoPostInit();
        var windows = game.Manager.WindowManager;
        Grants.Show(new Reward { Soft = 5 }, "silver");
        game.Driver.Wait(1);
        game.Manager.LoadScene(KXUiConfig.Scene.Map, null, withTransition: true, mainFrameSection: "Landing");
        // The three requests arrive while the Landing load is still running. They are not lost,
        // but together they bring only one more scene, so the count is 2 and Shop is the section
        // that wins.
        for (var i = 0; i < 3; i++) SceneUtils.LoadSceneTransparent("Shop", KXUiConfig.Window.ChestRewardWindow);
        var scenes = 0;
        Event.Register(happening => scenes += happening.Type == Types.SceneLoaded ? 1 : 0);
        game.Driver.WaitUntil(() => !game.Manager.IsLoadingScene && windows.GetWindowsCount() == 0);
        Assert.Equal((2, "Shop"), (scenes, game.Manager.MainFrame!.GetActiveButtonId()));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public async Task The_rest_of_the_game_comes_by_snail_and_then_the_map_opens(bool comes)
    {
        using var folder = new TestFolder();
        var texts = Directory.CreateDirectory(Path.Combine(folder, "content", "Texts")).FullName;
        File.WriteAllText(Path.Combine(texts, "Greeting.txt"), "hello");
        BundlePacker.Publish(Path.Combine(folder, "content"), Path.Combine(folder, "remote"), 7);
        var isHere = new TaskCompletionSource();
        // Stands in for the download by copying from the remote folder. It returns null when the
        // file has come and a message when it has not. The bundle with the texts reports half its
        // progress and then waits for isHere, so the test can look at the bar before it goes on.
        using var bundles = new AssetBundleManager(Path.Combine(folder, "none"), Path.Combine(folder, "remote"), Path.Combine(folder, "cache"), async (address, path, progress, _) =>
        {
            progress?.Report(0.5f);
            if (address.EndsWith("texts", StringComparison.Ordinal))
            {
                await isHere.Task;
                if (!comes) return "It is lost.";
            }

            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.Copy(address, path, overwrite: true);
            return null;
        });
        Assert.Null(await bundles.DownloadCatalogue(Logic.Core.Version_Platform.BundleCode));

        using var game = new TestUi();
        var player = TestPlayer.Create(null!);
        (player.Progress.MapLeague, player.Progress.MapRegion) = (1, 1);
        game.Manager.OnBootFinished(player);
        game.Manager.DoPostInit();
        // The bundles must be in the setup before the download scene is asked for, since that call
        // is given only the window to leave.
        Root.Setup = Root.Setup with { Bundles = bundles };
        SceneUtils.LoadAssetBundlesDownload(KXUiConfig.Window.ChestRewardWindow);
        game.Driver.WaitUntil(() => game.Stage.Find("downloadingFill") is not null);
        game.Driver.Step();
        Assert.Equal(0.5f, game.Stage.Find("downloadingFill")!.Rect.AnchorMax.X, 2);
        isHere.SetResult();
        // The map opens in both cases. A failed download leaves bundles to update and shows a
        // message window, but it does not shut the player out.
        game.Driver.WaitUntil(() => game.Manager.CurrentScene() == KXUiConfig.Scene.Map && game.Stage.Find("downloadingFill") is null);
        Assert.Equal(comes, bundles.GetAssetBundlesForUpdate().Count == 0);
        game.Driver.Wait(1);
        Assert.Equal(!comes, game.Manager.WindowManager.IsOpen(KXUiConfig.Window.MessageWindow));
    }

    /// <summary>A result stays on the screen until the next scene is there.</summary>
    [Fact]
    public void A_window_that_cannot_open_does_not_hold_up_the_one_that_leaves()
    {
        using var game = new TestGame();
        game.Play();
        var ui = Root.Instance.UiManager;
        Grants.Show(new Reward { Soft = 5 }, "silver");
        game.Driver.Wait(1);
        ((WindowManager)ui.WindowManager).ActionOpenWindowCalled += static (_, _, _, _) => throw new InvalidOperationException("It is broken");
        // The handler above throws as soon as a window is opened, so the window wanted here fails
        // in the middle of the scene change. The change must still end, with clicks enabled, the
        // chest window gone and exactly one error logged.
        SceneUtils.LoadSceneTransparent("Landing", KXUiConfig.Window.ChestRewardWindow, windowToOpen: new LoadSceneParam.WindowToOpen(KXUiConfig.Window.MessageWindow));
        game.RunUntil(() => !ui.IsLoadingScene);
        game.Driver.Wait(1);
        Assert.Equal((true, false), (game.Stage.Pointers.Enabled, ui.WindowManager.IsOpen(KXUiConfig.Window.ChestRewardWindow)));
        Assert.Single(game.Log.Errors);
    }

    [Fact]
    public void Who_waits_for_a_window_to_close_hears_of_it_though_the_scene_changes_and_what_the_new_scene_opens_stays()
    {
        using var game = new TestUi();
        game.Manager.DoPostInit();
        var hasHeard = false;
        UiMessageBox.OpenMessage("", "?");
        game.Driver.Wait(1);
        // Opens a question as soon as the new scene has loaded. Clearing away the windows of the
        // old scene must not take this one along.
        Event.Register(happening =>
        {
            if (happening.Type == Types.SceneLoaded) UiMessageBox.OpenYesNoMessage("?", static () => { });
        });
        game.Manager.WindowManager.GetWindow(KXUiConfig.Window.MessageWindow)!.View.CloseFinished += _ => hasHeard = true;
        game.Manager.WindowManager.CloseWindow(KXUiConfig.Window.MessageWindow);
        // The scene changes right after the close was asked for, before any time has passed for it
        // to finish. CloseFinished must be raised all the same, and the one window left is the
        // question.
        game.Manager.LoadScene(KXUiConfig.Scene.Map, null, withTransition: false, mainFrameSection: "Landing");
        game.Driver.Wait(1);
        Assert.Equal((true, true, 1), (hasHeard, game.Manager.WindowManager.IsOpen(KXUiConfig.Window.QuestionWindow), game.Manager.WindowManager.GetWindowsCount()));
    }

    [Fact]
    public void The_loading_screen_can_ask_for_an_account_in_place_of_its_bar()
    {
        using var game = new TestUi();
        var answers = "";
        LevelLoadingVisual.Show();
        game.Driver.Wait(0.5f);
        var loading = game.Stage.Find<LevelLoadingVisual>()!;
        LevelLoadingVisual.ShowFacebookConnect(() => answers += "connect ", () => answers += "play");
        Assert.False(loading.progressBar.IsActive);
        game.Driver.Tap("connectButton");
        game.Driver.Tap("playButton");
        LevelLoadingVisual.HideFacebookConnect();
        // Both taps were heard, so the first did not take the panel away. Hiding it brings the bar
        // back.
        Assert.Equal(("connect play", true, false), (answers, loading.progressBar.IsActive, loading.connectPanel.IsShown));
    }

    /// <summary>The menu is there before it is seen.</summary>
    [Fact]
    public void Impatient_clicks_on_the_loading_screen_press_nothing_behind_it()
    {
        using var game = new TestUi();
        game.Manager.DoPostInit();
        LevelLoadingVisual.Show();
        game.Driver.Wait(0.5f);
        // The pointer is put where the Shop button lies behind the loading screen. The target must
        // be the loading window, which catches the click.
        game.Driver.Pointer = game.Stage.Pointers.PlaceOf(game.Stage.Find("Shop")!)!.Value;
        game.Driver.Step();
        Assert.Equal(KXUiConfig.Window.LoadingWindow, game.Stage.Pointers.Target?.Name);
    }

    /// <summary>The loading screen fades away while the player already goes on.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(0.1f)]
    [InlineData(0.2f)]
    [InlineData(0.3f)]
    public void The_screen_stays_covered_until_nobody_needs_the_cover(float pause)
    {
        using var game = new TestUi();
        game.Manager.DoPostInit();
        LevelLoadingVisual.Show();
        LevelLoadingVisual.Hide();
        // The pause decides how far the fade of the loading screen has come when the scene change
        // begins, from not at all to well under way.
        game.Driver.Wait(pause);
        var isFinished = false;
        game.Manager.LoadScene(KXUiConfig.Scene.Map, null, withTransition: true, () => isFinished = true, mainFrameSection: "Landing");
        Event.Register(happening =>
        {
            // At the moment the scene is swapped the cover must be fully opaque, or the player
            // would see the change. Once finished, both the cover and the loading window have to
            // be gone.
            if (happening.Type == Types.SceneLoaded) Assert.Equal(1, game.Stage.Find<TransitionBackground>()!.Image.Color.A);
        });
        game.Driver.WaitUntil(() => isFinished);
        game.Driver.Wait(0.5f);
        Assert.Null(game.Stage.Find<TransitionBackground>());
        Assert.False(game.Manager.WindowManager.IsOpen(KXUiConfig.Window.LoadingWindow));
        game.Driver.Tap("Shop");
    }
}
