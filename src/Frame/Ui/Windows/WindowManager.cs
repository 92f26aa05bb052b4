/*
 * Keeps the stack of windows and takes each from creation to its end. OpenWindow prepares a
 * controller, adds it to Windows and shows it, or lets it wait in windowsToOpen while another is
 * closing. CloseWindow moves it to closingWindows, and OnWindowClosed caches or destroys it. The
 * view's OpenFinished and CloseFinished events drive these steps and start the next waiting
 * window, and they may fire inside Open or Close when there is no animation. So the lists must be
 * up to date before either call. One dimmer is shared and moves from window to window.
 */
using System.Diagnostics.CodeAnalysis;
using Ostrel.Frame.Ui.Widgets;

namespace Ostrel.Frame.Ui.Windows;

/// <summary>
/// Opens, stacks and closes windows. While one is closing, the next ones already are on the stack but wait with their
/// opening until it has gone.
/// </summary>
public sealed class WindowManager : BehaviourBase, IWindowManager
{
    /// <summary>
    /// Ordinary windows are stacked in steps: the first gets 2000, the next 2300, then 2600, unless
    /// a controller alters its own order.
    /// </summary>
    private const int FirstOrder = 2000;
    private const int OrderStep = 300;
    private const int FrontOrder = 32100;

    private readonly List<WindowController> closingWindows = [];
    /// <summary>
    /// These are in Windows as well, so they count as open although they have not been shown.
    /// </summary>
    private readonly List<WindowController> windowsToOpen = [];
    private readonly List<WindowController> cachedWindows = [];
    private UiManager uiManager = null!;
    private IPreOpenWindowChecker? preOpenWindowChecker;
    private Action<WindowController>? customWindowInitAction;

    public event Action<string, object?, bool, bool>? ActionOpenWindowCalled;

    public event Action<string>? ActionCloseWindowCalled;

    /// <summary>The open ones, first opened first.</summary>
    public List<WindowController> Windows { get; } = [];

    private WindowBackground Dimmer => uiManager.Env.SceneCanvas.WindowBackground;

    public void Init(UiManager manager, UiConfig config)
    {
        uiManager = manager;
        preOpenWindowChecker = config.PreOpenWindowChecker;
        customWindowInitAction = config.CustomWindowOpenInit;
    }

    public WindowController? OpenWindow(string name, object? param = null, bool addBG = true, bool toFrontLayer = false, bool skipAnim = false)
    {
        // A name that is open, waiting or still closing is refused, so one name stands for at most
        // one window and lookups by name are unambiguous.
        if (preOpenWindowChecker?.CanOpenWindow(name, param) == false || !CanOpenWindow(name)) return null;
        ActionOpenWindowCalled?.Invoke(name, param, addBG, toFrontLayer);
        var controller = TakeCached(name) ?? uiManager.Context.Factory.Create<WindowController>(name);
        if (controller is null) return null;
        try
        {
            Prepare(controller, param, toFrontLayer);
        }
        catch (Exception error)
        {
            // The controller is not in any list yet, so destroying its object is enough.
            uiManager.Context.ResourceManager.DestroySceneObject(controller.Object);
            Stage.Log.Error($"{name} cannot open", error);
            return null;
        }

        Event.Send(Types.WindowOpen, name);
        controller.HasBackground = addBG;
        Windows.Add(controller);
        // Before Show, so that the dimmer already listens when the opening reports its progress.
        if (addBG) Dimmer.Init(controller, isOpen: false);
        if (closingWindows.Count == 0)
        {
            Show(controller, skipAnim);
        }
        else
        {
            windowsToOpen.Add(controller);
            controller.View.Wait();
        }

        return controller;
    }

    public void CloseWindow(string name, bool immediately = false)
    {
        if (GetWindow(name) is not { } controller) return;
        var view = controller.View;

        // One that still waits has not been seen yet; one that is still opening gets its end first.
        if (windowsToOpen.Remove(controller)) immediately = true;
        else view.OnEvent(UiDefs.Triggers.OpenFinished);
        if (!Windows.Contains(controller)) return;
        ActionCloseWindowCalled?.Invoke(name);
        if (view.FullScreen) UiUtils.EnableCurrentMainFrame();
        Windows.Remove(controller);
        Event.Send(Types.WindowClose, name);
        // Must precede view.Close: without an animation OnWindowClosed runs inside that call and
        // takes the controller out again.
        closingWindows.Add(controller);
        // The window has left Windows by now, so the search can only find another one.
        if (Dimmer.Object.Parent == controller.Object) DimBehindOpenWindow();
        controller.Get<Canvas>()!.TakesPointers = false;
        view.Close(immediately);
        if (view.CloseDuration > 0) uiManager.Context.SoundManager.PlaySfx("WindowClose");
    }

    public void CloseAllWindows(IReadOnlyCollection<string>? ignoreWindows = null)
    {
        // Works on a copy, because CloseWindow changes the list.
        foreach (var window in Windows.AsEnumerable().Reverse().ToList())
        {
            if (ignoreWindows?.Contains(window.Name) == true) SetWindowActive(window.Name, false);
            else CloseWindow(window.Name, immediately: !window.Object.IsActive);
        }
    }

    public bool IsOpen(string name) => GetWindow(name) is not null;

    public WindowController? GetActualWindow() => Windows.LastOrDefault();

    public WindowController? GetWindow(string windowName) => Windows.Find(window => window.Name == windowName);

    public WindowController GetWindow(int index) => Windows[index];

    /// <summary>
    /// Waiting windows are in the first number, closing ones in the second.
    /// </summary>
    public int GetWindowsCount() => Windows.Count + closingWindows.Count;

    public int GetVisibleWindowsCount() => Windows.Count;

    public int GetLastWindowCanvasOrder() =>
        Windows.FindLast(static window => window.Get<Canvas>() is { SortingLayer: DrawLayer.UI })?.Get<Canvas>()!.SortingOrder ?? 0;

    public bool CanOpenWindow(string windowName) => !IsOpen(windowName) && !closingWindows.Exists(window => window.Name == windowName);

    public bool ExistsFullScreenWindow([NotNullWhen(true)] out WindowController? window)
    {
        window = Windows.Find(static open => open.View.FullScreen);
        return window is not null;
    }

    public void SetWindowActive(string windowName, bool state)
    {
        if (GetWindow(windowName) is not { } window) return;
        // Only the canvas is switched; the window keeps its place on the stack and still counts as
        // open.
        window.Get<Canvas>()!.Enabled = state;
        if (window.View.FullScreen && state) UiUtils.DisableCurrentMainFrame();
        else if (window.View.FullScreen) UiUtils.EnableCurrentMainFrame();
        if (state) window.OnActive();
    }

    private WindowController? TakeCached(string name)
    {
        var cached = cachedWindows.Find(window => window.Name == name);
        if (cached is null) return null;
        cachedWindows.Remove(cached);
        cached.Object.ActiveSelf = true;
        return cached;
    }

    private void Prepare(WindowController controller, object? param, bool toFrontLayer)
    {
        var view = controller.View;
        view.SetParent(uiManager.Env.SceneCanvas.TopPanel);
        if (view.FullScreen) view.MakeFullscreen();
        // Off until OnWindowOpen, so a tap during the opening does not close it.
        if (view.CloseByTapOutside) controller.Object.GetOrAdd<FullScreenWindowCloser>().SetEnabled(false);
        // Before the controller's Init, since a Show may read its canvas and adjust the order, as
        // MessageController does.
        PutOnStack(controller, toFrontLayer);
        controller.InjectUiContext(uiManager.Context);
        foreach (var button in controller.Object.AllInChildren<CButton>(includeInactive: true)) button.InjectUiContext(uiManager.Context);
        // Handlers that Show adds come before the manager's own, attached below. LowerHud relies
        // on this: it still needs the controller when OnWindowClosed is about to destroy it.
        controller.Init(param);

        // A window that was used before has them still.
        view.OpenFinished -= OnWindowOpen;
        view.OpenFinished += OnWindowOpen;
        view.CloseFinished -= OnWindowClosed;
        view.CloseFinished += OnWindowClosed;
        view.Init(param);
        if (controller.UseCustomInit) customWindowInitAction?.Invoke(controller);
    }

    private void PutOnStack(WindowController controller, bool toFrontLayer)
    {
        var canvas = UiManager.InsertCanvas(controller.Object);
        canvas.Enabled = canvas.TakesPointers = true;
        // The new window is not in Windows yet, so it does not measure itself.
        var last = GetLastWindowCanvasOrder();
        canvas.SortingOrder = toFrontLayer ? FrontOrder : last < 1 ? FirstOrder : last + OrderStep;
        canvas.PointerPriority = canvas.SortingOrder;
        if (!toFrontLayer) return;
        foreach (var inner in controller.Object.AllInChildren<Canvas>()) inner.SortingLayer = DrawLayer.UI_fg;
    }

    private void OnWindowOpen(Window view)
    {
        if (view.FullScreen) UiUtils.DisableCurrentMainFrame();
        view.Get<FullScreenWindowCloser>()?.SetEnabled(true);
        Event.Send(Types.WindowOpenFinished, view.Object.Name);
        OpenNext();
    }

    private void OnWindowClosed(Window view)
    {
        var controller = view.Get<WindowController>()!;
        // First of all, so that CanOpenWindow allows this name again when the event below is
        // heard; WindowQueue depends on it.
        closingWindows.Remove(controller);
        // The dimmer is a child of the window and would be destroyed or switched off with it.
        if (Dimmer.Object.Parent == view.Object) Dimmer.Park(uiManager.Env.SceneCanvas.TopPanel);
        var name = controller.Name;
        if (view.Cache)
        {
            cachedWindows.Add(controller);
            view.Object.ActiveSelf = false;
        }
        else
        {
            uiManager.Context.ResourceManager.DestroySceneObject(view.Object);
        }

        // Whoever hears it may open the window again.
        Event.Send(Types.WindowCloseFinisihed, name);
        OpenNext();
        // Waiting windows are in Windows too, so this is not sent while one is still to come.
        if (Windows.Count == 0) Event.Send(Types.AllWindowsClosed, "");
    }

    private void OpenNext()
    {
        if (windowsToOpen.Count == 0) return;
        var next = windowsToOpen[0];
        // Removed before Show, which may finish at once and come back here through OnWindowOpen.
        windowsToOpen.RemoveAt(0);
        Show(next, skipAnim: false);
    }

    private void Show(WindowController controller, bool skipAnim)
    {
        controller.View.Open(skipAnim);
        // Open has just set the duration; 0 means no clip was started, so there is no sound.
        if (controller.View.OpenDuration > 0) uiManager.Context.SoundManager.PlaySfx("WindowOpen");
    }

    /// <summary>The dimmer belongs to the uppermost open window that asked for it. Without one it goes with the closing window.</summary>
    private void DimBehindOpenWindow()
    {
        if (Windows.FindLast(static window => window.HasBackground) is not { } window) return;
        // A new view's state is Open by default, even while it waits, so the waiting list is asked
        // as well. Otherwise the screen would go dark at once for a window not yet seen.
        Dimmer.Init(window, isOpen: window.View.CurrentState == Window.State.Open && !windowsToOpen.Contains(window));
    }

    /// <summary>Somebody may wait for the end of a window that will go with its scene.</summary>
    internal void FinishClosing()
    {
        // FindAll gives a copy, needed because each end removes its window from closingWindows.
        foreach (var window in closingWindows.FindAll(static window => window.DestroyOnSceneLoad)) window.View.OnEvent(UiDefs.Triggers.CloseFinished);
    }

    /// <summary>Windows go with their scene, unless they are made to stay.</summary>
    internal void LeaveScene()
    {
        FinishClosing();
        // Taken out before the windows are destroyed, so that it outlives the one it lies in.
        Dimmer.Park(uiManager.Env.SceneCanvas.TopPanel);
        // These go without a close: neither CloseFinished nor the close events are raised for
        // them.
        foreach (var window in Windows.FindAll(static window => window.DestroyOnSceneLoad))
        {
            Windows.Remove(window);
            windowsToOpen.Remove(window);
            if (window.View.FullScreen) UiUtils.EnableCurrentMainFrame();
            uiManager.Context.ResourceManager.DestroySceneObject(window.Object);
        }

        DimBehindOpenWindow();
        UiUtils.LowerHud();
        // Waiting windows that stay may have lost the one whose end would have started them. If
        // one is still closing, its end does it.
        if (closingWindows.Count == 0) OpenNext();
    }
}
