using System.Numerics;
using Ostrel.Engine.Input;
using Ostrel.Engine.Scenes;
using Raylib_cs;

namespace Ostrel.Engine.Graphics;

/// <summary>The window that shows a stage, and its loop: one step of the stage for each picture, 60 a second.</summary>
public sealed class Window : IDisposable
{
    /// <summary>In place of a black flash while the first scene is read.</summary>
    private static readonly Raylib_cs.Color BeforeFirstFrame = new(107, 84, 192);

    private readonly Stage stage;
    private bool isMinimised;

    public Window(Stage stage, string title, int width = 1280, int height = 720)
    {
        this.stage = stage;
        NativeHeap.GiveLargeBlocksBack();
        stage.Painter.OpenWindow();
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow);
        Raylib.InitWindow(width, height, title);
        Raylib.SetWindowMinSize(640, 360);
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetTargetFPS(60);
        Raylib.BeginDrawing();
        Raylib.ClearBackground(BeforeFirstFrame);
        Raylib.EndDrawing();
        Rlgl.DisableBackfaceCulling();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        stage.Controls.Device = new WindowInput();
        stage.TakeThread();
    }

    public Stage Stage => stage;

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
        if (Raylib.IsWindowMinimized() != isMinimised) stage.Pause(isMinimised = !isMinimised);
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
