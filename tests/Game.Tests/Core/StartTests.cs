/*
 * Runs the whole game on a test stage and checks how it starts, restarts, resumes and ends, with a
 * server that can fail or vanish. A test creates a TestGame, brings it to a state with Play or
 * Start, changes something and then steps the game with RunUntil until a condition holds.
 * Root.Instance is replaced by a restart, so tests keep the old root in a variable and wait for a
 * different one. Root is static, which is why the class belongs to the shared TestGame collection:
 * xUnit does not run the tests of one collection in parallel.
 */
using Ostrel.Game.Ui.Rewards;

namespace Ostrel.Game.Tests.Core;

[Collection(TestGame.Collection)]
public sealed class StartTests
{
    /// <summary>
    /// Looked up anew through the current root at each use, so it follows a restart; it is null
    /// while no such window is there.
    /// </summary>
    private static ChestRewardController? Chest => Root.Instance.UiManager.WindowManager.GetWindow(KXUiConfig.Window.ChestRewardWindow) as ChestRewardController;

    [Fact]
    public void The_game_opens_on_the_main_frame_and_begins_anew_as_the_same_player()
    {
        using var game = new TestGame();
        game.Play();
        Assert.Empty(game.Log.Errors);

        var first = Root.Instance;
        first.Restart();
        // Asking for another root as well keeps the old game, which was already playing, from
        // ending the wait at once.
        game.RunUntil(() => game.IsPlaying && Root.Instance != first);
        Assert.True(first.IsDestroyed);
        Assert.Equal(first.Session.UserKey, Root.Instance.Session.UserKey);
        // Root and ObjectPool stand at the top of the stage, where a restart that left the old
        // ones behind would show two of each.
        Assert.Single(game.Stage.Top, static top => top.Name == "Root");
        Assert.Single(game.Stage.Top, static top => top.Name == "ObjectPool");
        Assert.Empty(game.Log.Errors);
    }

    [Fact]
    public void A_chest_that_was_still_closed_when_the_game_ended_is_shown_at_the_next_start()
    {
        using var game = new TestGame();
        game.Play();
        // The chest is granted but not opened before the restart, so the next start has to know of
        // it from what was stored.
        Grants.Show(new Reward { Soft = 50, Units = { ["Tesla1"] = 2 } }, "golden");
        BeginAnew();
        game.RunUntil(static () => Chest is { View.CurrentState: Frame.Ui.Windows.Window.State.Open });
        // The 50 Soft and the two copies of Tesla1 make two cards, not three.
        Assert.Equal(2, Chest!.CardsLeftToRelease);
        game.Driver.Tap("ChestButton");
        game.Driver.Wait(1);
        game.Driver.Tap("TakeAllButton");

        // It lies open before him, so he knows it.
        BeginAnew();
        // Gives the window time to appear; without the wait, its absence would prove nothing.
        game.Driver.Wait(2);
        Assert.Null(Chest);

        void BeginAnew()
        {
            // The old root has to be kept before Restart, or there would be nothing to compare the
            // new one with.
            var before = Root.Instance;
            before.Restart();
            game.RunUntil(() => game.IsPlaying && Root.Instance != before);
        }
    }

    [Fact]
    public void A_new_player_hears_the_story_says_who_he_is_and_stands_in_his_first_battle()
    {
        // Lessons are skipped unless this is said, and then neither the story nor the choice of a
        // body would come up.
        using var game = new TestGame(skipLessons: false);
        game.Start();
        foreach (var page in (ReadOnlySpan<string>)["page1", "page2", "page3"])
        {
            // The page must be on the stage before the button is tapped, since the button has the
            // same name on all three pages.
            game.RunUntil(() => game.Stage.Find(page) is not null);
            game.Driver.Wait(1);
            game.Driver.Tap("BtnTurnPage");
        }

        // While the story is still open the game may not boot, and no loading window lies over it.
        Assert.False(Root.CanBoot);
        Assert.Null(game.Stage.Find("LoadingWindow"));
        game.Driver.Tap("BtnSkip");
        game.RunUntil(() => game.Stage.Find("BtnChooseFemale") is not null);
        game.Driver.Tap("BtnChooseFemale");
        // A highlight with a target means that the first lesson is pointing at something, so the
        // battle has been reached.
        game.RunUntil(() => game.Stage.Find<Game.Lessons.Staging.Highlight>() is { Target: not null });
        Assert.Equal("OstrelFemale", Root.Instance.Session.User!.Customization.BodyId);

        // The story is told once, and once he says who he is; whoever has not fought yet comes back to his first battle.
        // The second half of the loading bar is the battle's.
        List<float> progress = [];
        var before = Root.Instance;
        before.Restart();
        // The condition is evaluated again and again while the game runs, so it also serves to
        // collect the positions of the loading bar. It returns early while there is no new root,
        // so nothing of the old game is recorded.
        game.RunUntil(() =>
        {
            if (Root.IsQuitting || Root.Instance == before) return false;
            if (game.Stage.Find<LevelLoadingVisual>() is { } loading) progress.Add(loading.loadingFill.AnchorMax.X);
            return game.Stage.Find<Game.Lessons.Staging.Highlight>() is { Target: not null };
        });
        // A list equal to its own sorted copy never falls, so the bar does not jump back where the
        // battle takes over.
        Assert.Equal(progress.Order(), progress);
        Assert.Contains(0.5f, progress);
        // The exact half alone could mean that the bar stopped there; a value between 0.5 and 1
        // shows that the battle moves it on.
        Assert.Contains(progress, static part => part is > 0.5f and < 1);
        // The body chosen before the restart is kept, and the choice is not offered a second time.
        Assert.Equal(("OstrelFemale", null), (Root.Instance.Session.User!.Customization.BodyId, game.Stage.Find("BtnChooseMale")));
        Assert.Empty(game.Log.Errors);
    }

    [Fact]
    public void A_server_that_cannot_start_is_tried_again()
    {
        using var game = new TestGame(serverTrouble: "The disk is full.");
        game.Start();
        // IsQuitting is asked first, so that Root.Instance is read only when the game is not
        // quitting.
        game.RunUntil(() => !Root.IsQuitting && game.Message == Root.Instance.Text.GetText("STR_CANNOT_SAVE"));

        // The trouble has to be gone before the message is confirmed, because confirming is what
        // starts the next attempt.
        game.ServerTrouble = null;
        game.Confirm();
        game.RunUntil(() => game.IsPlaying);
    }

    [Fact]
    public void A_fault_after_the_login_leads_to_a_new_start()
    {
        using var game = new TestGame();
        game.Start();
        game.RunUntil(() => !Root.IsQuitting);
        var resources = Root.Instance.Res;
        // A plain panel is put into the cache under the path of the main frame. The start gets a
        // template that lacks what it needs and fails there, while the server works as usual.
        resources.TemplateCache.Cache("Prefabs/Ui/Components/Menu/MainFrame/MainFrame", resources.LoadTemplate("Prefabs/Ui/Kit/Panel")!);
        game.RunUntil(() => game.Message == Root.Instance.Text.GetText("STR_START_FAILED"));
        Assert.NotEmpty(game.Log.Errors);

        // The wrong template sits in the cache of the old root's resources, so the start after
        // this one is not spoiled by it.
        game.Confirm();
        game.RunUntil(() => game.IsPlaying);
    }

    [Fact]
    public void A_restart_in_the_middle_of_a_change_of_scenes_leaves_nothing_covered()
    {
        using var game = new TestGame();
        game.Play();
        var first = Root.Instance;
        // The transition is only begun here; the restart comes before the game is stepped again,
        // so it is broken off midway.
        first.UiManager.StartTask(first.UiManager.ShowTransition(KXUiConfig.Transition.FadeInFadeOut));
        // Without a server the new root stops at a message, and the player must be able to see and
        // confirm it although a transition had begun.
        game.ServerVanishes();
        first.Restart();
        game.RunUntil(() => !Root.IsQuitting && Root.Instance != first && game.Message == Root.Instance.Text.GetText("STR_NO_CONNECTION"));

        game.ServerReturns();
        game.Confirm();
        game.RunUntil(() => game.IsPlaying);
    }

    [Fact]
    public void A_server_that_is_not_there_when_the_player_returns_is_asked_again()
    {
        using var game = new TestGame();
        game.Play();
        game.Stage.Pause(true);
        // The server goes while the game is paused, so the loss is noticed only when the player
        // comes back.
        game.ServerVanishes();
        game.Stage.Pause(false);
        game.RunUntil(() => game.Message == Root.Instance.Text.GetText("STR_NO_CONNECTION"));

        game.ServerReturns();
        var resumed = false;
        // Subscribed before the message is confirmed, so that the end of the sequence cannot be
        // missed.
        Root.Instance.Session.ResumeSequence.OnFinished += () => resumed = true;
        game.Confirm();
        game.RunUntil(() => resumed && game.Message == "");
        Assert.Empty(game.Log.Errors);
    }

    [Fact]
    public void Letters_lead_to_places_in_the_menu_and_change_the_avatar()
    {
        using var game = new TestGame();
        game.Play();
        var root = Root.Instance;
        root.DeepLinker.LinkTo("qmr://openoptions");
        game.RunUntil(() => root.UiManager.MainFrame!.GetMiddleContent()?.Name == "OptionsContent");

        var looksChanged = false;
        root.Session.User!.Events.OnVisualChanged += () => looksChanged = true;
        root.DeepLinker.LinkTo("qmr://setuserprofile?bodyId=OstrelFemale");
        // The loading sign has to be there as soon as LinkTo returns, before the game makes
        // another step.
        Assert.True(root.UiManager.Env.SceneCanvas.NetActionLoading.IsActive);
        // Both are needed: the new looks have arrived, and the sign has been taken away again.
        game.RunUntil(() => looksChanged && !root.UiManager.Env.SceneCanvas.NetActionLoading.IsActive);
    }

    [Fact]
    public void A_card_in_a_letter_opens_whether_the_player_has_it_or_not()
    {
        using var game = new TestGame();
        game.Play();
        var root = Root.Instance;
        // One card the player owns and one unit that exists in the data but is missing from his
        // cards.
        var (own, other) = (root.Session.User!.Cards.Keys.First(), root.Session.Data!.Units.Keys.First(id => !root.Session.User.Cards.ContainsKey(id)));
        foreach (var card in (string[])[own, other])
        {
            root.DeepLinker.LinkTo($"qmr://openherodetail?HeroId={card}");
            game.RunUntil(() => root.UiManager.WindowManager.IsOpen(KXUiConfig.Window.CardInfoWindow));
            // Closed at once, or the window of the first card could satisfy the wait for the
            // second.
            root.UiManager.WindowManager.CloseWindow(KXUiConfig.Window.CardInfoWindow, immediately: true);
        }

        Assert.Empty(game.Log.Errors);
    }

    [Fact]
    public void A_reset_begins_as_a_new_player_on_the_same_device()
    {
        using var game = new TestGame();
        game.Play();
        var first = Root.Instance;
        first.GameOptions.SetMusic(false);
        // An option and a count are both stored on the device, but only the option may outlast the
        // reset.
        first.DataSaver.Save(KXUiConfig.DataKey.BattlesPlayedCount, 7);
        first.Session.User!.Actions.UpdateUserAvatar("Juniper", first.Session.User.Customization.SpriteOptions, null);

        // The reset only prepares the change; the new player appears with the restart that
        // follows.
        ResetCallback.Do(first);
        first.Restart();
        game.RunUntil(() => game.IsPlaying && Root.Instance != first);
        Assert.NotEqual(first.Session.UserKey, Root.Instance.Session.UserKey);
        // Music was switched off before the reset and stays off, whereas the count of 7 reads as 0
        // again.
        Assert.False(Root.Instance.DataSaver.GetBool(OptionsDefs.Options.MusicEnabled));
        Assert.Equal(0, Root.Instance.DataSaver.GetInt(KXUiConfig.DataKey.BattlesPlayedCount));
        Assert.Empty(game.Log.Errors);
    }

    [Fact]
    public void What_the_player_did_last_reaches_the_server_before_the_game_ends()
    {
        using var game = new TestGame();
        game.Play();
        var saved = false;
        Root.Instance.Session.User!.Actions.UpdateUserAvatar("Juniper", Root.Instance.Session.User.Customization.SpriteOptions, null, _ => saved = true);

        // The game is not stepped between Quit and the check, so the answer must have come before
        // Quit returned.
        game.Stage.Quit();
        Assert.True(saved);
    }

    [Fact]
    public void A_player_who_went_on_elsewhere_begins_anew_when_he_has_read_why()
    {
        using var game = new TestGame();
        game.Play();
        var first = Root.Instance;
        // Raises the signal directly, so no second device is needed to bring the situation about.
        first.Session.FireUserDesync();
        game.RunUntil(() => game.Message == first.Text.GetText("STR_WARNING_USER_CHANGED"));

        // The new start waits for this confirmation, so the player sees the reason first.
        game.Confirm();
        game.RunUntil(() => game.IsPlaying && Root.Instance != first);
    }
}
