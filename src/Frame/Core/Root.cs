using System.Diagnostics;
using Ostrel.Frame.Core.DeepLinks;
using Ostrel.Frame.Net;
using Ostrel.Frame.Net.RealTime;
using Ostrel.Frame.Resources;
using Ostrel.Frame.Ui;
using Ostrel.Frame.Ui.Windows;
using Ostrel.Logic.Definitions.Document;
using Ostrel.Logic.Player;

namespace Ostrel.Frame.Core;

/// <summary>
/// The composition root: builds the game's services in their order and holds them. Screens reach them through
/// <see cref="Instance"/>; whatever decides something gets them through its constructor.
/// </summary>
public sealed class Root : BehaviourBase, ISessionHost
{
    internal const string SoundTable = Paths.SndDir + "UiSoundDefs";

    /// <summary>Seconds after which a player who has put the game away has left a live battle. Until then it goes on without him.</summary>
    private const float AwayFromBattle = 15;

    private static Root? instance;

    private readonly Scheduler scheduler = new();
    private BootLoadingProgress loadingProgress = null!;
    private DelayedCall? leaving;

    /// <summary>What the next root is built from; the program sets it before it loads the first scene.</summary>
    public static GameSetup Setup { get; set; } = null!;

    /// <summary>The only root. Without one, the services are built now, and nothing boots.</summary>
    public static Root Instance => instance ?? new SceneObject(Setup.Templates.Stage, "Root").Add<Root>();

    /// <summary>The logged-in player; there is none until the game has booted.</summary>
    public static IUser User => Instance.UiManager.Context.User;

    /// <summary>True while everything is torn down: whoever is destroyed now leaves the services alone.</summary>
    public static bool IsQuitting { get => field || instance is null; private set; }

    /// <summary>Whoever stands before the game, as the intro does, holds its boot with this until he is done.</summary>
    public static bool CanBoot { get; set; } = true;

    /// <summary>The player is logged in and the definitions are loaded.</summary>
    public bool BootFinished { get; private set; }

    /// <summary>The game ends or begins anew: what the player has edited is sent now or never.</summary>
    public event Action? OnLeaving;

    /// <summary>Everything that follows the login is done too, and the first scene opens.</summary>
    public bool SocialLoginFinished { get; internal set; }

    public DeviceInfo Device { get; } = new();

    public PublicHandler PublicHandler { get; private set; } = null!;

    public ServerController ServerController => Setup.Server;

    public IDataSaver DataSaver { get; private set; } = null!;

    public IScheduler Scheduler => scheduler;

    public Experimentation Experimentation { get; } = new();

    public IFrameUpdater FrameUpdater { get; private set; } = null!;

    public IPersistentData PersistentData { get; } = new PersistentData();

    public IResourceManager Res { get; private set; } = null!;

    public AsyncResourceFactory AsyncFactory { get; private set; } = null!;

    public ISoundManager Sound { get; private set; } = null!;

    public ITextManager Text { get; private set; } = null!;

    public Localizator Localizator { get; private set; } = null!;

    public Session Session { get; private set; } = null!;

    public IOptions GameOptions { get; private set; } = null!;

    public UiManager UiManager { get; private set; } = null!;

    public IAdController AdController { get; set; } = new NoAds();

    public IAppDeepLink DeepLinker { get; } = new AppDeepLinker();

    /// <summary>The shared clock and the scheduler go before whatever reads them in this frame.</summary>
    protected override int UpdateOrder => int.MinValue;

    /// <summary>"Ver. 2.15.11(734)", or "Ver. 2.15.11(734) - Live".</summary>
    public static string GetClientVersionTxt(bool withServerType = false) =>
        $"Ver. {Version_Platform.Version}({Version_Platform.BundleCode}){(withServerType ? $" - {Instance.ServerController.Name}" : "")}";

    /// <summary>Logs the player in and opens the first scene behind the loading screen.</summary>
    public void Boot()
    {
        LevelLoadingVisual.Show(showPrivacyPolicy: true);
        Stage.Find("RestartCanvas")?.Destroy();
        TickLoading();
        Session.BootSequence.Boot();
        StartTask(new PostBootSequence(this).Prepare());
    }

    /// <summary>Moves the loading bar on by one step.</summary>
    public void TickLoading() => loadingProgress.TickLoading();

    public override void Init()
    {
        Object.KeepAcrossScenes = true;
        SystemTime.UpdateFrametime();
        KXDeviceInfoInit.Init(Device);
        PublicHandler = new PublicHandler(() => Session.User);
        DataSaver = new DeviceDataSaver(Setup.DataFolder, ServerController.Prefix);
        FrameUpdater = Add("EndFrameScheduler", new FrameUpdater());
        Res = Add("ResourceManager", new ResourceManager(Setup.Templates, Setup.Content, Setup.DataFolder));
        AsyncFactory = Add("AsyncFactory", new AsyncResourceFactory());
        AsyncFactory.Init(Res, Experimentation);
        Sound = Add("SoundManager", new SoundManager());
        Sound.Init(SoundTable, Res);
        Text = new TextManager(Setup.Content.Root, Setup.DataFolder);
        Localizator = new Localizator(Text, DataSaver, Setup.Language, (language, hash) => Session.Connection.DownloadTexts(language, hash));
        Stage.Painter.Fonts.LineSpacingOf = font => FontSettings.GetFontSettings(font, Res)?.LineSpacing ?? 1;
        var locale = Localizator.InitLocalization();
        Text.Init(locale, DeviceLanguages.Default, TextUtils.GetPrecompiledTextTokens());
        Session = new Session(new SessionSetup
        {
            Server = ServerController,
            Host = this,
            Scheduler = scheduler,
            Saver = DataSaver,
            Experimentation = Experimentation,
            DataFolder = Setup.DataFolder,
            Time = Setup.Time,
            BuiltInWorld = WorldFolder.In(Setup.Content.Root),
        });
        SpeakIn(locale);
        Localizator.OnTextsChanged += SpeakIn;
        Add("PvpServerConnectionQueue", new PvpServerConnectionQueue(Session.PvpServerConnection));
        var options = new Options(DataSaver, Sound);
        options.Init();
        GameOptions = options;
        UiManager = Add("UiManager", new UiManager());
        UiManager.Init(Setup.Ui(Res, Setup.Features.MainFrame));
        loadingProgress = (BootLoadingProgress)Object.Add(new BootLoadingProgress(4, 50, 60, 70, 80, 90, 100));
        Session.BootSequence.OnFinished += OnBootFinished;
        Session.OnNetError += error => UiMessageBox.OpenMessage(
            Text.GetText("STR_WINDOW_ERROR"), error.Message, error.Resume, closeImmediately: true, error.Code, error.IsTriedAgain ? Text.GetText("STR_RETRY") : null);
        Session.OnNewWorldVersion += handling => handling.CancelRestart |= !BootFinished;
        Session.OnUserDesync += OnUserDesync;
        Setup.Features.Register(this);
        Setup.Tools(this);
    }

    /// <summary>Begins the game anew, as after a start of the program.</summary>
    public void Restart()
    {
        var hasPlayed = BootFinished;
        BootFinished = false;
        if (hasPlayed) SendLastRequests();
        Session.Dispose();
        Stage.Post(BeginAnew);
    }

    public void Quit() => Setup.Quit();

    protected override void OnCreated()
    {
        if (instance is not null) return;
        (instance, IsQuitting) = (this, false);
        Init();
    }

    protected override void OnUpdate()
    {
        if (instance != this) return;
        SystemTime.UpdateFrametime();
        scheduler.Update(SystemTime.UtcFrameTime);
    }

    /// <summary>Only while the game was away for good, not when another window has the focus.</summary>
    protected override void OnPaused(bool paused)
    {
        if (paused) Sound.PauseMusic();
        else Sound.UnPauseMusic();
        leaving?.Cancel();
        if (paused && Session.PvpServerConnection.IsConnected) leaving = After(AwayFromBattle, Session.PvpServerConnection.Disconnect);
        if (paused || !BootFinished) return;
        if (SocialLoginFinished) Session.ResumeSequence.Boot();
        StartTask(Localizator.ReloadTextsFilesFromServer());
    }

    protected override void OnQuit()
    {
        IsQuitting = true;
        SendLastRequests();
    }

    protected override void OnDestroyed()
    {
        if (instance != this) return;
        instance = null;
        Session.Dispose();
    }

    string ISessionHost.GetText(string key, params IReadOnlyList<string> tokens) => Text.GetText(key, tokens);

    void ISessionHost.OpenMessage(string title, string message, Action onConfirm, string? answer) =>
        UiMessageBox.OpenMessage(title, message, onConfirm, closeImmediately: true, answer: answer);

    /// <summary>This game is too old for its server, which tells how one comes to a newer one; nothing else is left to do.</summary>
    void ISessionHost.OpenStorePage()
    {
        if (WebPage.Open(ServerController.Url + Logic.Protocol.GameServerPage.ForOldGames, onTold: Quit)) Quit();
    }

    void ISessionHost.DeleteSavedData() => ResetCallback.DeleteSavedData(DataSaver);

    private void SpeakIn(string locale)
    {
        Session.Connection.Language = locale;
        Stage.Painter.Fonts.Prefer(LanguageFontOverrider.FontsOf(locale, Res));
    }

    private void OnBootFinished()
    {
        BootFinished = true;
        UiManager.OnBootFinished(Session.User!);
        StartTask(new PostBootSequence(this).Run(error =>
        {
            Stage.Log.Error("The game could not be made ready", error);
            UiMessageBox.OpenMessage("", Text.GetText("STR_START_FAILED"), Restart, closeImmediately: true);
        }));
    }

    private void OnUserDesync()
    {
        if (BootFinished) UiMessageBox.OpenMessage("", Text.GetText("STR_WARNING_USER_CHANGED"), Restart, closeImmediately: true);
        else Restart();
    }

    /// <summary>Removes everything of the old game, then starts as the program does.</summary>
    private static void BeginAnew()
    {
        IsQuitting = true;
        var templates = Setup.Templates;
        foreach (var top in templates.Stage.Top.ToArray()) top.DestroyNow();

        // What had stopped them is gone without a word.
        templates.Stage.Pointers.Enabled = true;
        templates.Stage.Pointers.ClearRestrictions();
        templates.Stage.Clock.Scale = 1;
        templates.LoadScene("Scenes/Start");
    }

    /// <summary>What the player did last still reaches the server, unless it does not answer.</summary>
    private void SendLastRequests()
    {
        OnLeaving.Raise();
        Session.Queue.FlushRequests();
        var patience = Stopwatch.StartNew();
        while (!Session.Queue.IsIdle && !Session.Queue.IsStopped && patience.Elapsed < TimeSpan.FromSeconds(2))
        {
            scheduler.Update(SystemTime.UtcNow);
            Thread.Sleep(1);
        }
    }

    /// <summary>A service with an object of its own, which lives and dies with the root.</summary>
    private T Add<T>(string name, T service) where T : Component => (T)new SceneObject(Stage, name, Object).Add(service);
}
