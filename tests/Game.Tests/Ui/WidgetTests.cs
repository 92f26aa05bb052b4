/*
 * Sets up single widgets in a running test game, works them with a simulated pointer and checks
 * what they show, report or leave on the stage. Nearly all tests pass a template to Show, which
 * hangs it under the bottom panel of the scene canvas and steps the game once; they then find
 * objects by name, act through game.Driver and let game time pass before they assert.
 * Root.Instance and Event are reached statically, so a test creates its game first and disposes it
 * at its end. Bar is a line of fixed height for the test of LongList.
 */
using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;

namespace Ostrel.Game.Tests.Ui;

/// <summary>
/// Classes that name the same collection do not run beside each other in xUnit. The tests need
/// that, because they share the static Root.Instance and Event.
/// </summary>
[Collection(TestGame.Collection)]
public sealed class WidgetTests
{
    [Fact]
    public void A_picture_of_the_user_interface_changes_nothing_on_the_screen()
    {
        using var game = new TestUi();
        var canvas = game.Manager.Env.SceneCanvas;
        // Switched on before the picture is taken, so that the assertion notices if taking it
        // leaves the background off.
        canvas.WindowBackground.Object.ActiveSelf = true;
        using var picture = canvas.RTImage();
        // Three results in one comparison: the picture is as large as the stage's screen, the
        // background is still on, and the camera has no target left over from the picture.
        Assert.Equal((game.Stage.ScreenSize, true, null), (picture.Sprite.Size, canvas.WindowBackground.Object.ActiveSelf, canvas.UiCamera.Target));

        canvas.SetPrerenderedContent(picture.Sprite);
        // The content must sit directly before the middle panel among its siblings: with the panel
        // at index 3, it has index 2.
        Assert.Equal((true, canvas.MiddlePanel.Object.SiblingIndex - 1), (canvas.PrerenderedContent.Object.ActiveSelf, canvas.PrerenderedContent.Object.SiblingIndex));
        canvas.SetPrerenderedContent(null);
        Assert.False(canvas.PrerenderedContent.Object.ActiveSelf);
    }

    [Fact]
    public void What_is_taken_away_counts_no_more_seconds_not_even_in_the_same_frame()
    {
        using var game = Show("""<Rect name="clock"><Image/></Rect>""");
        var (clock, seconds) = (game.Stage.Find("clock")!.Get<Image>()!, 0);
        // The handler below captures this variable and not the empty action in it, so the later
        // assignment changes what the next tick does. It is subscribed ahead of EverySecond, which
        // lets the destruction come before the count within one tick.
        Action end = static () => { };
        game.Manager.OnTimerTick += () => end();
        clock.EverySecond(() => seconds++);
        game.Driver.WaitUntil(() => seconds == 1);
        end = clock.Object.Destroy;
        game.Driver.WaitUntil(() => clock.IsDestroyed);
        // The tick that destroyed the clock would have made this 2 if the count had still run.
        Assert.Equal(1, seconds);
    }

    [Fact]
    public void A_point_that_is_added_to_a_shape_joins_the_nearest_edge()
    {
        var shape = new UIMesh();
        // The corners go round the unit square, so neighbours in the list share an edge, and the
        // last one closes the shape with the first.
        foreach (var corner in (Vector2[])[new(0, 0), new(0, 1), new(1, 1), new(1, 0)]) shape.AddVertexToEnd(corner);
        // The point is 0.1 away from the upper edge, 0.5 from the sides and 0.9 from the lower
        // edge. The upper edge runs from index 1 to index 2, so the new point takes index 2 and
        // pushes (1, 1) on to 3.
        shape.AddVertexBetweenClosest(new Vector2(0.5f, 0.9f));
        Assert.Equal(2, shape.Vertices.IndexOf(new Vector2(0.5f, 0.9f)));
        // The added point lies 0.4 from the centre: a radius of 0.3 misses it, one of 0.5 takes
        // it. The corners are about 0.71 away and stay both times.
        shape.RemoveVertexAroundPosition(new Vector2(0.5f, 0.5f), 0.3f);
        Assert.Equal(5, shape.Vertices.Count);
        shape.RemoveVertexAroundPosition(new Vector2(0.5f, 0.5f), 0.5f);
        Assert.Equal(4, shape.Vertices.Count);
    }

    [Fact]
    public void A_card_is_dragged_to_its_place_or_goes_back_and_a_drag_sideways_scrolls()
    {
        using var game = Show("""
            <Rect>
              <Rect name="list" left="0" width="300">
                <Image color="clear"/>
                <ScrollComponent content="row" scrollInX="true" scrollInY="false"/>
                <Rect name="row" left="0" width="900" height="200">
                  <Rect name="card" left="100" width="100" height="140"><Image/><DragComponent useDragRestriction="true"/></Rect>
                </Rect>
              </Rect>
              <Rect name="slot" right="100" width="200" height="200"><Image/><DropComponent/></Rect>
            </Rect>
            """);
        var events = new List<string>();
        // Registered before the first drag, so the comparison at the end also proves that neither
        // the scrolling nor the drag that went back reported a drop.
        Event.Register(evt => events.Add($"{evt.Type} {evt.Param}"));
        var card = game.Stage.Find("card")!;
        var place = card.Transform.Position;

        // Under useDragRestriction a drag that is mainly sideways goes to the scroll area. The
        // card moves only because its row does.
        game.Driver.Drag("card", new Vector2(-80, 5));
        game.Driver.Wait(1);
        Assert.True(card.Transform.Position.X < place.X - 50);

        // A lesson had raised it, and lets go as soon as it is taken.
        card.Add<Canvas>();
        // The handler stays for the drag to the slot as well, when the canvas is already gone;
        // hence the null check. DestroyNow removes the canvas while the drag is just beginning.
        card.Get<DragComponent>()!.BeginDragAction += (_, _) => card.Get<Canvas>()?.DestroyNow();
        // Taken anew, because the scrolling has moved the card and the first place would no longer
        // be the one it returns to.
        place = card.Transform.Position;
        // Mainly upright, so the card itself is taken in spite of the restriction. It is let go
        // where no slot receives it, and must return to its old parent and place.
        game.Driver.Drag("card", new Vector2(10, 150));
        Assert.Equal("row", card.Parent!.Name);
        Assert.Equal(place, card.Transform.Position);

        // The slot lies to the side of the list, and with the restriction on, the way there would
        // count as scrolling.
        card.Get<DragComponent>()!.UseDragRestriction = false;
        game.Driver.Drag("card", "slot");
        Assert.Equal("slot", card.Parent!.Name);
        Assert.Equal(["UiDrop slot"], events);
    }

    [Fact]
    public void What_is_meant_for_older_games_is_not_seen_in_this_one()
    {
        using var game = Show("""
            <Rect>
              <Rect name="old"><AppVersionRestrictor maxVersionAllowed="2.15.9"/></Rect>
              <Rect name="new"><AppVersionRestrictor maxVersionAllowed="99.1"/></Rect>
            </Rect>
            """);
        // The running game's version is above 2.15.9 and not above 99.1, so just the first
        // rectangle is gone.
        Assert.Null(game.Stage.Find("old"));
        Assert.NotNull(game.Stage.Find("new"));
    }

    [Fact]
    public void A_long_list_lives_with_few_rows()
    {
        using var game = Show("""
            <Rect>
              <VerticalScrollArea scrollArea="area" itemsContainer="rows"/>
              <Rect name="area" width="300" height="200"><Image color="clear"/><ScrollComponent content="rows"/><Rect name="rows" top="0" height="0"/></Rect>
            </Rect>
            """);
        var list = game.Stage.Find<VerticalScrollArea>()!;
        var shown = new Dictionary<SceneObject, int>();
        list.Init(1000);
        // Nine rows of 50 make 450, more than the 200 of the area, and have to serve for all 1000
        // entries. The dictionary starts with the index each row is added at; from then on
        // OnItemRefresh keeps it up to date.
        for (var i = 0; i < 9; i++)
        {
            var row = new SceneObject(game.Stage, "row", isRect: true);
            row.Rect.Size = new Vector2(300, 50);
            shown[row] = i;
            list.AddItem(row.Rect);
        }

        list.OnItemRefresh += (row, index) => shown[row.Object] = index;
        game.Driver.Step();
        Assert.Equal(Enumerable.Range(0, 9), shown.Values.Order());

        // An offset of 1 is the top and 0 the bottom. 1000 rows of 50 in an area of 200 leave
        // 49800 to scroll: at 0.5 that is 24900, so row 498 is uppermost in view and the rows
        // begin two earlier, at 496. At the bottom they cannot go past entry 999 and begin at 991.
        foreach (var (position, first) in new[] { (0.5f, 496), (0, 991), (1f, 0) })
        {
            list.SetScrollOffset(position);
            game.Driver.Step();
            Assert.Equal(Enumerable.Range(first, 9), shown.Values.Order());
            // Ties the reported index to the real place: the row for entry 991 must stand at
            // -49550.
            Assert.All(shown, row => Assert.Equal(-50 * row.Value, row.Key.Rect.AnchoredPosition.Y));
        }
    }

    [Fact]
    public void A_long_list_begins_at_its_top_and_keeps_whoever_looks_at_its_end_there()
    {
        using var game = Show("""
            <Rect><Rect name="list" width="300" height="200"><ScrollComponent content="rows"/><Clip/><LongList/><Rect name="rows" top="0" height="0"/></Rect></Rect>
            """);
        var list = game.Stage.Find<LongList>()!;
        // Nine lines of 50 are 450 high in a window of 200, so beginning and end are different
        // places.
        List<LongListLine> lines = [.. Enumerable.Range(0, 9).Select(static _ => new Bar())];
        list.Show(lines);
        Assert.Equal((0, false), (list.Get<ScrollComponent>()!.ScrolledDown, list.IsAtEnd));
        list.ScrollToEnd();
        // The tenth line moves the end down by 50. A list that merely kept its offset would now
        // stop short of it.
        list.Show([.. lines, new Bar()]);
        Assert.True(list.IsAtEnd);
    }

    [Fact]
    public void A_tooltip_shows_after_its_delay_inside_the_screen_and_goes_when_let_go_or_late()
    {
        using var game = Show("""
            <Rect><Rect name="gem" right="0" top="0" width="60" height="60"><Image/><TooltipController text="Gems are the sweets of kings." displayDelaySeconds="0.5" closeDelaySeconds="2"/></Rect></Rect>
            """);
        // Shorter than the delay of 0.5 seconds, so nothing may show yet.
        game.Driver.Hold("gem", 0.3f);
        Assert.Null(game.Stage.Find<TooltipPopUpController>());

        game.Driver.IsPointerDown = true;
        game.Driver.Wait(0.6f);
        var popUp = game.Stage.Find<TooltipPopUpController>()!;
        Assert.Equal("Gems are the sweets of kings.", popUp.lblText.Text);
        // The gem sits in the upper right corner, where a pop-up is most likely to stick out; so
        // its upper right corner is the one measured against the screen of 640 by 360.
        Assert.InRange(popUp.Rect.ToWorld(popUp.Rect.Rect.Max).X, 0, 640);
        Assert.InRange(popUp.Rect.ToWorld(popUp.Rect.Rect.Max).Y, 0, 360);
        // The pointer is still down on the gem. The pop-up has been there for about 0.1 seconds,
        // and these two carry it past its closeDelaySeconds.
        game.Driver.Wait(2);
        Assert.Null(game.Stage.Find<TooltipPopUpController>());

        // A click leaves time to read.
        game.Driver.IsPointerDown = false;
        game.Driver.Step();
        game.Driver.Hold("gem", 0.6f);
        game.Driver.Wait(0.5f);
        Assert.NotNull(game.Stage.Find<TooltipPopUpController>());
        // The origin is far from the gem, and leaving the gem ends the tooltip before its closing
        // delay is over.
        game.Driver.Pointer = default;
        game.Driver.Step(2);
        Assert.Null(game.Stage.Find<TooltipPopUpController>());

        // What comes to the mouse explains itself only when the mouse moves.
        game.Driver.Pointer = game.Stage.Pointers.PlaceOf(game.Stage.Find("gem")!)!.Value;
        game.Driver.Step();
        var gem = game.Stage.Find("gem")!;
        gem.ActiveSelf = false;
        game.Driver.Step();
        gem.ActiveSelf = true;
        // Twice the display delay, so a tooltip that started by the gem's return alone would have
        // been seen.
        game.Driver.Wait(1);
        Assert.Null(game.Stage.Find<TooltipPopUpController>());
        game.Driver.Pointer += Vector2.One;
        game.Driver.Wait(1);
        Assert.NotNull(game.Stage.Find<TooltipPopUpController>());
    }

    [Fact]
    public void Buttons_report_clicks_and_changes_and_turn_grey_and_back()
    {
        using var game = Show("""<Rect><Kit.Button name="BtnGo" text="Go"/></Rect>""");
        var events = new List<string>();
        Event.Register(evt => events.Add($"{evt.Type} {evt.Param} {evt.Param2}"));
        var button = game.Stage.Find("BtnGo")!.Get<CButton>()!;
        game.Driver.Tap("BtnGo");
        button.Interactable = false;
        // Setting the same value again must not report a second change; the expected list holds
        // one ChangeInteractable, and no Click from the tap that follows.
        button.Interactable = false;
        game.Driver.Tap("BtnGo");
        button.Enabled = false;
        Assert.Equal(["Click BtnGo ", "ChangeInteractable BtnGo False", "ChangeEnabled BtnGo False"], events);

        var picture = button.Get<Image>()!;
        picture.Color = new Color(1, 0.5f, 0);
        var grey = game.Manager.Resources.GetSharedMaterial("UiGrayscale");
        button.SetGrayscale(grey, darken: true);
        // The second call must not take the darkened colour for the true one, or the colour could
        // not be restored below.
        button.SetGrayscale(grey, darken: true);
        Assert.Same(grey, picture.Material);
        button.SetGrayscale(null);
        Assert.Equal(new Color(1, 0.5f, 0), picture.Color);
        Assert.Null(picture.Material);
    }

    [Fact]
    public void Pages_change_with_their_tabs_and_stars_come_as_many_as_asked_for()
    {
        using var game = Show("""
            <Rect>
              <BookmarkController pages="one, two"/>
              <Rect name="one"><BookmarkPageController bookmarkButton="tab1" imgActive="on1" imgInactive="off1"/></Rect>
              <Rect name="two"><BookmarkPageController bookmarkButton="tab2" imgActive="on2" imgInactive="off2"/></Rect>
              <Rect name="tab1" x="-100" width="90" height="60"><Image/><CButton/><Rect name="on1"/><Rect name="off1"/></Rect>
              <Rect name="tab2" x="100" width="90" height="60"><Image/><CButton/><Rect name="on2"/><Rect name="off2"/></Rect>
              <Rect name="stars"><UnitStarsController starRes="Prefabs/Ui/Kit/Icon"/></Rect>
            </Rect>
            """);
        var pages = game.Stage.Find<BookmarkController>()!;
        Assert.Null(game.Stage.Find("two"));
        game.Driver.Tap("tab2");
        Assert.Null(game.Stage.Find("one"));
        Assert.Null(game.Stage.Find("off2"));
        // Pages count from zero, so 1 is page "two", which the tap has already brought up; false
        // says that nothing changed.
        Assert.False(pages.ShowPage(1));

        var stars = game.Stage.Find<UnitStarsController>()!;
        // The counts rise and fall so that stars are both added and put away.
        foreach (var count in new[] { 3, 1, 4, 0 })
        {
            stars.AddStars(count);
            Assert.Equal(count, stars.Object.Children.Count(star => star.ActiveSelf));
        }

        // Stars that are too many are switched off and used again, so there are as many children
        // as the highest count, 4, and not 3 + 1 + 4.
        Assert.Equal(4, stars.Object.Children.Count);
    }

    [Fact]
    public void A_bar_runs_over_into_the_next_levels_and_ends_on_what_the_player_has()
    {
        using var game = Show("""<Rect><Kit.Bar name="bar" fill="imgXpBarFill" label="lblXpPercent"/><UnitXpBarController/></Rect>""");
        // Level n needs n * 100 points: 100, 200, 300 and so on.
        var data = new Data { Globals = new(new() { ["OstrelMaxLevel"] = "5" }), UserLevels = [.. Enumerable.Range(1, 5).Select(level => new UserLevelDefinition { XPNeeded = level * 100 })] };
        var user = new User(new UserProfile { Level = 3, CurrentXp = 40 }, data, null!, Root.Instance.Experimentation, () => { });
        game.Manager.OnBootFinished(user);
        var bar = game.Stage.Find<UnitXpBarController>()!;
        var levels = new List<int>();
        var ends = 0;
        bar.OnLevelUp += levels.Add;
        bar.OnFinished += () => ends++;
        bar.InjectUiContext(game.Manager.Context);
        // Starts at level 1 with 90 points and gains 250: 10 fill level 1, 200 fill level 2, and
        // 40 remain in level 3, which is just what the user above has.
        bar.Init(90, 250, 1);
        Assert.Equal("90/100", bar.lblXpPercent.Text);
        bar.StartAnimation();
        game.Driver.Wait(3);
        Assert.Equal([2, 3], levels);
        Assert.Equal(1, ends);
        Assert.Equal("40/300", bar.lblXpPercent.Text);

        // A step is larger than what is left: that is no new level.
        levels.Clear();
        // 38 and 2 make 40 of the 300 that level 3 needs, while the step speed of 100 far exceeds
        // the 2 points to go.
        bar.Init(38, 2, 3);
        bar.BarStepSpeed = 100;
        bar.StartAnimation();
        game.Driver.Wait(1);
        Assert.Empty(levels);
    }

    [Fact]
    public void Durations_read_as_their_mode_says()
    {
        using var game = Show("<Rect/>");
        // 183781 seconds are 2 days, 3 hours, 3 minutes and 1 second; CLASSIC keeps the two
        // largest units. HH_MM_SS and DIGITAL drop whole days: 86700 is a day and 5 minutes, 93784
        // a day and 02:03:04. Fractions are rounded before the split, so 59.9996 becomes a full
        // minute, but the smaller units are cut off: 7199 stays at 1h 59m.
        foreach (var (seconds, mode, text) in new (float, TimeUtils.TimeMode, string)[]
        {
            (183_781, TimeUtils.TimeMode.CLASSIC, "2d 3h"),
            (183_781, TimeUtils.TimeMode.DD_HH_MM_SS, "2d 3h 3m 1s"),
            (86_700, TimeUtils.TimeMode.HH_MM_SS, "5m 0s"),
            (7_199, TimeUtils.TimeMode.CLASSIC, "1h 59m"),
            (59.9996f, TimeUtils.TimeMode.CLASSIC, "1m 0s"),
            (59.4f, TimeUtils.TimeMode.CLASSIC, "59s"),
            (0, TimeUtils.TimeMode.CLASSIC, "0s"),
            (65, TimeUtils.TimeMode.DIGITAL, "01:05"),
            (93_784, TimeUtils.TimeMode.DIGITAL, "02:03:04"),
            (3_725, TimeUtils.TimeMode.DIGITAL_BATTLE, "1:2:05"),
            (65, TimeUtils.TimeMode.DIGITAL_BATTLE, "1:05"),
        })
        {
            Assert.Equal(text, TimeUtils.FormatTime(seconds, mode));
        }
    }

    /// <summary>
    /// The template must be known to the game under its path before Instantiate can load it.
    /// Without the world place kept, the layout follows the panel. The caller owns the game and
    /// disposes it.
    /// </summary>
    private static TestUi Show(string template)
    {
        var game = new TestUi(("Prefabs/Shown", template));
        Root.Instance.Res.Instantiate("Prefabs/Shown").SetParent(game.Manager.Env.SceneCanvas.BottomPanel.Object, keepWorldPlace: false);
        game.Driver.Step();
        return game;
    }

    private sealed class Bar : LongListLine
    {
        /// <summary>
        /// With its height given and marked as measured, a bar counts as 50 without its row being
        /// laid out first.
        /// </summary>
        public Bar() => (Height, IsMeasured) = (50, true);

        /// <summary>
        /// Loaded through Root.Instance, so it can be read only while a game is running.
        /// </summary>
        public override Template Template => Root.Instance.Res.LoadTemplate("Prefabs/Ui/Components/Ledger/Day")!;

        public override void Show(SceneObject row)
        {
        }
    }
}
