using System.Diagnostics.CodeAnalysis;

namespace Ostrel.Frame.Ui.Windows;

/// <summary>
/// The stack of open windows. Windows go by their names, those of <see cref="KXUiConfig.Window"/>; the one opened last is
/// on top, takes the touches and hears the back key.
/// </summary>
public interface IWindowManager
{
    /// <summary>Told of every window that is about to open (name, parameter, dimmer, front layer) or close.</summary>
    event Action<string, object?, bool, bool>? ActionOpenWindowCalled;

    event Action<string>? ActionCloseWindowCalled;

    /// <summary>Opens a window; null when it is open, closing or waiting already, or when there is no such window.</summary>
    /// <param name="name">Its name, which is that of its template.</param>
    /// <param name="param">What it is to show: the record that its controller reads.</param>
    /// <param name="addBG">Dims what is behind it.</param>
    /// <param name="toFrontLayer">Puts it above everything, covers and loading screens too.</param>
    /// <param name="skipAnim">It stands there at once.</param>
    WindowController? OpenWindow(string name, object? param = null, bool addBG = true, bool toFrontLayer = false, bool skipAnim = false);

    /// <summary>Closes an open window; no other is touched.</summary>
    void CloseWindow(string name, bool immediately = false);

    /// <summary>Closes all from the top down. Those named stay open, but switched off.</summary>
    void CloseAllWindows(IReadOnlyCollection<string>? ignoreWindows = null);

    bool IsOpen(string name);

    /// <summary>The top window.</summary>
    WindowController? GetActualWindow();

    WindowController? GetWindow(string windowName);

    /// <summary>0 is the one opened first.</summary>
    WindowController GetWindow(int index);

    /// <summary>Open and closing ones.</summary>
    int GetWindowsCount();

    int GetVisibleWindowsCount();

    /// <summary>The sorting order of the uppermost window that is not on the front layer; 0 without one.</summary>
    int GetLastWindowCanvasOrder();

    /// <summary>Whether no window of that name is open, closing or waiting.</summary>
    bool CanOpenWindow(string windowName);

    bool ExistsFullScreenWindow([NotNullWhen(true)] out WindowController? window);

    /// <summary>Switches an open window off, so that it is neither seen nor touched, or on again.</summary>
    void SetWindowActive(string windowName, bool state);
}

public interface IPreOpenWindowChecker
{
    bool CanOpenWindow(string windowId, object? param);
}
