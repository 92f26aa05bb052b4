using System.Diagnostics;
using Ostrel.Engine.Input;
using Raylib_cs;

namespace Ostrel.Engine.Graphics;

/// <summary>The window that shows a stage, and its loop: one step of the stage for each picture, 60 a second.</summary>
public sealed class NativeWindow : IDisposable
{
    private const int UnseenFrameRate = 10;

    /// <summary>In place of a black flash while the first scene is read.</summary>
    private static readonly Raylib_cs.Color BeforeFirstFrame = new(107, 84, 192);

    private readonly Stage stage;
    private readonly Stopwatch time = Stopwatch.StartNew();
    private TimeSpan frameBegan;
    private TimeSpan dueAt;
    private bool isMinimised;

    public NativeWindow(Stage stage, string title, int width = 1280, int height = 720)
    {
        this.stage = stage;
        if (!HasScreen) throw new PlatformNotSupportedException("There is no screen to open a window on; DISPLAY names none.");
        NativeHeap.GiveLargeBlocksBack();
        stage.Painter.OpenWindow();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);

        // Else the loop would stand still while the window is minimised, deaf to whoever closes it.
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow);
        Raylib.InitWindow(width, height, title);
        Raylib.SetWindowMinSize(640, 360);
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.BeginDrawing();
        Raylib.ClearBackground(BeforeFirstFrame);
        Raylib.EndDrawing();
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        stage.Controls.Device = new WindowInput();
        stage.TakeThread();
    }

    public Stage Stage => stage;

    /// <summary>Pictures a second; 0 for as many as the machine can draw.</summary>
    public int FrameRate { get; set; } = 60;

    /// <summary>Without one the library below would crash.</summary>
    private static bool HasScreen => !OperatingSystem.IsLinux()
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY"))
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("WAYLAND_DISPLAY"));

    /// <summary>F11 or Alt+Enter fill the whole screen, and give it back.</summary>
    private static bool AsksForScreen =>
        Raylib.IsKeyPressed(KeyboardKey.F11) || (Raylib.IsKeyPressed(KeyboardKey.Enter) && (Raylib.IsKeyDown(KeyboardKey.LeftAlt) || Raylib.IsKeyDown(KeyboardKey.RightAlt)));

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
        if (width > 0 && height > 0) stage.ScreenSize = new Vector2(width, height);
        var last = frameBegan;
        frameBegan = time.Elapsed;
        stage.Step((float)(frameBegan - last).TotalSeconds);
        if (stage.Painter.HasDrawn) Raylib.SwapScreenBuffer();
        WaitForNext();
        Raylib.PollInputEvents();
        if (AsksForScreen) Raylib.ToggleBorderlessWindowed();
    }

    private void WaitForNext()
    {
        var rate = isMinimised ? UnseenFrameRate : FrameRate;
        if (rate == 0) return;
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
