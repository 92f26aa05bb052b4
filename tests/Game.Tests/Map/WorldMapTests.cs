/*
 * Plays the world map in a real UI on a test stage: pulling, wheel, keys and dots, the way on
 * after a win, music, lights and the portal. A test sets the user's progress and the saved marks
 * first, then calls Open or Enter, which boots the UI and loads the map scene. After each action
 * Settle waits until a region is there and loading has ended, and Shown reads the visible region
 * from its missions. Progress lives in the user and the marks in Root.Instance.DataSaver, so both
 * have to agree before the map is entered.
 */
using Ostrel.Engine.Audio;
using Ostrel.Frame.Resources;
using Ostrel.Game.Map;
using Ostrel.Game.Map.Regions;
using Ostrel.Game.Map.Sequences;
using Ostrel.Game.Map.Swiping;
using Ostrel.Game.Tests.Ui;
using Ostrel.Game.Ui;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Game.Tests.Map;

/// <summary>
/// The tests work on the global Root.Instance; sharing one collection keeps xUnit from running them
/// beside other tests that use it.
/// </summary>
[Collection(TestGame.Collection)]
public sealed class WorldMapTests : IDisposable
{
    private readonly TestUi ui = new();
    private readonly User user = TestPlayer.Create(null!);

    public void Dispose() => ui.Dispose();

    [Fact]
    public void Regions_are_pulled_aside_turned_with_the_wheel_and_chosen_by_keys_and_dots()
    {
        var map = Open(1, 2);
        // A pull of 80 is too short to change the region. It begins on a mission's slot, so the
        // check for an open window makes sure that it is not taken for a click either.
        ui.Driver.Drag("Slot_l01_t02_pvp01", new Vector2(-80, 0));
        Settle();
        Assert.Equal((1, 2), Shown());
        Assert.Null(ui.Manager.WindowManager.GetActualWindow());
        Pull(-500);
        Assert.Equal((1, 3), Shown());
        Pull(500);
        Assert.Equal((1, 2), Shown());
        var region = ui.Stage.Find<MapRegionController>()!.Object.Name;
        // One turn of 0.6 is not enough, but it is remembered: the second brings the sum to 1.2
        // and the next region comes.
        ui.Driver.Turn(-0.6f, over: region);
        Settle();
        Assert.Equal((1, 2), Shown());
        ui.Driver.Turn(-0.6f, over: region);
        Settle();
        Assert.Equal((1, 3), Shown());

        // Wherever the mouse is.
        ui.Driver.Pointer = new Vector2(640, 700);
        ui.Driver.Press(KeyboardKey.Right);
        Settle();
        Assert.Equal((1, 4), Shown());

        // The next chapter is still locked.
        Pull(-500);
        Assert.Equal((1, 4), Shown());
        // The refused pull must also spring back; a region left off centre would still pass the
        // check of league and tier.
        Assert.Equal(0, map.RegionController!.Position.X);

        // The first dot is clicked at its place on the screen, and the map jumps from region 4
        // straight to region 1.
        ui.Driver.Pointer = ui.Stage.Pointers.PlaceOf(ui.Stage.Find<PageCounterMapView>()!.PanelTr.Children[0])!.Value;
        ui.Driver.Click();
        Settle();
        Assert.Equal((1, 1), Shown());
    }

    [Fact]
    public void Letters_wait_while_a_region_is_new_until_the_player_comes_back_to_it()
    {
        // The saved list of introductions holds only 1, so region 2 counts as new. Leaving for the
        // cards and coming back ends that, and only then is the player at home.
        var map = Open(1, 2, introduced: "[1]");
        Assert.True(map.IsNewLand);
        foreach (var section in new[] { ObjectNames.MainFrame.Cards, ObjectNames.MainFrame.Battle })
        {
            ui.Manager.MainFrame!.SetButtonActive(section);
            ui.Driver.Wait(1);
        }

        Assert.True(IMap.IsPlayerHome);
    }

    [Theory]
    [InlineData(1, "map")]
    [InlineData(4, "indoors")]
    public void Lands_under_a_roof_have_music_of_their_own(int chapter, string piece)
    {
        var sound = (SoundManager)Root.Instance.Sound;
        // The sound definitions load in a task and the music follows later, so the clip is waited
        // for at the end and not read at once.
        sound.StartTask(sound.LoadSoundDef());
        Open(chapter, 1);
        Assert.Equal((chapter, 1), Shown());
        ui.Driver.WaitUntil(() => sound.Get<AudioSource>()!.Clip?.Name == piece);
    }

    [Fact]
    public void A_point_follows_its_line_by_the_curve_and_arrives()
    {
        var tracer = new SceneObject(ui.Stage, "tracer").Add<LinearPathTracer>();
        tracer.Init(new(1, 0, 0), new(5, 8, 2));
        List<Vector3> places = [];
        var task = tracer.StartTask(tracer.Trace(0.5f, Curve.Parse("0 0, 1 1", null), places.Add));
        ui.Driver.Wait(0.25f);
        // Half of the 0.5 seconds on a straight curve is half of the way: 1 + (5 - 1) / 2 = 3. The
        // tolerance allows for the length of a frame.
        Assert.Equal(3, places[^1].X, 0.2f);
        ui.Driver.WaitUntil(() => task.HasEnded);
        // The first and last places must be the exact ends, without tolerance, so that whatever
        // follows the tracer does not stop short.
        Assert.Equal((new Vector3(1, 0, 0), new Vector3(5, 8, 2)), (places[0], places[^1]));
    }

    [Fact]
    public void A_pull_that_is_forbidden_half_way_leaves_the_map_as_it_was()
    {
        var map = Open(1, 3);
        ui.Driver.Pointer = new Vector2(900, 250);
        ui.Driver.IsPointerDown = true;
        ui.Driver.Step();
        // Ten steps of 40 pull the region 400 to the left, one frame each, while the button stays
        // down. A single jump would not show the map following the pointer.
        for (var i = 0; i < 10; i++)
        {
            ui.Driver.Pointer -= new Vector2(40, 0);
            ui.Driver.Step();
        }

        Assert.True(map.RegionController!.Position.X < -3);
        // Swiping is forbidden before the button is released, so the map has to put the region
        // back without the usual end of a pull.
        map.SwipeEnabled = false;
        ui.Driver.IsPointerDown = false;
        Settle();
        Assert.Equal((0, (1, 3)), (map.RegionController.Position.X, Shown()));
        var clicked = "";
        // The parameters are strung together, so a second click event would spoil the text. The
        // tap proves that the broken pull does not keep later clicks from the missions.
        Event.Register(happened => clicked += happened.Type == Types.Click ? happened.Param : "");
        ui.Driver.Tap("Slot_l01_t03_pve01");
        Assert.Equal("l01_t03_pve01", clicked);
    }

    [Fact]
    public void Whoever_is_in_a_hurry_sees_the_last_region_that_he_asked_for_and_no_other()
    {
        var map = Open(1, 1);
        // The three wishes come without a pause and add up to 1 + 1 + 1 - 1 = 2. A region that was
        // overtaken must be gone as well, hence the check for a single controller.
        map.ShowNextRegion();
        map.ShowNextRegion();
        map.ShowPreviousRegion();
        Settle();
        Assert.Single(ui.Stage.FindAll<MapRegionController>());
        Assert.Equal((1, 2), Shown());
    }

    [Theory, InlineData(true), InlineData(false)]
    public void After_a_win_the_next_battle_opens_unless_the_player_wants_a_rest(bool goesOn)
    {
        (user.Progress.MapLeague, user.Progress.MapRegion, user.Progress.CompletedMissions) = (1, 1, ["l01_t01_pve01"]);
        // The marks are those of a battle just won and are saved before the map loads. Enter is
        // called directly, because Open would replace the completed missions.
        Root.Instance.DataSaver.Save(WorldMapDef.KEY_LAST_FINISHED_MISSION, "l01_t01_pve01");
        Root.Instance.DataSaver.Save(WorldMapDef.KEY_LAST_SELECTED_MISSION_ID, "l01_t01_pve01");
        var map = Enter(goesOn ? null : SceneUtils.StayOnMap);
        ui.Driver.Wait(4);
        // The flag moves and the selection is saved in both cases; StayOnMap only keeps the versus
        // window from opening.
        Assert.True(map.RegionController!.GetMission("l01_t01_pve02")!.IsFlagShown);
        Assert.Equal("l01_t01_pve02", WorldMapUtils.Current.GetLastSelectedMissionId());
        Assert.Equal(goesOn, ui.Manager.WindowManager.IsOpen(KXUiConfig.Window.VersusWindow));
    }

    [Fact]
    public void Victories_light_the_region_and_the_last_one_is_seen_before_the_next_region_comes()
    {
        var saver = Root.Instance.DataSaver;
        var path = new WorldMapUtils(user, saver).GetSortedMissions(1).FindAll(static mission => mission.Tier == 1 && WorldMapUtils.IsMainMission(mission.MissionType)).ConvertAll(static mission => mission.Id);
        (user.Progress.MapLeague, user.Progress.MapRegion, user.Progress.CompletedMissions) = (1, 2, [.. path]);
        saver.Save(WorldMapDef.KEY_REGION_INTRODUCTIONS, "[1,2,3,4]");
        saver.Save(WorldMapDef.KEY_LAST_FINISHED_MISSION, path[^1]);
        saver.Save(WorldMapDef.KEY_LAST_SELECTED_MISSION_ID, path[^1]);
        var map = Enter(SceneUtils.StayOnMap);
        Assert.Equal((1, 1), Shown());
        Assert.Equal(Enumerable.Range(0, path.Count), Lit());
        // Between two regions the controller is null, and Shown would fail on it, so it is tested
        // first.
        ui.Driver.WaitUntil(() => map.RegionController is not null && Shown() == (1, 2));
        Assert.Empty(Lit());

        // Who comes back finds it as it was.
        ui.Driver.Wait(4);
        map.ShowPreviousRegion();
        Settle();
        Assert.Equal(((1, 1), path.Count), (Shown(), Lit().Count()));

        // A light counts as lit in every state but Dark. Lights that share a victory count once,
        // which makes the result comparable with the number of missions won.
        IEnumerable<int> Lit() => [.. ui.Stage.FindAll<MapLight>().Where(static light => light.Animator.State != "Dark").Select(static light => light.Victory).Distinct().Order()];
    }

    [Fact]
    public void The_map_is_there_only_while_its_section_is_open()
    {
        var map = Open(1, 1);
        Assert.True(map.Active);
        ui.Manager.MainFrame!.SetButtonActive(ObjectNames.MainFrame.Shop);
        Assert.False(map.Active);
        Assert.True(ui.Manager.MainFrame.View.Background.ActiveSelf);
        ui.Manager.MainFrame.SetButtonActive(ObjectNames.MainFrame.Battle);
        Assert.True(map.Active);
        // The map is active at once, but the background is hidden a little later, so two frames
        // pass before it is checked.
        ui.Driver.Step(2);
        Assert.False(ui.Manager.MainFrame.View.Background.ActiveSelf);
    }

    [Fact]
    public void Whoever_comes_back_to_an_open_portal_is_told_of_it_again()
    {
        var saver = Root.Instance.DataSaver;
        user.Progress.CompletedMissions = [.. new WorldMapUtils(user, saver).GetSortedMissions(1).Select(static mission => mission.Id)];
        (user.Progress.MapLeague, user.Progress.MapRegion) = (1, 4);
        saver.Save(WorldMapDef.KEY_REGION_INTRODUCTIONS, "[1,2,3,4]");
        // The unlocking is marked as played, so the portal is already open on arrival and the
        // event is not a result of the animation.
        saver.Save(WorldMapDef.KEY_PLAYED_FINISH_UNLOCK_ANIMATION, 1);
        var told = 0;
        // Listening begins before Enter, since the first event comes while the map opens. The
        // count then has to rise by one with each return.
        Event.Register(happening => told += happening.Type == Types.MapPortalUnlocked ? 1 : 0);
        Enter(null);
        ui.Driver.Wait(1);
        Assert.Equal(1, told);
        ui.Manager.MainFrame!.SetButtonActive(ObjectNames.MainFrame.Shop);
        ui.Driver.Wait(1);
        ui.Manager.MainFrame.SetButtonActive(ObjectNames.MainFrame.Battle);
        ui.Driver.Wait(1);
        Assert.Equal(2, told);
    }

    /// <summary>A player who has seen the world stands in this region.</summary>
    private IMap Open(int league, int tier, string introduced = "[1,2,3,4]")
    {
        (user.Progress.MapLeague, user.Progress.MapRegion) = (league, tier);
        var campaign = new WorldMapUtils(user, Root.Instance.DataSaver);
        // Region 1 is completed even for Open(1, 1), because Math.Max(tier, 2) lets tier 1
        // through; that opens the way to region 2. For tier 3, regions 1 and 2 are completed.
        // Camps are included, and the missions always come from chapter 1.
        user.Progress.CompletedMissions = [.. campaign.GetSortedMissions(1).Where(mission => mission.Tier < Math.Max(tier, 2)).Select(static mission => mission.Id)];
        Root.Instance.DataSaver.Save(WorldMapDef.KEY_REGION_INTRODUCTIONS, introduced);
        return Enter(null);
    }

    private IMap Enter(object? data)
    {
        // The experiment is set before the boot, and the user is handed over before the scene
        // loads, as the map needs both. The data goes to the scene: null for the usual way,
        // StayOnMap to keep the versus window shut.
        Root.Instance.Experimentation.Data = new() { [Experimentation.LandingScreen] = true };
        ui.Manager.OnBootFinished(user);
        ui.Manager.DoPostInit();
        ui.Manager.LoadScene(KXUiConfig.Scene.Map, data, withTransition: false, mainFrameSection: ObjectNames.MainFrame.Battle);
        ui.Driver.Wait(0.2f);
        Settle();
        return ui.Stage.Find<IMap>()!;
    }

    private void Settle()
    {
        // The pause lets the last action begin. Without it the condition could be met at once by
        // the region that is about to leave.
        ui.Driver.Wait(0.3f);
        ui.Driver.WaitUntil(() => ui.Stage.Find<IMap>()!.RegionController is not null && !ui.Manager.Env.SceneCanvas.NetActionLoading.IsActive);
    }

    private void Pull(float by)
    {
        // A negative distance pulls to the left and brings the next region, a positive one the
        // previous.
        ui.Driver.Drag(ui.Stage.Find<MapRegionController>()!.Object.Name, new Vector2(by, 0));
        Settle();
    }

    /// <summary>The region of the missions that are seen.</summary>
    private (int League, int Tier) Shown()
    {
        // The answer comes from the missions on screen and not from the user's progress, which may
        // already be a region ahead. It needs a loaded region with at least one mission, so call
        // Settle first.
        var region = user.Data.Missions[ui.Stage.Find<IMap>()!.RegionController!.GetMissions()[0].Id];
        return (region.League, region.Tier);
    }
}
