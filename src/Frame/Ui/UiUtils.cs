using Ostrel.Engine.Graphics;
using Ostrel.Frame.Core;
using Ostrel.Frame.Ui.MainFrame;

namespace Ostrel.Frame.Ui;

/// <summary>Lifts the player's values above the windows, and hides the section under them.</summary>
public static class UiUtils
{
    private const int AboveWindow = 100;

    private static MainFrameController? Frame => Root.Instance.UiManager.MainFrame;

    public static void AcquireHud()
    {
        if (Frame is not { HudController: { } hud } frame) return;
        hud.Object.SetParent(frame.Object.Parent, keepWorldPlace: false);
        Lift(hud);
    }

    /// <summary>Back into the main frame, or above the window that is still open.</summary>
    public static void ReleaseHud(bool toBaseLayer = false)
    {
        if (Frame is not { HudController: { } hud } frame) return;
        hud.Object.SetParent(frame.Object, keepWorldPlace: false);
        if (!toBaseLayer && Root.Instance.UiManager.WindowManager.GetLastWindowCanvasOrder() > 0) Lift(hud);
        else if (hud.Get<Canvas>() is { } canvas) (canvas.OverrideSorting, canvas.PointerPriority) = (false, 0);
    }

    public static void DisableCurrentMainFrame()
    {
        if (Frame is { } frame && frame.GetMiddleContent() is { } section) frame.DisableMiddleContentObjects(section);
    }

    public static void EnableCurrentMainFrame()
    {
        if (Frame is { } frame && frame.GetMiddleContent() is { } section) frame.EnableMiddleContentObjects(section);
    }

    private static void Lift(MainFrameHudController hud)
    {
        var canvas = UiManager.InsertCanvas(hud.Object);
        canvas.SortingOrder = canvas.PointerPriority = Root.Instance.UiManager.WindowManager.GetLastWindowCanvasOrder() + AboveWindow;
    }
}
