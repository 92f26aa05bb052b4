/*
 * Drives the main frame, its row of buttons and the section in its middle, through a test UI by
 * button ids, taps and the Escape key. Most tests begin with Start, which loads the map scene with
 * two small section templates in place of the shop and the clans, and unlocks the clans button.
 * Those templates carry the Section controller, which records its lifecycle calls, and a Back
 * button that answers the back key. The remaining tests build their own TestUi, because they need
 * the real sections or no scene.
 */
using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Game.Map;
using Ostrel.Game.Ui;
using Raylib_cs;

namespace Ostrel.Game.Tests.Ui;

[Collection(TestGame.Collection)]
public sealed class MainFrameTests
{
    [Fact]
    public void Sections_are_loaded_once_kept_hidden_and_refreshed_when_they_come_back()
    {
        using var game = Start();
        var frame = game.Manager.MainFrame!;
        var events = new List<string>();
        // Registered before the first section is opened, so that its loading is recorded too.
        Event.Register(evt => events.Add($"{evt.Type} {evt.Param}"));
        frame.SetButtonActive("Shop");
        var shop = frame.MiddleContent<Section>()!;
        frame.SetButtonActive("Clans");
        // Choosing the active button again does nothing: the expected lists below hold no second
        // call or event for it.
        frame.SetButtonActive("Clans");
        Assert.False(shop.Get<Canvas>()!.Enabled);
        frame.OpenContent("ShopContent");
        // Opening by content id differs from pressing a button: on the section already shown it
        // refreshes and opens again and raises another Loaded event, but no Closed one.
        frame.OpenContent("ShopContent");
        Assert.Same(shop, frame.GetMiddleContent());
        Assert.True(shop.Get<Canvas>()!.Enabled);
        Assert.Equal(["Load", "Open", "OnButtonPress Clans", "Close", "Refresh", "Open", "Refresh", "Open"], shop.Calls);
        Assert.Equal(
            ["MainFrameSectionLoaded ShopContent", "MainFrameSectionClosed ShopContent", "MainFrameSectionLoaded ClansContent",
             "MainFrameSectionClosed ClansContent", "MainFrameSectionLoaded ShopContent", "MainFrameSectionLoaded ShopContent"], events);
    }

    [Fact]
    public void A_locked_button_is_grey_and_neither_chosen_nor_silent()
    {
        using var game = Start();
        var frame = game.Manager.MainFrame!;
        frame.SetButtonActive("Shop");
        frame.SetButtonInteractable("Clans", false, game.Manager.Resources.GetSharedMaterial("UiGrayscale"));
        var asked = new List<string>();
        // From here a press goes to the recording handler, which switches nothing. Clans is
        // reported although it is locked; Shop is not, because it is already the active button.
        frame.Set(new Handler(asked), new KXMainFrameContentFactory("Prefabs/Ui/Components/Menu/MainFrame/", Root.Instance.Res));
        game.Driver.Tap("Clans");
        game.Driver.Tap("Shop");
        Assert.Equal(["Clans"], asked);
        Assert.Equal("Shop", frame.GetActiveButtonId());
    }

    [Fact]
    public void The_back_key_belongs_to_the_section_that_is_seen()
    {
        using var game = Start();
        var frame = game.Manager.MainFrame!;
        var pressed = new List<string>();
        foreach (var name in new[] { "Clans", "Shop" })
        {
            frame.SetButtonActive(name);
            // The handler must be added while its section is in the middle, since GetMiddleContent
            // returns the current one. Afterwards both sections exist with a Back button each, and
            // Escape may reach just the visible one.
            frame.GetMiddleContent()!.Object.FindDeep("Back")!.Get<CButton>()!.Clicked += () => pressed.Add(name);
        }

        game.Driver.Press(KeyboardKey.Escape);
        frame.SetButtonActive("Clans");
        game.Driver.Press(KeyboardKey.Escape);
        Assert.Equal(["Shop", "Clans"], pressed);
    }

    /// <summary>Without a home screen that is the map, to which the same tab leads.</summary>
    [Theory]
    [InlineData(true, "LandingContent")]
    [InlineData(false, "PveContent")]
    public void The_back_key_leads_home_and_only_there_asks_whether_to_end_the_game(bool hasHome, string home)
    {
        using var game = new TestUi();
        game.Enter(new SilentLine(), ("Knight1", 1, 0)).Progress.MapLeague = 1;
        // Must be set before the scene is loaded, as it decides which content the home tab opens:
        // LandingContent with the experiment, PveContent without.
        Root.Instance.Experimentation.Data = new() { [Experimentation.LandingScreen] = hasHome };
        game.Manager.DoPostInit();
        game.Manager.LoadScene(KXUiConfig.Scene.Map);
        game.Driver.Wait(0.2f);
        var frame = game.Manager.MainFrame!;
        foreach (var section in new[] { ObjectNames.MainFrame.Cards, ObjectNames.MainFrame.Shop, ObjectNames.MainFrame.YVArena })
        {
            // A new player may not have these sections yet, so each is unlocked before it is
            // chosen.
            frame.SetButtonInteractable(section, state: true, material: null);
            frame.SetButtonActive(section);
            game.Driver.Wait(0.5f);

            // The map may still be showing something new.
            game.Driver.WaitUntil(() => !game.Manager.Env.SceneCanvas.NetActionLoading.IsActive);
            game.Driver.Press(KeyboardKey.Escape);
            // The section stands on both sides so that a failure names it. No window may be open:
            // away from home, Escape changes the section and does not ask about quitting.
            Assert.Equal((section, UiManager.HomeSection, 0), (section, frame.GetActiveButtonId(), game.Manager.WindowManager.GetWindowsCount()));
        }

        frame.SetButtonActive(ObjectNames.MainFrame.Shop);
        game.Driver.Tap(UiManager.HomeSection);
        Assert.Equal(home, frame.GetMiddleContent()!.Id);

        game.Driver.Press(KeyboardKey.Escape);
        Assert.True(game.Manager.WindowManager.IsOpen(KXUiConfig.Window.QuitWindow));
    }

    [Fact]
    public void A_locked_button_names_the_stage_as_the_map_counts_it()
    {
        using var game = Start();
        game.Manager.MainFrame!.SetButtonInteractable("Clans", false, material: null);
        game.Driver.Tap("Clans");
        game.Driver.Wait(0.5f);
        // The clans open with the first mission of the second chapter, counted on from the first:
        // with 12 main missions in league 1 the text would say 13. The spaces around the number in
        // the check keep 13 from matching 130.
        var firstOfChapter2 = TestPlayer.World.Missions.Values.Count(static mission => mission.League == 1 && WorldMapUtils.IsMainMission(mission.MissionType)) + 1;
        Assert.Contains($" {firstOfChapter2} ", game.Stage.Find("lblMessage")!.Get<Label>()!.Text);
    }

    [Fact]
    public void What_needs_no_stage_names_its_level()
    {
        using var game = new TestUi();
        Assert.Contains(" 5 ", UiHelper.GetUnlockText(new Requirement { Level = 5 }, "STR_UNLOCK_AFTER_MISSION"), StringComparison.Ordinal);
    }

    [Fact]
    public void One_button_leads_back_in_place_of_the_others()
    {
        using var game = Start();
        var returned = 0;
        game.Manager.MainFrame!.ShowReturnBar(() => returned++);
        // The bar takes a frame to replace the buttons.
        game.Driver.Step();
        Assert.Null(game.Stage.Find("Shop"));
        game.Driver.Tap("returnButton");
        // A tap on something that cannot be hit throws, so this one proves that the usual buttons
        // are back; the count then shows that it did not call the return action again.
        game.Driver.Tap("Shop");
        Assert.Equal(1, returned);
    }

    [Fact]
    public void Whoever_comes_back_from_an_errand_can_leave_the_game_with_the_back_key_again()
    {
        using var game = Start();
        var frame = game.Manager.MainFrame!;
        frame.SetButtonActive(ObjectNames.MainFrame.Clans);
        frame.ShowReturnBar(() => frame.SetButtonActive(ObjectNames.MainFrame.Clans));
        frame.SetButtonActive(ObjectNames.MainFrame.Shop);
        // While the return bar is up the section offers no quit button; Return runs the action
        // given to ShowReturnBar and brings the button back.
        Assert.False(frame.GetMiddleContent()!.View.BtnQuitApp!.Object.ActiveSelf);
        frame.Return();
        Assert.Equal(("ClansContent", true), (frame.GetMiddleContent()!.Id, frame.GetMiddleContent()!.View.BtnQuitApp!.Object.ActiveSelf));
    }

    [Fact]
    public void The_way_back_leads_to_the_scene_before_with_its_windows()
    {
        using var game = Start();
        var windows = game.Manager.WindowManager;
        windows.OpenWindow(KXUiConfig.Window.QuitWindow);
        game.Manager.LoadScene(KXUiConfig.Scene.Loading);
        game.Driver.Wait(0.2f);
        Assert.False(windows.IsOpen(KXUiConfig.Window.QuitWindow));
        var isBack = false;
        // The first action is for the case that no scene came before, the second runs once the
        // scene is restored. The window was closed by the change of scene and has to be reopened
        // with it.
        game.Manager.RestorePreviousScene(() => Assert.Fail("There is a scene before this one."), () => isBack = true);
        game.Driver.WaitUntil(() => isBack);
        Assert.Equal(KXUiConfig.Scene.Map, game.Manager.CurrentScene());
        Assert.True(windows.IsOpen(KXUiConfig.Window.QuitWindow));
    }

    private static TestUi Start()
    {
        // Holds what the tests look up: the recording controller, the view, a button bound to the
        // back key, and the quit button whose visibility is checked.
        const string section = $"<Rect><{nameof(Section)}/><MainFrameMiddleView/><Rect name=\"Back\"><CButton backKeyClick=\"true\"/></Rect><Rect name=\"BtnQuitApp\" width=\"1\" height=\"1\"><CButton/></Rect></Rect>";
        var game = new TestUi(
            ("Prefabs/Ui/Components/Menu/MainFrame/ShopContent", section),
            ("Prefabs/Ui/Components/Menu/MainFrame/ClansContent", section));
        game.Manager.DoPostInit();
        game.Manager.LoadScene(KXUiConfig.Scene.Map);
        // Gives the scene time to load; callers use MainFrame without a null check.
        game.Driver.Wait(0.2f);

        // A new player has no clans yet.
        game.Manager.MainFrame!.SetButtonInteractable("Clans", state: true, material: null);
        return game;
    }

    public sealed class Section : MainFrameMiddleController
    {
        /// <summary>
        /// Calls in the order in which the frame made them, over the whole life of the section,
        /// including the time it is hidden.
        /// </summary>
        public List<string> Calls { get; } = [];

        public override void Load() => Calls.Add("Load");

        public override void Open() => Calls.Add("Open");

        public override void Refresh() => Calls.Add("Refresh");

        public override void OnButtonPress(MainFrameButton button) => Calls.Add($"OnButtonPress {button.Id}");

        public override void Close() => Calls.Add("Close");
    }

    private sealed class Handler(List<string> asked) : IMainFrameHandler
    {
        public void OnMainButtonSelected(MainFrameButton button, MainFrameController mainFrame) => asked.Add(button.Id);
    }
}
