/*
 * Opens, answers, stacks and closes windows in a running test game and checks their order, their
 * events and what is left behind. Some tests use the game's own message boxes and windows; the
 * others get plain ones named W0, W1 and so on from WithWindows, which fills the Closed template.
 * Openings and closings take game time, so the tests wait through game.Driver where a window must
 * be at rest, and leave the wait out where they want to catch it on its way. The last test mixes
 * everything at random and compares the whole state whenever it has settled.
 */
using Ostrel.Game.Ui.Arena.Chests;
using Ostrel.Game.Ui.Clans;
using Raylib_cs;

namespace Ostrel.Game.Tests.Ui;

[Collection(TestGame.Collection)]
public sealed class WindowTests
{
    /// <summary>
    /// {0} takes attributes for the window and {1} its name. The name is also part of the OK
    /// button's, so a test can tap OkW0 while other windows are on the stage.
    /// </summary>
    private const string Closed = """
        <Rect>
          <TestWindow/>
          <Window {0}/>
          <Kit.Window name="Panel" title="{1}" width="500" height="300">
            <Part name="BtnClose"><CButton clicked="Close"/></Part>
            <Kit.Button name="Ok{1}" text="OK" bottom="0"/>
          </Kit.Window>
        </Rect>
        """;

    [Fact]
    public void A_question_is_opened_answered_and_gone()
    {
        using var game = new TestUi();
        var answers = new List<string>();
        UiMessageBox.OpenYesNoMessage("Shall we?", () => answers.Add("yes"), () => answers.Add("no"));
        game.Driver.Wait(0.5f);
        Assert.Equal("Shall we?", game.Stage.Find("lblQuestion")!.Get<Label>()!.Text);
        game.Driver.Tap("BtnOK");
        game.Driver.Wait(0.5f);
        Assert.Equal(["yes"], answers);
        Assert.Null(game.Stage.Find(KXUiConfig.Window.QuestionWindow));

        UiMessageBox.OpenYesNoMessage("Again?", () => answers.Add("yes"), () => answers.Add("no"));
        game.Driver.Wait(0.5f);
        // Escape counts as the answer no. It is given at once, before the window has finished
        // closing, so no wait is needed here.
        game.Driver.Press(KeyboardKey.Escape);
        Assert.Equal(["yes", "no"], answers);
    }

    [Fact]
    public void Who_comes_back_to_a_window_finds_it_as_he_left_it()
    {
        using var game = new TestUi();
        var chests = ChestDropsWindow.Open(0)!;
        var shown = chests.row1.Children.Count;
        // Keeps the comparison below from passing with two empty rows.
        Assert.NotEqual(0, shown);
        // Switching a window off and on must neither fill the row a second time nor empty it.
        game.Manager.WindowManager.SetWindowActive(chests.Name, false);
        game.Manager.WindowManager.SetWindowActive(chests.Name, true);
        Assert.Equal(shown, chests.row1.Children.Count);
    }

    [Fact]
    public void The_players_values_stay_only_above_windows_that_want_them()
    {
        using var game = new TestUi();
        game.Enter(new SilentLine(), ("Knight1", 1, 0));
        game.Manager.DoPostInit();
        game.Manager.ShowMainFrame(ObjectNames.MainFrame.Cards);
        CreateClanWindow.Open(null);
        game.Driver.Wait(0.5f);
        var values = game.Manager.MainFrame!.HudController!.Get<Canvas>()!;
        // While the clan window is open, the canvas with the player's values has a sorting of its
        // own.
        Assert.True(values.OverrideSorting);

        // Another one comes while it goes.
        game.Driver.Press(KeyboardKey.Escape);
        // Opened without a wait, while the clan window is still closing. The values must go back
        // to their usual sorting although a window is open throughout, because this one does not
        // ask for them.
        ChestDropsWindow.Open(0);
        game.Driver.Wait(1);
        Assert.False(values.OverrideSorting);
    }

    [Fact]
    public void Messages_wait_for_each_other_and_an_old_version_stays_told()
    {
        using var game = new TestUi();
        var confirmed = new List<string>();
        UiMessageBox.OpenMessage("", "The line is cut.", () => confirmed.Add("again"), closeImmediately: true);
        // Asked for while the first message still stands, so it has to wait until that one is
        // answered and gone.
        UiMessageBox.OpenMessage("Update", "This version is too old.", () => confirmed.Add("store"), errorCode: 904);
        game.Driver.Wait(0.5f);
        var label = game.Stage.Find("lblMessage")!.Get<Label>()!;
        Assert.Equal("The line is cut.", label.Text);
        // An empty title leaves no title label to be found.
        Assert.Null(game.Stage.Find("lblTitle"));
        game.Driver.Tap("BtnMessageOk");
        game.Driver.Wait(0.5f);
        Assert.Equal("Update", game.Stage.Find("lblTitle")!.Get<Label>()!.Text);
        game.Driver.Tap("BtnMessageOk");
        // The second tap finds the same button again: this message calls its action each time and
        // does not close, which gives "store" twice.
        game.Driver.Tap("BtnMessageOk");
        Assert.Equal(["again", "store", "store"], confirmed);
        Assert.True(game.Manager.WindowManager.IsOpen(KXUiConfig.Window.MessageWindow));
    }

    [Fact]
    public void A_message_is_still_there_to_be_answered_when_the_scene_has_changed()
    {
        using var game = new TestUi();
        var answers = 0;
        UiMessageBox.OpenMessage("", "The line is cut.", () => answers++);
        // The scene changes before the message has finished opening; the message and its action
        // must both outlive that.
        game.Manager.LoadScene(KXUiConfig.Scene.Map);
        game.Driver.Wait(0.5f);
        game.Driver.Tap("BtnMessageOk");
        Assert.Equal(1, answers);
    }

    [Fact]
    public void What_must_be_answered_stays_when_one_clicks_beside_it_and_is_still_answered_by_key()
    {
        using var game = new TestUi();
        var answers = 0;
        UiMessageBox.OpenMessage("", "The line is cut.", () => answers++);
        game.Driver.Wait(0.5f);
        // A spot near the corner of the screen, outside the message.
        game.Driver.Pointer = new(20, 20);
        game.Driver.Click();
        game.Driver.Wait(0.5f);
        Assert.Equal(0, answers);
        game.Driver.Press(KeyboardKey.Enter);
        Assert.Equal(1, answers);
    }

    [Fact]
    public void The_keyboard_does_not_reach_what_a_window_or_the_network_covers()
    {
        using var game = WithWindows("", "");
        game.Manager.WindowManager.OpenWindow("W0");
        game.Driver.Wait(0.5f);
        var clicks = 0;
        game.Stage.Find("OkW0")!.Get<CButton>()!.Clicked += () => clicks++;
        game.Driver.Tap("OkW0");
        game.Manager.ShowNetActionLoading();
        // Enter is pressed while the network display covers the window and must not reach the
        // button; the count therefore stays at the 1 from the tap.
        game.Driver.Press(KeyboardKey.Enter);
        game.Manager.HideNetActionLoading();
        Assert.Equal(1, clicks);
        game.Driver.Press(KeyboardKey.Enter);
        Assert.Equal(2, clicks);
        game.Driver.Press(KeyboardKey.Tab);
        Assert.True(game.Stage.Find("Focus")!.Get<Renderer>()!.Enabled);
        game.Manager.WindowManager.OpenWindow("W1");
        // W1 now covers W0, without any wait for its opening. The key must no longer press OkW0,
        // and the focus frame must be gone too.
        game.Driver.Press(KeyboardKey.Enter);
        Assert.Equal(2, clicks);
        Assert.False(game.Stage.Find("Focus")!.Get<Renderer>()!.Enabled);
    }

    [Fact]
    public void Windows_stack_wait_for_a_closing_one_and_go_with_their_scene()
    {
        using var game = WithWindows("", "", "");
        var windows = game.Manager.WindowManager;
        var events = new List<string>();
        Event.Register(evt => events.Add($"{evt.Type} {evt.Param}"));
        windows.OpenWindow("W0", skipAnim: true);
        windows.OpenWindow("W1", toFrontLayer: true);
        windows.OpenWindow("W2");
        // A window that is already open is not opened twice: the call gives null and, as the event
        // list shows, reports nothing.
        Assert.Null(windows.OpenWindow("W2"));
        // W1 went to the front layer, so it lies above W2 although W2 came later.
        Assert.Equal((2000, 32100, 2300), (OrderOf("W0"), OrderOf("W1"), OrderOf("W2")));
        // Only W0 skipped its animation and is finished at once; the other two have merely begun.
        Assert.Equal(["WindowOpen W0", "WindowOpenFinished W0", "WindowOpen W1", "WindowOpen W2"], events);

        game.Driver.Wait(0.5f);
        windows.CloseWindow("W1");
        windows.CloseWindow("W2");
        events.Clear();
        // W1 is still closing, so this opening has to wait: GetWindow gives null and no WindowOpen
        // is reported for it.
        windows.OpenWindow("W1");
        windows.OpenWindow(KXUiConfig.Window.QuestionWindow);
        // Closed before its opening is done, the question reports its closing and the end of it in
        // the same moment, with no WindowOpenFinished between.
        windows.CloseWindow(KXUiConfig.Window.QuestionWindow);
        Assert.Null(windows.GetWindow("W1"));
        Assert.Equal(["WindowOpen QuestionWindow", "WindowClose QuestionWindow", "WindowCloseFinisihed QuestionWindow"], events);

        // W0 is named here and outlives the call, but with its canvas off. SetWindowActive brings
        // it back so far that its button can be tapped.
        windows.CloseAllWindows(["W0"]);
        game.Driver.Wait(0.5f);
        Assert.False(CanvasOf("W0").Enabled);
        windows.SetWindowActive("W0", true);
        game.Driver.Tap("OkW0");

        // Only W0 is told to outlive the change of scene; W1, opened just before, must go with the
        // old one.
        windows.GetWindow("W0")!.DestroyOnSceneLoad = false;
        windows.OpenWindow("W1");
        game.Manager.LoadScene(KXUiConfig.Scene.Map);
        Assert.Equal(["W0"], Enumerable.Range(0, windows.GetVisibleWindowsCount()).Select(index => windows.GetWindow(index).Name));

        int OrderOf(string name) => CanvasOf(name).SortingOrder;

        Canvas CanvasOf(string name) => windows.GetWindow(name)!.Get<Canvas>()!;
    }

    [Fact]
    public void A_tap_outside_and_the_back_key_close_one_window_each()
    {
        using var game = WithWindows("", "closeByTapOutside=\"true\"", "");
        var windows = game.Manager.WindowManager;
        // W1 comes last and so lies on top. It is the only one that closes by a tap outside, so
        // the click must take it and leave W2.
        foreach (var name in new[] { "W0", "W2", "W1" }) windows.OpenWindow(name);
        game.Driver.Wait(0.5f);
        game.Driver.Pointer = new(20, 20);
        game.Driver.Click();
        Assert.Equal("W2", windows.GetActualWindow()!.Name);
        game.Driver.Wait(0.5f);

        game.Manager.OnBootFinished(new User(new UserProfile(), new Data(), null!, Root.Instance.Experimentation, () => { }));
        // The display belongs to "Shop" and is taken away under the same name. Until then the back
        // key must close nothing.
        game.Manager.ShowNetActionLoading(owner: "Shop");
        game.Driver.Press(KeyboardKey.Escape);
        Assert.Equal("W2", windows.GetActualWindow()!.Name);
        game.Manager.HideNetActionLoading("Shop");
        game.Driver.Press(KeyboardKey.Escape);
        Assert.Equal("W0", windows.GetActualWindow()!.Name);
    }

    [Fact]
    public void A_window_that_fails_to_open_leaves_nothing_behind()
    {
        using var game = WithWindows("");
        TestWindow.FailsToOpen = true;
        try
        {
            Assert.Throws<InvalidOperationException>(() => game.Manager.WindowManager.OpenWindow("W0"));
        }
        finally
        {
            // The flag is static and would otherwise make later tests fail.
            TestWindow.FailsToOpen = false;
        }

        game.Driver.Step();
        // After a step just one child is left under the panel, the background that all windows
        // share.
        Assert.Single(game.Manager.Env.SceneCanvas.TopPanel.Object.Children);
        // OpenWindow gives null for a name that is still open, so a result here proves that the
        // failed attempt was forgotten.
        Assert.NotNull(game.Manager.WindowManager.OpenWindow("W0"));
    }

    /// <summary>Hundreds of windows in random order, of every kind; whenever all is still, everything must be in its place.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void After_any_row_of_openings_and_closings_everything_is_in_its_place(int seed)
    {
        // One window of each kind: W0 plain, W1 cached, W2 full screen, W3 closing by a tap
        // outside, W4 without animations, W5 without one for opening.
        using var game = WithWindows("", "cache=\"true\"", "fullScreen=\"true\"", "closeByTapOutside=\"true\"", "openAnim=\"\" closeAnim=\"\"", "openAnim=\"\"");
        game.Manager.DoPostInit();
        game.Manager.LoadScene(KXUiConfig.Scene.Map, new LoadSceneParam { MainFrameSection = "Landing" });
        game.Driver.Wait(0.5f);
        var screen = game.Manager.Env.SceneCanvas;
        var windows = game.Manager.WindowManager;
        // One generator serves the loop and the event handler. Each draw shifts all later ones, so
        // an added or removed call to random gives every seed a different run.
        var random = new Random(seed);
        var opened = 0;
        // These calls come from inside the window manager's own events. Each may set off the next,
        // but with a chance of one in eight, so such chains die out.
        Event.Register(evt =>
        {
            // Some windows open others on their way out, or close what lies below.
            if (evt.Type == Types.WindowCloseFinisihed && random.Next(8) == 0) Open();
            if (evt.Type == Types.WindowOpenFinished && random.Next(8) == 0) Close();
        });
        for (var i = 0; i < 1500; i++)
        {
            if (random.Next(2) == 0) Open();
            else Close();
            if (random.Next(60) == 0) windows.CloseAllWindows();
            if (random.Next(100) == 0) Travel();
            // From 0 to 11 frames: with 0 the next action falls into the same frame, and with few
            // it meets windows that are still moving.
            game.Driver.Step(random.Next(12));
            if (i % 20 == 0) Check();
        }

        // Guards against a run that does next to nothing: about half of the 1500 rounds try to
        // open a window, and those refused with null are not counted.
        Assert.True(opened > 400, $"{opened}");
        windows.CloseAllWindows();
        Check();

        void Open()
        {
            if (windows.OpenWindow($"W{random.Next(6)}", null, random.Next(3) > 0, random.Next(5) == 0, random.Next(5) == 0) is not null) opened++;
        }

        void Close()
        {
            // The random name may belong to a window that is not open; closing it must do no harm.
            if (random.Next(2) == 0) windows.CloseWindow($"W{random.Next(6)}", random.Next(4) == 0);
            else if (windows.GetActualWindow() is { } top) windows.CloseWindow(top.Name);
        }

        void Travel()
        {
            var mode = new[] { null, KXUiConfig.Transition.FadeInFadeOut, KXUiConfig.Transition.LoadingTransparent }[random.Next(3)];
            game.Manager.LoadScene(random.Next(3) == 0 ? KXUiConfig.Scene.Loading : KXUiConfig.Scene.Map, new LoadSceneParam
            {
                MainFrameSection = "Landing",
                UsedTransition = mode is null ? null : new LoadSceneParam.Transition(mode, SkipFadeOnHide: random.Next(2) == 0),
                OpenWindow = random.Next(2) == 0 ? new LoadSceneParam.WindowToOpen("W0") : null,
            });
        }

        void Check()
        {
            // The scene comes first, since it may still bring a window with it; then there is time
            // for animations and waiting windows to finish. Checked earlier, a window could
            // rightly be in another state than Open.
            game.Driver.WaitUntil(() => !game.Manager.IsLoadingScene);
            game.Driver.Wait(1.5f);
            var open = Enumerable.Range(0, windows.GetVisibleWindowsCount()).Select(windows.GetWindow).ToList();
            Assert.Equal(open.Count, windows.GetWindowsCount());
            Assert.All(open, window => Assert.Equal(Window.State.Open, window.View.CurrentState));

            // The dimmer lies behind the uppermost window that wants it.
            var dimmed = open.FindLast(window => window.HasBackground);
            // Windows are listed from the lowest up, so FindLast gives the uppermost. If none
            // wants the dimmer, it must be back under the panel itself, with an alpha of 0.
            Assert.Equal(dimmed?.Object ?? screen.TopPanel.Object, screen.WindowBackground.Object.Parent);
            Assert.Equal(dimmed is null ? 0 : 0.62f, screen.WindowBackground.CurrentAlpha, 0.01f);

            // The button that is seen in front can be tapped.
            var front = open.OrderBy(window => window.Get<Canvas>()!.PointerPriority).LastOrDefault();
            game.Driver.Tap(front is null ? "Shop" : "Ok" + front.Name);
            // The tap before went to another section; this one returns to the section that Travel
            // also uses.
            if (front is null) game.Driver.Tap("Landing");

            // Nothing is there that is neither open nor kept for later.
            var kept = screen.TopPanel.Object.Children.Where(child => child != screen.WindowBackground.Object);
            Assert.Equal(open.Select(window => window.Name).Order(), kept.Where(child => child.ActiveSelf).Select(child => child.Name).Order());
            // W1 alone is cached, so at most one closed window may be left, switched off.
            Assert.True(kept.Count(child => !child.ActiveSelf) <= 1);
        }
    }

    /// <summary>
    /// The place in the argument list gives the name: the second view becomes W1, with its template
    /// under Prefabs/Ui/Windows/W1.
    /// </summary>
    private static TestUi WithWindows(params string[] views) =>
        new([.. views.Select((view, index) => ($"Prefabs/Ui/Windows/W{index}", Closed.Replace("{0}", view).Replace("{1}", $"W{index}")))]);

    public sealed class TestWindow : WindowController
    {
        /// <summary>
        /// Static, because the window manager creates the controller itself and a test has no
        /// instance to set up beforehand.
        /// </summary>
        public static bool FailsToOpen { get; set; }

        public override void Init(object? param)
        {
            base.Init(param);
            // Thrown after the base has done its part, so the failure strikes a window that is
            // already partly set up.
            if (FailsToOpen) throw new InvalidOperationException("no lanterns left");
        }
    }
}
