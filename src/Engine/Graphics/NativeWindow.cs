using System.Diagnostics;
using Ostrel.Engine.Input;
using Raylib_cs;

namespace Ostrel.Engine.Graphics;

/// <summary>The window that shows a stage, and its loop: one step of the stage for each picture, about 60 a second, in time with the screen.</summary>
public sealed class NativeWindow : IDisposable
{
    private const int UsualFrameRate = 60;
    private const int UnseenFrameRate = 10;

    /// <summary>How much of the screen the window takes at first: title bar and task bar want their room, too.</summary>
    private const float ShareOfScreen = 0.85f;

    /// <summary>In place of a black flash while the first scene is read.</summary>
    private static readonly Raylib_cs.Color BeforeFirstFrame = new(107, 84, 192);

    private readonly Stage stage;
    private readonly Stopwatch time = Stopwatch.StartNew();
    private TimeSpan frameBegan;
    private TimeSpan dueAt;
    private bool isMinimised;
    private (bool IsInUse, Vector2 Size) followed;
    private float frameRate = UsualFrameRate;

    /// <param name="stage">What it shows.</param>
    /// <param name="title">For its upper edge.</param>
    /// <param name="size">Null for as large as the screen allows.</param>
    /// <param name="icons">Files, one for each size.</param>
    public NativeWindow(Stage stage, string title, (int Width, int Height)? size = null, IEnumerable<string>? icons = null)
    {
        this.stage = stage;
        if (!HasScreen) NoWindow.End("DISPLAY names no screen");
        NativeHeap.GiveLargeBlocksBack();
        stage.Painter.OpenWindow();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);

        // Else the loop would stand still while the window is minimised, deaf to whoever closes it.
        // It is shown once it has its size.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow | ConfigFlags.HiddenWindow);
        NoWindow.Watch();
        Raylib.InitWindow(size?.Width ?? UsualSize.Width, size?.Height ?? UsualSize.Height, title);
        NoWindow.LookAway();
        if (size is null) FitScreen();
        if (icons is not null) WearIcons(icons);
        Raylib.ClearWindowState(ConfigFlags.HiddenWindow);
        Raylib.SetWindowMinSize(640, 360);
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.BeginDrawing();
        Raylib.ClearBackground(BeforeFirstFrame);
        Raylib.EndDrawing();
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        stage.Controls.Device = new WindowInput(stage.Focus);
        stage.TakeThread();
    }

    /// <summary>For which screens are drawn; any other size shows more, or the same larger.</summary>
    public static (int Width, int Height) UsualSize => (1280, 720);

    public Stage Stage => stage;

    /// <summary>Pictures keep time; else there are as many as the machine can draw.</summary>
    public bool IsPaced { get; set; } = true;

    /// <summary>Without one the library below would crash.</summary>
    private static bool HasScreen => !OperatingSystem.IsLinux()
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY"))
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("WAYLAND_DISPLAY"));

    /// <summary>Ends the loop after this frame, as closing the window does.</summary>
    public bool IsClosing { get; set; }

    /// <summary>Shows frames until the player closes the window.</summary>
    public void Run()
    {
        while (!IsClosing)
        {
            Frame();
            IsClosing |= Raylib.WindowShouldClose();
        }

        stage.Quit();
    }

    public void Frame()
    {
        if (Raylib.IsWindowMinimized() != isMinimised)
        {
            isMinimised = !isMinimised;
            stage.Pause(isMinimised);
        }

        var (width, height) = (Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        if (width > 0 && height > 0 && stage.ScreenSize != new Vector2(width, height))
        {
            // A Mac's window that is moved to a screen with finer pixels has more of them, and the library does not notice.
            Rlgl.Viewport(0, 0, width, height);
            stage.ScreenSize = new Vector2(width, height);
        }

        FollowScreen(IsPaced && Raylib.IsWindowFocused());
        var last = frameBegan;
        frameBegan = time.Elapsed;
        stage.Step((float)(frameBegan - last).TotalSeconds);
        if (stage.Painter.HasDrawn) Raylib.SwapScreenBuffer();
        WaitForNext();
        Raylib.PollInputEvents();

        // It fills the whole screen, and gives it back.
        if (stage.Controls.WasPressed(KeyboardKey.F11)) FullScreen.Switch();
    }

    /// <summary>How large the window is at first on a screen, in the shape of the usual size. A screen of just that size is there for the game alone.</summary>
    public static (int Width, int Height) SizeOn(int screenWidth, int screenHeight)
    {
        if ((screenWidth, screenHeight) == UsualSize) return UsualSize;
        var scale = ShareOfScreen * MathF.Min((float)screenWidth / UsualSize.Width, (float)screenHeight / UsualSize.Height);
        return ((int)(scale * UsualSize.Width), (int)(scale * UsualSize.Height));
    }

    /// <summary>How many pictures a second a screen shows evenly: all that it can, or each for equally many of its own. Near 60, and not below 50.</summary>
    /// <param name="screenRate">How often the screen changes in a second; 0 when it does not tell.</param>
    public static float RateOn(int screenRate) => screenRate <= 0 ? UsualFrameRate : (float)screenRate / Math.Max(1, (screenRate + 20) / UsualFrameRate);

    private static void FitScreen()
    {
        var screen = Raylib.GetCurrentMonitor();
        var (screenWidth, screenHeight) = (Raylib.GetMonitorWidth(screen), Raylib.GetMonitorHeight(screen));
        if (screenWidth <= 0 || screenHeight <= 0) return;
        var (width, height) = SizeOn(screenWidth, screenHeight);
        var corner = Raylib.GetMonitorPosition(screen);
        Raylib.SetWindowSize(width, height);
        Raylib.SetWindowPosition((int)corner.X + (screenWidth - width) / 2, (int)corner.Y + (screenHeight - height) / 2);
    }

    /// <summary>The Mac takes the icon from the program's folder.</summary>
    private static unsafe void WearIcons(IEnumerable<string> files)
    {
        if (OperatingSystem.IsMacOS()) return;
        var icons = files.Select(Raylib.LoadImage).Where(static icon => icon.Width > 0).ToArray();
        fixed (Raylib_cs.Image* first = icons) Raylib.SetWindowIcons(first, icons.Length);
        Array.ForEach(icons, Raylib.UnloadImage);
    }

    /// <summary>Pictures change with the screen, and do not tear. Some systems let a window wait for long that nobody sees, so only the one in use does.</summary>
    private void FollowScreen(bool isInUse)
    {
        // With another size it may lie on another screen.
        if (followed == (isInUse, stage.ScreenSize)) return;
        followed = (isInUse, stage.ScreenSize);
        if (!isInUse)
        {
            Raylib.ClearWindowState(ConfigFlags.VSyncHint);
            frameRate = UsualFrameRate;
            return;
        }

        Raylib.SetWindowState(ConfigFlags.VSyncHint);
        var screenRate = Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor());
        frameRate = RateOn(screenRate);

        // The screen sets the pace: whoever sleeps just as long would drift past its pulse, and miss one now and then.
        if (frameRate == screenRate) frameRate++;
    }

    private void WaitForNext()
    {
        if (!IsPaced && !isMinimised) return;
        var rate = isMinimised ? UnseenFrameRate : frameRate;
        dueAt += TimeSpan.FromSeconds(1.0 / rate);
        var left = dueAt - time.Elapsed;
        if (left > TimeSpan.Zero) Thread.Sleep(left);
        else dueAt = time.Elapsed;
    }

    public void Dispose()
    {
        stage.Painter.CloseWindow();
        Shader.ForgetAll();
        Raylib.CloseWindow();
    }
}
