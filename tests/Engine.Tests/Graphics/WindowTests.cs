/*
 * Draws small scenes in a real window and judges them by the colour of single pixels or by whether
 * the painter has drawn at all. Each test gets its own stage, content folder and window, as the
 * test runner makes a new instance for it. Show puts a sprite on the stage, Frame runs the window
 * until a picture is saved, and Seen names the colour in its middle. Tests that use the window
 * must first skip themselves where there is no display, because the window is null there. The two
 * theories only call static methods and run anywhere.
 */
using System.Numerics;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using SkiaSharp;
using Raylib = Raylib_cs.Raylib;

namespace Ostrel.Engine.Tests.Graphics;

/// <summary>Looks at pictures of real frames; needs a display, which .ci/run provides.</summary>
public sealed class WindowTests : IDisposable
{
    /// <summary>
    /// The broken file ends in the middle of an element, so it cannot be parsed. The edge file is a
    /// red square of 30 with a green middle of 10, which tells border from inside by colour.
    /// </summary>
    private readonly TempContent content = new(
        ("Sprites/red.svg", Square("#FF0000")),
        ("Sprites/blue.svg", Square("#0000FF")),
        ("Sprites/broken.svg", """<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><rect"""),
        ("Sprites/edge.svg", """
            <svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 30 30" data-slice="10 10 10 10"><rect width="30" height="30" fill="#FF0000"/><rect x="10" y="10" width="10" height="10" fill="#00FF00"/></svg>
            """));

    private readonly ListLog log = new();
    private readonly Stage stage;
    private readonly NativeWindow? window;

    public WindowTests()
    {
        stage = new Stage(log);
        stage.Painter.UseContent(content.Folder);
        if (HasDisplay) window = new NativeWindow(stage, "test", (640, 360));
    }

    /// <summary>
    /// Outside Linux a display is taken for granted; on Linux one of the two variables must be set
    /// and not empty.
    /// </summary>
    private static bool HasDisplay => !OperatingSystem.IsLinux()
        || Environment.GetEnvironmentVariable("DISPLAY") is { Length: > 0 }
        || Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is { Length: > 0 };

    public void Dispose()
    {
        // The window goes first, while the folder its stage draws from still exists.
        window?.Dispose();
        content.Dispose();
    }

    [Theory]
    [InlineData(1024, 768)]
    [InlineData(1366, 768)]
    [InlineData(3440, 1440)]
    [InlineData(1080, 1920)]
    public void At_first_a_window_leaves_room_for_the_bars_around_it(int width, int height)
    {
        var size = NativeWindow.SizeOn(width, height);
        // The upright screen of 1080 by 1920 is bound by its width: at most 928 wide, which at
        // 16:9 is about 522 high.
        Assert.InRange(size.Width, 640, width * 0.86f);
        Assert.InRange(size.Height, 360, height * 0.86f);
        Assert.Equal(16f / 9, (float)size.Width / size.Height, 0.01f);
    }

    /// <summary>
    /// A picture must last a whole number of screen refreshes, so the rate is the screen's divided
    /// by 1, 2, 3 or 4: 144 / 2 = 72, 165 / 3 = 55, 240 / 4 = 60. A screen that reports 0 is given
    /// 60.
    /// </summary>
    [Theory]
    [InlineData(0, 60)]
    [InlineData(50, 50)]
    [InlineData(75, 75)]
    [InlineData(90, 90)]
    [InlineData(120, 60)]
    [InlineData(144, 72)]
    [InlineData(165, 55)]
    [InlineData(240, 60)]
    public void Every_picture_stays_on_the_screen_equally_long(int screen, float pictures) => Assert.Equal(pictures, NativeWindow.RateOn(screen));

    [Fact]
    public void What_is_seen_follows_camera_layer_order_and_document()
    {
        Assert.SkipUnless(HasDisplay, "there is no display");
        new SceneObject(stage, "camera").Add<Camera>().Background = new Color(0, 1, 0);
        // Both squares lie in the same place, so the middle pixel tells which was drawn last. With
        // equal orders that is the one made later.
        var (first, second) = (Show("red"), Show("blue"));
        Assert.Equal("blue", Seen());
        first.SortingOrder = 1;
        Assert.Equal("red", Seen());
        // The layer outweighs the order within it: red still has the higher SortingOrder, yet blue
        // covers it.
        second.SortingLayer = DrawLayer.AboveUnits;
        Assert.Equal("blue", Seen());
        second.Object.Layer = 3;
        // The mask holds every layer but 3, so this camera no longer sees the blue square.
        stage.Find<Camera>()!.Layers = ~new LayerMask(1u << 3);
        Assert.Equal("red", Seen());
        // A disabled canvas hides the renderer on its own object, which leaves only the
        // background.
        first.Object.Add<Canvas>().Enabled = false;
        Assert.Equal("green", Seen());
    }

    [Fact]
    public void Edges_keep_their_size_and_a_group_fades_as_one_picture()
    {
        Assert.SkipUnless(HasDisplay, "there is no display");
        // Half a height of 180 on a window 360 high makes one unit one pixel, so the sizes below
        // can be read as pixels.
        var camera = new SceneObject(stage, "camera").Add<Camera>();
        (camera.HalfHeight, camera.Background) = (180, new Color(0, 0, 0));
        var panel = new SceneObject(stage, "panel", isRect: true);
        panel.Rect.SizeDelta = new Vector2(400, 200);
        panel.Add(new Image { Sprite = stage.Painter.Sprites.Load("Sprites/edge") });
        new SceneObject(stage, "cover", panel, isRect: true).Add(new Image { Sprite = stage.Painter.Sprites.Load("Sprites/edge") });
        using (var picture = Frame())
        {
            // The panel is 400 wide and begins at pixel 120. Pixel 125 lies in the border of 10
            // and pixel 135 just inside it; stretched without slices, the border would be 133 wide
            // and both would be red.
            Assert.Equal(("red", "green"), (Name(picture.GetPixel(320 - 195, 180)), Name(picture.GetPixel(320 - 185, 180))));
        }

        // Half of 255 over black is about 127. If panel and cover faded one by one, the middle
        // would come to about 191.
        panel.Add<DrawGroup>().Alpha = 0.5f;
        using (var picture = Frame())
        {
            // The cover is opaque within the group: what lies under it must not shine through.
            Assert.InRange(picture.GetPixel(320, 180).Green, 126, 129);
            Assert.InRange(picture.GetPixel(320 - 60, 180).Green, 126, 129);
        }
    }

    [Fact]
    public void Out_of_focus_colours_run_into_each_other_and_into_nothing_else()
    {
        Assert.SkipUnless(HasDisplay, "there is no display");
        var camera = new SceneObject(stage, "camera").Add<Camera>();
        (camera.HalfHeight, camera.Background) = (0.5f, new Color(0, 1, 0));
        var land = new SceneObject(stage, "land");
        var (left, right) = (Show("red"), Show("blue"));
        foreach (var half in (ReadOnlySpan<SpriteRenderer>)[left, right])
        {
            half.Object.SetParent(land);
            half.Transform.LocalScale = new Vector3(2);
        }

        (left.Transform.LocalPosition, right.Transform.LocalPosition) = (new Vector3(-1, 0, 0), new Vector3(1, 0, 0));
        land.Add<DrawGroup>().Blur = 20;
        using var picture = Frame();
        // The seam is at pixel 320. Twenty pixels to either side the colours are pure again, and
        // the corners show none of the green background, so the blur must not draw it in at the
        // edge of the screen.
        Assert.Equal(("red", "blue"), (Name(picture.GetPixel(300, 180)), Name(picture.GetPixel(340, 180))));
        Assert.InRange(picture.GetPixel(320, 180).Red, 60, 195);
        Assert.Equal(("red", "blue"), (Name(picture.GetPixel(0, 0)), Name(picture.GetPixel(639, 359))));
    }

    [Fact]
    public void A_frame_that_looks_like_the_last_one_is_not_drawn_again()
    {
        Assert.SkipUnless(HasDisplay, "there is no display");
        var camera = new SceneObject(stage, "camera").Add<Camera>();
        var square = Show("red");
        // Frames may still be drawn for a while after the square has appeared. The loop below
        // waits for five idle ones in a row, and the limit on the frame number keeps it from
        // running for ever.
        Assert.Equal("red", Seen());
        while (!Drawn(5).SequenceEqual([false, false, false, false, false])) Assert.True(stage.Clock.Frame < 1000);
        square.Color = new Color(1, 1, 1, 0.5f);
        // One change costs one drawn frame; the next must be idle again.
        Assert.Equal([true, false], Drawn(2));
        camera.Background = new Color(0, 1, 0);
        Assert.Equal([true, false], Drawn(2));
        square.Object.ActiveSelf = false;
        Assert.Equal([true, false], Drawn(2));

        // The spread fills the array at once, so the frames run during the call and not when the
        // result is compared.
        bool[] Drawn(int frames) => [.. Enumerable.Range(0, frames).Select(_ =>
        {
            window!.Frame();
            return stage.Painter.HasDrawn;
        })];
    }

    /// <summary>Things that move in steps are seen on time, and a movement as smoothly as ever.</summary>
    [Fact]
    public void A_calm_screen_is_looked_at_less_often_until_something_moves()
    {
        Assert.SkipUnless(HasDisplay, "there is no display");
        new SceneObject(stage, "camera").Add<Camera>();
        var square = Show("red");
        Assert.Equal("red", Seen());
        // Ninety frames without a change let the stage become calm before the counting begins.
        for (var i = 0; i < 90; i++) stage.Step(0.001f);
        // In 30 frames the square moves at frames 0, 10 and 20, so three drawn frames suffice and
        // one more is allowed.
        Assert.InRange(Drawn(30, steps: 10), 3, 4);
        // Now it moves in each frame; up to four may be missed until the full pace is back.
        Assert.InRange(Drawn(30, steps: 1), 26, 30);

        // Count runs the function once for each frame, and it is this that moves the square and
        // steps the stage.
        int Drawn(int frames, int steps) => Enumerable.Range(0, frames).Count(frame =>
        {
            if (frame % steps == 0) square.Transform.LocalPosition += new Vector3(0.01f, 0, 0);
            stage.Step(0.001f);
            return stage.Painter.HasDrawn;
        });
    }

    /// <summary>The same scene must look the same, whether its parts were drawn one after the other or all at once.</summary>
    [Fact]
    public void Where_little_moves_only_that_is_drawn_again()
    {
        Assert.SkipUnless(HasDisplay, "there is no display");
        new SceneObject(stage, "camera").Add<Camera>().Background = new Color(0, 1, 0);
        var (first, second) = (Show("red"), Show("red"));
        (first.Transform.LocalScale, second.Transform.LocalScale) = (new Vector3(0.1f), new Vector3(0.1f));
        // Half transparent, so that a patch painted over its old self would show as a stronger
        // red.
        second.Color = new Color(1, 1, 1, 0.5f);
        // Called only to have the sprites ready before the movement starts; its answer is not
        // needed.
        Seen();
        for (var i = 0; i < 40; i++)
        {
            first.Transform.LocalPosition = new Vector3(MathF.Sin(i) * 2, MathF.Cos(i), 0);
            second.Transform.LocalPosition = new Vector3(MathF.Cos(i * 0.7f) * 2, MathF.Sin(i), 0);
            stage.Step(1 / 60f);
        }

        // Makes sure that the last step could be drawn in parts. Otherwise two whole pictures
        // would be compared, which proves nothing.
        Assert.NotNull(stage.Painter.Batch.FindChanges(stage.ScreenSize));
        // Must come before Frame, which draws the scene anew and so replaces what the steps left
        // on the screen.
        using var parts = BeforeItIsShown();
        using var whole = Frame();
        for (var x = 0; x < whole.Width; x += 3)
        {
            for (var y = 0; y < whole.Height; y += 3) Assert.Equal(whole.GetPixel(x, y), parts.GetPixel(x, y));
        }
    }

    [Fact]
    public void A_picture_within_a_text_is_there_as_soon_as_its_letters()
    {
        Assert.SkipUnless(HasDisplay, "there is no display");
        stage.Painter.UseContent(ContentFolder.OfProgram);
        new SceneObject(stage, "camera").Add<Camera>().Background = new Color(0, 1, 0);
        new SceneObject(stage, "price").Add(new Label { Text = "i<sprite name=\"ico_coins\">i", Size = 200 });
        // The middle of the text is the picture between the two letters, so green there would mean
        // that it is still missing.
        Assert.NotEqual("green", Seen());
    }

    [Fact]
    public void Damaged_pictures_and_caches_are_reported_and_replaced()
    {
        Assert.SkipUnless(HasDisplay, "there is no display");
        var cache = Path.Combine(content.Folder.Root, "cache");
        stage.Painter.CacheIn(cache);
        new SceneObject(stage, "camera").Add<Camera>();
        Show("red");
        Assert.Equal("red", Seen());
        // Ruins what the first frame has put in the cache, so that the next load from it must
        // fail.
        foreach (var file in Directory.GetFiles(cache)) File.WriteAllText(file, "rubbish");

        var later = new Stage(log);
        later.Painter.UseContent(content.Folder);
        Assert.Empty(log.Lines);
        // Taking the content anew and removing the old square makes the picture load once more,
        // now from the ruined file. It must cost one line in the log and still come out red.
        stage.Painter.UseContent(content.Folder);
        stage.Find("red")!.DestroyNow();
        Show("red");
        Assert.Equal("red", Seen());
        Assert.Contains("is damaged and made anew", Assert.Single(log.Lines));

        Show("broken");
        Seen();
        Assert.Contains(log.Lines, static line => line.StartsWith("Sprites/broken", StringComparison.Ordinal));
        log.Lines.Clear();
        // A file stands where the folder should be, so no cache can be made there.
        stage.Painter.CacheIn(Path.Combine(content.Folder.Root, "Sprites/red.svg"));
        Assert.Contains("pictures are not kept in", Assert.Single(log.Lines));
    }

    private static string Square(string color) =>
        $"""<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 100 100"><rect width="100" height="100" fill="{color}"/></svg>""";

    /// <summary>
    /// Allows a little rounding in each channel. Any other colour comes back as its own text, which
    /// then appears in the message of a failed test.
    /// </summary>
    private static string Name(SKColor color) => (color.Red, color.Green, color.Blue) switch
    {
        ( > 250, < 5, < 5) => "red",
        ( < 5, > 250, < 5) => "green",
        ( < 5, < 5, > 250) => "blue",
        _ => color.ToString(),
    };

    /// <summary>
    /// The object bears the name of its sprite, by which a test can find it again.
    /// </summary>
    private SpriteRenderer Show(string name)
    {
        var renderer = new SpriteRenderer { Sprite = stage.Painter.Sprites.Load($"Sprites/{name}") };
        new SceneObject(stage, name).Add(renderer);
        return renderer;
    }

    private string Seen()
    {
        using var picture = Frame();
        return Name(picture.GetPixel(picture.Width / 2, picture.Height / 2));
    }

    /// <summary>
    /// Reads the screen as the last step left it, without running a frame. The image lies in native
    /// memory and must be unloaded by hand; the detour over a file yields the same kind of bitmap
    /// as Frame.
    /// </summary>
    private SKBitmap BeforeItIsShown()
    {
        var file = Path.Combine(content.Folder.Root, "screen.png");
        var screen = Raylib.LoadImageFromScreen();
        Raylib.ExportImage(screen, file);
        Raylib.UnloadImage(screen);
        return SKBitmap.Decode(file);
    }

    /// <summary>A picture of the next frame in which everything is ready.</summary>
    private SKBitmap Frame()
    {
        var file = Path.Combine(content.Folder.Root, "frame.png");
        window!.Frame();
        // This only asks for a picture. Further frames must run until it is no longer wanted, and
        // only then can the file be read.
        stage.Painter.SavePicture(file);
        while (stage.Painter.PictureIsWanted) window.Frame();
        return SKBitmap.Decode(file);
    }
}
