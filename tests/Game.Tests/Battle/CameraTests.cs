/*
 * Checks how the battle camera moves, zooms and turns within the limits of the lane, and how
 * touches, the wheel and timed moves drive it. xUnit makes a new instance for each test, so the
 * constructor's camera, limits and layer start afresh. Zoom is half the height of the view: a
 * smaller number is closer, so ZoomMin, the widest view, is normally the larger number. Tests act
 * on the BattleCam directly or through CameraController and BattleEnvHandler, and call Step or
 * Update where time has to pass or the layers have to follow.
 */
using Ostrel.Game.Battle.Cameras;
using Ostrel.Game.Battle.Field.Scenery;

namespace Ostrel.Game.Tests.Battle;

public class CameraTests
{
    private readonly Stage stage = TestStage.Create();
    private readonly List<string> limitsReached = [];
    private readonly ParallaxLayer far;
    private readonly BattleCam camera;

    /// <summary>
    /// The layer stands in the stage before the BattleCam is built, and is not handed to it. The
    /// limits take the camera itself, so they can only be set once it exists.
    /// </summary>
    public CameraTests()
    {
        // 16 units wide and 9 high, over a lane of 20 with 2 more at each end.
        far = Layer(ParallaxLayer.OrderType.Bg3, speed: 0.5f);
        var main = new SceneObject(stage, "MainCamera").Add<Camera>();
        main.HalfHeight = 4.5f;
        camera = new BattleCam(main) { CameraZoomLineInWorldTransform = At(0, -2) };
        camera.Limits = new CameraLimits(camera, At(-10, 0), 2, At(10, 0), 2, zoomMax: 3);
        camera.ZoomLimitReached += limitsReached.Add;
    }

    [Fact]
    public void The_view_stays_over_the_lane()
    {
        // With its margins the lane spans -12 to 12 and half the view is 8, so the centre is held
        // between -4 and 4. Y is left at 5.
        camera.Shift(new Vector3(-100, 5, 0), useLimits: true);
        Assert.Equal(new Vector3(-4, 5, 0), camera.Position);
        camera.SetPosition(new Vector3(100, 0, 0), useLimits: true);
        Assert.Equal(4, camera.Position.X, 3);
        Assert.True(camera.IsCameraRight);
        camera.SetPosition(new Vector3(100, 0, 0), useLimits: false);
        Assert.Equal(100, camera.Position.X);
    }

    [Fact]
    public void Zooming_ends_at_its_limits_says_so_and_keeps_the_lane_where_it_is()
    {
        var height = camera.ViewportCoord(new Vector3(0, -2, 0)).Y;
        // The widest view is 24 units across. A width of 16 goes with a zoom of 4.5, so 24 goes
        // with 6.75, and the camera has to shift in Y to keep the line at -2 on the same screen
        // height.
        camera.ZoomBy(100, useLimits: true);
        Assert.Equal(24 / 16f * 4.5f, camera.Zoom, 3);
        Assert.Equal(height, camera.ViewportCoord(new Vector3(0, -2, 0)).Y, 3);

        // The whole lane is seen: there is nowhere to go.
        camera.SetPosition(new Vector3(3, 0, 0), useLimits: true);
        Assert.Equal(0, camera.Position.X, 3);

        camera.SetZoom(1, useLimits: true);
        // The camera already stands at 3, the closest zoom, so this second call must not report
        // "max" again.
        camera.SetZoom(1, useLimits: true);
        Assert.Equal(3, camera.Zoom);
        Assert.Equal(["min", "max"], limitsReached);
    }

    [Theory]
    [InlineData(1024, 768)]
    [InlineData(2560, 1080)]
    public void In_a_window_of_any_shape_the_lane_begins_at_the_same_height(float width, float height)
    {
        var line = new Vector3(0, -2, 0);
        var before = camera.ViewportCoord(line).Y;
        stage.ScreenSize = new Vector2(width, height);
        // Puts the camera out of place, so that Reset has something to undo before the zoom is
        // clamped to its widest.
        camera.SetPosition(new Vector3(3, 7, 0), useLimits: false);
        camera.Reset();
        camera.SetZoom(100, useLimits: true);
        Assert.Equal(before, camera.ViewportCoord(line).Y, 3);
    }

    [Fact]
    public void Zooming_about_a_point_keeps_it_on_the_screen()
    {
        var point = new Vector3(3, -2, 0);
        var before = camera.ViewportCoord(point);
        // The point is 3/16 of the view's width right of the centre. At a zoom of 3.5 the view is
        // about 12.44 wide, so the camera must go to an X of about 0.67, which the limits allow.
        camera.ZoomBy(-1, point, useLimits: true);
        Assert.Equal(before.X, camera.ViewportCoord(point).X, 3);
    }

    [Fact]
    public void A_custom_range_limits_the_widest_view()
    {
        (camera.Limits.UseCustomMinZoom, camera.Limits.CustomMinZoomValue) = (true, 16);
        // The custom value is a width, not a zoom: 16 units across is 4.5 in this window, where
        // the lane alone would allow 6.75.
        Assert.Equal(4.5f, camera.Limits.ZoomMin, 3);
        // The closest zoom is now wider than the widest one, 4.5. When the two contradict each
        // other the widest view wins, so no more of the lane is shown.
        camera.Limits.ZoomMax = 6;
        Assert.Equal(4.5f, camera.Limits.ClampCameraZoom(1), 3);
    }

    [Fact]
    public void A_wider_window_shows_no_more_of_the_lane_than_may_be_seen()
    {
        camera.ZoomBy(100, useLimits: true);
        // This window is twice as wide for its height, so a zoom of 6.75 would show 48 units.
        // Update has to bring that back to 24.
        stage.ScreenSize = new Vector2(1280, 360);
        camera.Update();
        Assert.Equal(24, camera.Size.X, 3);
        Assert.Equal(0, camera.Position.X, 3);
    }

    [Fact]
    public void Layers_follow_the_camera_by_their_speed_and_zoom_by_their_own_measure()
    {
        camera.Shift(new Vector3(2, 0, 0), useLimits: true);
        camera.Update();
        Assert.Equal(1, far.Container.Position.X, 3);

        // Half the camera's zoom: the layer is seen as by a camera of half height 4 while the camera's is 3.5.
        camera.ZoomBy(-1, useLimits: true);
        camera.Update();
        // The camera went from 4.5 to 3.5, the layer's measure only from 4.5 to 4.
        Assert.Equal(3.5f / 4, far.Container.LocalScale.X, 3);

        camera.ParallaxShiftEnabled = false;
        var place = far.Position;
        camera.Shift(new Vector3(-1, 0, 0), useLimits: true);
        Assert.Equal(place, far.Position);
    }

    [Fact]
    public void Timed_moves_end_where_they_should_and_those_without_time_are_done_at_once()
    {
        var controller = new CameraController(camera);
        var ended = 0;
        // With no time to take there is no running move to return, and onComplete has been called
        // by the time Zoom returns.
        Assert.Null(controller.Zoom(4, 0, useLimits: true, onComplete: () => ended++));
        Assert.Equal((4, 1), (camera.Zoom, ended));

        camera.SetRotation(10);
        // The angle is added to the present one: 10 + 90 ends at 100.
        controller.Rotate(90, 1, () => ended++);
        controller.Move(new Vector3(50, 0, 0), 0.5f, useLimits: true, () => ended++);
        // The steps must outlast the longer move, which takes one second.
        for (var i = 0; i < 70; i++) stage.Step();
        Assert.Equal(100, camera.Rotation, 2);
        Assert.Equal(camera.Limits.XMax, camera.Position.X, 3);
        Assert.Equal(3, ended);
    }

    [Fact]
    public void A_flick_glides_on_and_dies_away()
    {
        stage.Step();
        var handler = new BattleEnvHandler(camera, static () => false) { CanSwipe = true };
        // Dragging to the left takes the camera to the right.
        Drag(handler, to: -200);
        Assert.True(camera.Position.X > 0);
        Assert.InRange(handler.CameraSpeed, 0.01f, 2);
        var start = camera.Position.X;
        for (var i = 0; i < 60; i++)
        {
            // The glide goes on in the handler's Update, after each step of the stage. Sixty
            // rounds must bring the speed to exactly 0, not just near it.
            stage.Step();
            handler.Update();
        }

        Assert.True(camera.Position.X > start);
        Assert.Equal(0, handler.CameraSpeed);

        handler.CanSwipe = false;
        var place = camera.Position;
        Drag(handler, to: 300);
        Assert.Equal((place, 0), (camera.Position, handler.CameraSpeed));
    }

    [Fact]
    public void The_wheel_comes_closer_to_what_is_under_the_pointer()
    {
        var isPlaying = true;
        var handler = new BattleEnvHandler(camera, () => !isPlaying) { CanZoom = true };
        var pointer = new Vector2(1000, 300);
        var place = camera.Main.ToWorld(pointer).X;
        // -50 on the wheel takes 0.5 off the zoom, from 4.5 to 4.
        handler.OnZoom(-50, pointer);
        Assert.Equal((4, place), (camera.Zoom, camera.Main.ToWorld(pointer).X));

        // The function given to the handler now returns true, which makes it ignore the wheel.
        isPlaying = false;
        handler.OnZoom(-50, pointer);
        Assert.Equal(4, camera.Zoom);
    }

    /// <summary>
    /// Moves the first finger in five equal steps while a second one rests, then lifts the second
    /// before the first. The loop ends only when x equals the target exactly, so a fifth of it must
    /// add up without rounding: -200 goes by -40, 300 by 60.
    /// </summary>
    private void Drag(BattleEnvHandler handler, float to)
    {
        handler.OnTouchDown(Vector2.Zero, 0);
        handler.OnTouchDown(Vector2.Zero, 1);
        for (var x = 0f; x != to; x += to / 5)
        {
            stage.Step();
            handler.OnTouchMove(new Vector2(x + to / 5, 0), new Vector2(to / 5, 3), 0);
        }

        handler.OnTouchUp(Vector2.Zero, 1);
        handler.OnTouchUp(new Vector2(to, 0), 0);
    }

    private Transform At(float x, float y)
    {
        var thing = new SceneObject(stage, "Place");
        thing.Transform.SetPositionX(x);
        thing.Transform.SetPositionY(y);
        return thing.Transform;
    }

    private ParallaxLayer Layer(ParallaxLayer.OrderType order, float speed)
    {
        var thing = new SceneObject(stage, $"{order}");
        var layer = thing.Add<ParallaxLayer>();
        (layer.Order, layer.Speed) = (order, speed);
        return layer;
    }
}
