using Ostrel.Frame.Ui.MainFrame;
using Ostrel.Frame.Ui.Widgets;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Logic.Player;

namespace Ostrel.Frame.Ui;

/// <summary>
/// Owns the user interface: its canvas, its windows, its events and the controllers of what is on screen. It changes the
/// scenes and covers the screen meanwhile.
/// </summary>
public sealed partial class UiManager : BehaviourBase, IUiManager, IComponentResolver
{
    private double refreshCountdownTimer;
    private long backKeyFrame = -1;
    private bool isInitialized;
    private WindowManager windows = null!;

    /// <summary>The screen is covered.</summary>
    public event Action? OnTransitionInFinished;

    /// <summary>The cover is gone.</summary>
    public event Action? OnTransitionOutFinished;

    /// <summary>A load has been accepted: the scene's name, its data, and whether the screen is covered meanwhile.</summary>
    public event Action<string, object?, bool>? LevelSceneCalledAction;

    /// <summary>The scene is about to be left.</summary>
    public event Action? OnPreloadScene;

    /// <summary>Once a second, for every countdown on screen.</summary>
    public event Action? OnTimerTick;

    public IWindowManager WindowManager => Context.WindowManager;

    public Environment Env { get; private set; } = null!;

    public SceneState? CurrentSceneState { get; private set; }

    public IEventDispatcher EventDispatcher { get; private set; } = null!;

    /// <summary>The main frame and the scene's user interface.</summary>
    public List<Controller> Controllers { get; } = [];

    public UiState UiState { get; } = new();

    public ResourceLists Resources => Config.Resources;

    public UiConfig Config { get; private set; } = null!;

    public UiContext Context { get; private set; } = null!;

    /// <summary>None until the player is known.</summary>
    public ITutorial? Tutorial { get; set; }

    /// <summary>None until <see cref="DoPostInit"/>.</summary>
    public MainFrameController? MainFrame => GetController<MainFrameController>();

    /// <summary>The section in which the menu begins.</summary>
    public static string HomeSection =>
        Root.Instance.Experimentation.Passes(Experimentation.LandingScreen) ? ObjectNames.MainFrame.Landing : ObjectNames.MainFrame.Battle;

    /// <summary>Decides who may open a window by itself.</summary>
    public WindowTurns Turns { get; private set; } = null!;

    /// <summary>Asks the server when something is due; see <see cref="Countdown"/>.</summary>
    public DueTimes DueTimes { get; private set; } = null!;

    internal WindowQueue Messages { get; private set; } = null!;

    public WindowQueue Chests { get; private set; } = null!;

    /// <summary>For gems that the player has taken.</summary>
    public WindowQueue Thanks { get; private set; } = null!;

    private NetActionLoading Overlay => Env.SceneCanvas.NetActionLoading;

    public void Init(UiConfig config)
    {
        var root = Root.Instance;
        Config = config;
        EventDispatcher = new EventDispatcher(Stage.Log);
        Context = new UiContext
        {
            TextManager = root.Text,
            ResourceManager = root.Res,
            SoundManager = root.Sound,
            ComponentResolver = this,
            Log = Logging.Get("default"),
        };
        Context.Factory = new UiFactory(Context, config.CompFactories);
        Env = new Environment(Context.Factory.Create<SceneCanvas>("SceneCanvas")!);
        Env.SceneCanvas.Object.KeepAcrossScenes = true;

        windows = new SceneObject(Stage, "WindowManager", Object).Add<WindowManager>();
        windows.Init(this, config);
        Context.WindowManager = windows;
        Messages = new WindowQueue(KXUiConfig.Window.MessageWindow, windows, EventDispatcher);
        Chests = new WindowQueue(KXUiConfig.Window.ChestRewardWindow, windows, EventDispatcher);
        Thanks = new WindowQueue(KXUiConfig.Window.ShopGemsThxWindow, windows, EventDispatcher);
        Turns = new WindowTurns(() => IsQuiet() && Tutorial?.GetActualTutorialStep().Length is null or 0);
        DueTimes = new DueTimes(() => Context.User.Actions.Refresh(), () => Clock.UnixMilliseconds);
        LevelSceneCalledAction += (scene, data, withTransition) => UiState.OnSceneOpen(new UiState.Scene(scene, data, withTransition));
        windows.ActionOpenWindowCalled += (name, param, addBG, toFrontLayer) => UiState.OnWindowOpen(new UiState.Window(name, param, addBG, toFrontLayer));
        windows.ActionCloseWindowCalled += UiState.OnWindowClose;
        root.Localizator.OnTextsChanged += RefreshTexts;
        isInitialized = true;
    }

    /// <summary>The player is known from now on.</summary>
    public void OnBootFinished(IUser user) => Context.User = user;

    public void DoPostInit()
    {
        var frame = Context.Factory.Create<MainFrameController>("")!;
        frame.InjectUiContext(Context);
        frame.View.SetParent(Env.SceneCanvas.MiddlePanel);
        if (HomeSection == ObjectNames.MainFrame.Battle) frame.BeginAtMap();
        frame.Set(Config.MainFrameHandler, Config.MainFrameContentFactory);
        Controllers.Add(frame);
    }

    public string CurrentScene() => Stage.SceneName;

    public T? GetController<T>() where T : Controller => Controllers.OfType<T>().FirstOrDefault();

    public Controller? GetController(string name) => Controllers.Find(controller => controller.Name == name);

    public bool IsComponentActive(SceneObject? go, bool ignoreTutorial)
    {
        if (!isInitialized || !go.Alive() || !go.IsActive || !Stage.Pointers.Enabled) return false;
        var front = FrontWindow();
        if (Context.User is not null && (IsCovered(front) || (!ignoreTutorial && Tutorial?.GetActualTutorialStep().Length > 0))) return false;
        if (front is not null) return Holds(front.Object);
        if (MainFrame is { } frame && Holds(frame.Object)) return true;
        return GetController<UiSceneController>() is { } scene && Holds(scene.Object);

        bool Holds(SceneObject part)
        {
            // What a canvas hides, such as the sections that are closed, stays active.
            for (var at = go; at is not null && at.Get<Canvas>() is null or { Enabled: true }; at = at.Parent)
            {
                if (at == part) return true;
            }

            return false;
        }
    }

    /// <summary>Messages lie above the cover, as when a request waits for the player to try again.</summary>
    private bool IsCovered(WindowController? front) =>
        Overlay.IsActive && (front is null || front.Get<Canvas>()!.PointerPriority <= Overlay.Get<Canvas>()!.PointerPriority);

    /// <summary>What the player sees in front: a message stays above windows that were opened later.</summary>
    private WindowController? FrontWindow()
    {
        WindowController? front = null;
        for (var i = 0; i < WindowManager.GetVisibleWindowsCount(); i++)
        {
            var window = WindowManager.GetWindow(i);
            if (!window.Get<Canvas>()!.Enabled) continue;
            if (front is null || PriorityOf(window) >= PriorityOf(front)) front = window;
        }

        return front;

        static int PriorityOf(WindowController window) => window.Get<Canvas>()!.PointerPriority;
    }

    public bool TakeBackKey()
    {
        if (backKeyFrame == Clock.Frame) return false;
        backKeyFrame = Clock.Frame;
        return true;
    }

    public void ShowMainFrame(string mainFrameSection)
    {
        if (MainFrame is not { } frame) return;
        frame.Object.ActiveSelf = true;
        frame.SetButtonActive(mainFrameSection);
    }

    public void HideMainFrame()
    {
        if (MainFrame is not { } frame) return;
        frame.DeselectButtons();
        frame.Object.ActiveSelf = false;
    }

    /// <summary>Gives the object a canvas of its own with its own place in the sorting order.</summary>
    public static Canvas InsertCanvas(SceneObject obj)
    {
        var canvas = obj.GetOrAdd<Canvas>();
        canvas.OverrideSorting = true;
        canvas.SortingLayer = DrawLayer.UI;
        return canvas;
    }

    public int GetPixelDragThreshold() => Stage.Pointers.DragThreshold;

    public void SetPixelDragThreshold(int threshold) => Stage.Pointers.DragThreshold = threshold;

    public void ShowNetActionLoading(bool invisibleMode = false, string? owner = null, bool useDelay = false) =>
        Overlay.Show(invisibleMode, owner, useDelay ? NetActionLoading.LongDelay : 0);

    public void HideNetActionLoading(string? owner = null) => Overlay.Hide(owner);

    public void ShowRVLoading(Action onLoadAction, RectTransform onTopOfTransform, Action? onGivenUp = null) => Env.SceneCanvas.RVLoading.Run(onLoadAction, onTopOfTransform, onGivenUp);

    /// <summary>Everything that shows a text shows it anew.</summary>
    private void RefreshTexts(string locale)
    {
        foreach (var top in Stage.Top)
        {
            foreach (var text in top.AllInChildren<TextExt>(includeInactive: true)) text.Refresh(Context.TextManager);
        }

        var controllers = Env.SceneCanvas.Object.AllInChildren<Controller>(includeInactive: true);
        Event.Send(Types.LanguageChanged, locale);
        foreach (var controller in controllers) controller.LanguageChanged(locale);
    }

    /// <summary>The player is on the map, and nothing else wants his attention.</summary>
    private bool IsQuiet() =>
        CurrentScene() == KXUiConfig.Scene.Map && !IsLoadingScene && Stage.Pointers.Enabled && !Overlay.IsActive && WindowManager.GetWindowsCount() == 0;

    protected override void OnUpdate()
    {
        if (isInitialized) Turns.Update();
        if (Clock.Time <= refreshCountdownTimer) return;
        refreshCountdownTimer = Clock.Time + 1;
        OnTimerTick.Raise();
        if (isInitialized) DueTimes.Tick();
    }

    protected override void OnDestroyed()
    {
        if (isInitialized) Env.SceneCanvas.Object.Destroy();
    }

    public sealed record Environment(SceneCanvas SceneCanvas);
}
