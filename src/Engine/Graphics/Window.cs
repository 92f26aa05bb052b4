using System.Numerics;
using Ostrel.Engine.Input;
using Ostrel.Engine.Scenes;
using Raylib_cs;

namespace Ostrel.Engine.Graphics;

/// <summary>The window that shows a stage, and its loop: one step of the stage for each picture, 60 a second.</summary>
public sealed class Window : IDisposable
{
    private const int FrameRate = 60;
    private const int UnseenFrameRate = 10;

    /// <summary>In place of a black flash while the first scene is read.</summary>
    private static readonly Raylib_cs.Color BeforeFirstFrame = new(107, 84, 192);

    private readonly Stage stage;
    private bool isMinimised;

    public Window(Stage stage, string title, int width = 1280, int height = 720)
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
        Raylib.SetTargetFPS(FrameRate);
        Raylib.BeginDrawing();
        Raylib.ClearBackground(BeforeFirstFrame);
        Raylib.EndDrawing();
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        stage.Controls.Device = new WindowInput();
        stage.TakeThread();
    }

    public Stage Stage => stage;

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
            Raylib.SetTargetFPS(isMinimised ? UnseenFrameRate : FrameRate);
            stage.Pause(isMinimised);
        }

        var (width, height) = (Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        if (width > 0 && height > 0) stage.ScreenSize = new Vector2(width, height);
        Raylib.BeginDrawing();
        stage.Step(Raylib.GetFrameTime());
        Raylib.EndDrawing();
    }

    public void Dispose()
    {
        stage.Painter.CloseWindow();
        Shader.ForgetAll();
        Raylib.CloseWindow();
    }
}
