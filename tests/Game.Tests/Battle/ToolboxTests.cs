/*
 * Tries out components that are set up in template text alone. Show registers the text as a prefab
 * in a new TestUi, puts an instance on the bottom panel and takes one step, so a test begins with
 * components that have already run for a frame. After that the test waits, drags or sends events
 * through the driver and looks objects up by name. The caller owns the returned TestUi and
 * disposes it with using.
 */
using Ostrel.Engine.Ui;
using Ostrel.Game.Battle.Figures;

namespace Ostrel.Game.Tests.Battle;

/// <summary>Components for templates that need no code: each does what it says as soon as it stands in one.</summary>
[Collection(TestGame.Collection)]
public sealed class ToolboxTests
{
    [Fact]
    public void What_is_there_for_a_moment_goes_by_itself()
    {
        using var game = Show("""
            <Object>
              <Object name="spark"><DestroyAfterTicks ticks="3"/></Object>
              <Object name="smoke"><DestroyOnFinishParticle/></Object>
            </Object>
            """);
        // Show has used up one frame, so a spark of three ticks is still there. The smoke has no
        // particles to wait for and is gone already.
        Assert.Equal((true, false), (IsThere("spark"), IsThere("smoke")));
        game.Driver.Wait(0.1f);
        Assert.False(IsThere("spark"));

        bool IsThere(string name) => game.Stage.Find(name) is not null;
    }

    [Fact]
    public void Things_stand_and_turn_by_each_other()
    {
        using var game = Show("""
            <Object>
              <Object name="sun" x="3" y="4" scale="2"/>
              <Object name="flower"><RotateToward toward="sun"/></Object>
              <Object name="ray"><PositionKeeper followed="sun" offset="1 0 0" respectScale="true"/></Object>
              <Object name="stone"><RandomTransform shift="2 0" angle="10 20" scale="3 4"/></Object>
            </Object>
            """);
        game.Driver.Step();
        // The flower stands at the origin and the sun at (3, 4), and the angle whose tangent is
        // 4/3 is 53.13 degrees.
        Assert.Equal(53.13f, Place("flower").Rotation, 0.01f);
        // The offset grows with the sun's scale: 3 + 1 * 2 = 5.
        Assert.Equal(new Vector3(5, 4, 0), Place("ray").Position);
        var stone = Place("stone");
        // A shift of 2 is the whole width, one to either side, whereas angle and scale are given
        // as lowest and highest value.
        Assert.InRange(stone.Position.X, -1, 1);
        Assert.InRange(stone.LocalRotation, 10, 20);
        Assert.InRange(stone.LocalScale.Y, 3, 4);

        Transform Place(string name) => game.Stage.Find(name)!.Transform;
    }

    [Fact]
    public void An_action_follows_an_event_and_the_next_one_follows_it()
    {
        using var game = Show("""
            <Rect>
              <ActionEnabler name="curtain" type="Click" param="bell" enable="true" objects="stage"/>
              <ActionEnabler type="ActionFinished" param="curtain" delay="0.2" enable="false" objects="bell"/>
              <Rect name="stage" active="false"/>
              <Rect name="bell"/>
            </Rect>
            """);
        var bell = game.Stage.Find("bell")!;
        // The stage starts inactive and is reached through the bell's parent, whose Child finds it
        // all the same.
        var stage = bell.Parent!.Child("stage")!;
        // A click on something else than the param must do nothing.
        Event.Send(Types.Click, "door");
        Assert.False(stage.ActiveSelf);
        Event.Send(Types.Click, "bell");
        // The curtain's action is finished at once, but the one that follows it waits 0.2 s, so
        // the bell is still there.
        Assert.Equal((true, true), (stage.ActiveSelf, bell.ActiveSelf));
        game.Driver.Wait(0.3f);
        Assert.False(bell.ActiveSelf);
    }

    [Fact]
    public void A_skin_takes_the_place_and_the_name_of_what_it_covers()
    {
        using var game = Show("""<Rect name="house"><Skinable/><Rect name="door"/><Rect name="door_skin" active="false"/></Rect>""");
        // Both are held by their place among the children, because Apply changes their names and a
        // search for door would find now one, now the other.
        var (own, skin) = (game.Stage.Find("house")!.Children[0], game.Stage.Find("house")!.Children[1]);
        var skins = game.Stage.Find<Skinable>()!;
        skins.Apply(skinOn: true);
        Assert.Equal(("door", true, false), (skin.Name, skin.ActiveSelf, own.ActiveSelf));
        skins.Apply(skinOn: false);
        Assert.Equal(("door", false, true), (own.Name, skin.ActiveSelf, own.ActiveSelf));
    }

    [Fact]
    public void A_movie_shows_its_pictures_once_and_a_kept_colour_stays()
    {
        using var game = Show("""
            <Object>
              <Object name="movie"><SpriteRenderer sprite="Sprites/Ui/i-star"/><FramedMovie frameRate="10" autoPlay="true" sprites="Sprites/Ui/i-star, Sprites/Ui/i-lock"/></Object>
              <Object name="lamp"><SpriteRenderer sprite="Sprites/Ui/i-star" color="#FF0000"/><ColorForcer/></Object>
            </Object>
            """);
        var (movie, lamp) = (game.Stage.Find("movie")!.Get<SpriteRenderer>()!, game.Stage.Find("lamp")!.Get<SpriteRenderer>()!);
        var first = movie.Sprite;
        // The forcer has to bring back the red from the template after other code has painted the
        // lamp white.
        lamp.Color = Color.White;
        // At 10 pictures a second the second one shows from 0.1 to 0.2 s. The first wait ends
        // inside that span, the next one after it, when the movie hides its renderer.
        game.Driver.Wait(0.13f);
        Assert.NotSame(first, movie.Sprite);
        Assert.Equal(new Color(1, 0, 0, 1), lamp.Color);
        Assert.True(movie.Enabled);
        game.Driver.Wait(0.1f);
        Assert.False(movie.Enabled);
    }

    [Fact]
    public void A_swipe_throws_a_strip_of_pictures_no_farther_than_its_end()
    {
        const string picture = """<Object scale="2"><SpriteRenderer sprite="Sprites/Ui/i-star"/></Object>""";
        using var game = Show($"""
            <Object>
              <Object name="window" layer="UI" scale="100"><BoxCollider size="2 1"/><ScrollObject strip="strip" margin="0.5" spacing="0.1"/>
                <Object name="strip">{picture}{picture}</Object>
              </Object>
            </Object>
            """);
        var strip = game.Stage.Find<ScrollObject>()!;
        // Two pictures of 1.28, one gap of 0.1 and a margin of 0.5 at both ends make 3.66. The
        // window is 2 wide, so the strip can move by 1.66 at most.
        Assert.Equal(2 * 1.28f + 0.1f + 2 * 0.5f, strip.Length, 0.001f);
        // At a scale of 100 the drag is worth 0.6. More than 0.7 afterwards shows that the strip
        // ran on after the finger let go, yet stopped short of its end.
        game.Driver.Drag("window", new Vector2(-60, 0));
        game.Driver.Wait(1);
        Assert.InRange(strip.Scrolled, 0.7f, strip.Length - 2.1f);
        game.Driver.Drag("window", new Vector2(-600, 0));
        game.Driver.Wait(1);
        Assert.Equal(strip.Length - 2, strip.Scrolled, 0.001f);
        // By the same sum one picture leaves a length of 2.28, so the strip has to come back to
        // 0.28.
        strip.RemoveItem(strip.Strip.Children[0]);
        Assert.Equal(strip.Length - 2, strip.Scrolled, 0.001f);
    }

    [Fact]
    public void Long_lists_load_only_what_is_seen()
    {
        using var game = Show("""
            <Rect name="list" width="200" height="100">
              <ScrollComponent content="rows"/>
              <Rect name="rows" top="0" height="300">
                <UiScrollView/>
                <Rect name="near" top="0" height="100"><PanelItem/><Heavy/></Rect>
                <Rect name="far" top="200" height="100"><PanelItem/><Heavy/></Rect>
              </Rect>
            </Rect>
            """);
        game.Driver.Step();
        Assert.Equal((true, false), (IsLoaded("near"), IsLoaded("far")));
        // Position 0 is the bottom of the list, where the far row lies; the near one, now out of
        // sight, has to release its content.
        game.Stage.Find<ScrollComponent>()!.VerticalPosition = 0;
        game.Driver.Step();
        game.Driver.Step();
        Assert.Equal((false, true), (IsLoaded("near"), IsLoaded("far")));

        bool IsLoaded(string name) => game.Stage.Find(name)!.Get<Heavy>()!.IsLoaded;
    }

    private static TestUi Show(string template)
    {
        // The TestUi comes first, since it supplies the template that Instantiate looks for.
        var game = new TestUi(("Prefabs/Shown", template));
        Root.Instance.Res.Instantiate("Prefabs/Shown").SetParent(game.Manager.Env.SceneCanvas.BottomPanel.Object, keepWorldPlace: false);
        game.Driver.Step();
        return game;
    }
}

/// <summary>Stands for what a row had better not build before it is seen.</summary>
public sealed class Heavy : Component, IDynamicContent
{
    /// <summary>
    /// Changed by Load and Release alone, so it tells which of the two the list called last.
    /// </summary>
    public bool IsLoaded { get; private set; }

    public void Load(object? data) => IsLoaded = true;

    public void Release() => IsLoaded = false;
}
