using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Frame.Ui.Windows;

namespace Ostrel.Frame.Ui;

/// <summary>Lifts the player's values above the windows, and hides the section under them.</summary>
public static class UiUtils
{
    private const int AboveWindow = 100;

    private static MainFrameController? Frame => Root.Instance.UiManager.MainFrame;

    /// <summary>The player's values stay above this window until they are released or it has gone.</summary>
    public static void AcquireHud(WindowController window)
    {
        window.HoldsHud = true;
        if (Frame is not { HudController: { } hud } frame) return;
        hud.Object.SetParent(frame.Object.Parent, keepWorldPlace: false);
        Lift(hud, window);
    }

    public static void ReleaseHud(WindowController window)
    {
        window.HoldsHud = false;
        LowerHud();
    }

    /// <summary>Back into the main frame, or above the next open window that wants them in sight.</summary>
    internal static void LowerHud()
    {
        if (Frame is not { HudController: { } hud } frame) return;
        hud.Object.SetParent(frame.Object, keepWorldPlace: false);
        var windows = Root.Instance.UiManager.WindowManager;
        for (var i = windows.GetVisibleWindowsCount() - 1; i >= 0; i--)
        {
            if (!windows.GetWindow(i).HoldsHud) continue;
            Lift(hud, windows.GetWindow(i));
            return;
        }

        hud.ShowPlayer(true);
        if (hud.Get<Canvas>() is { } canvas) (canvas.OverrideSorting, canvas.PointerPriority) = (false, 0);
    }

    public static void DisableCurrentMainFrame()
    {
        if (Frame is { } frame && frame.GetMiddleContent() is { } section) frame.DisableMiddleContentObjects(section);
    }

    public static void EnableCurrentMainFrame()
    {
        if (Frame is { } frame && frame.GetMiddleContent() is { } section) frame.EnableMiddleContentObjects(section);
    }

    private static void Lift(MainFrameHudController hud, WindowController window)
    {
        hud.ShowPlayer(!window.IntroducesPlayer);
        var canvas = UiManager.InsertCanvas(hud.Object);
        canvas.SortingOrder = canvas.PointerPriority = window.Get<Canvas>()!.SortingOrder + AboveWindow;
    }
}
