using Ostrel.Engine.Scenes;
using Ostrel.Game.Resources;
using Ostrel.Logic.Core;

namespace Ostrel.Game.Core;

/// <summary>
/// The composition root: builds the game's services in their order and holds them. Screens reach them through
/// <see cref="Instance"/>; whatever decides something gets them through its constructor.
/// </summary>
public sealed class Root : BehaviourBase
{
    private static Root? instance;

    private readonly Scheduler scheduler = new();

    /// <summary>What the next root is built from; the program sets it before it loads the first scene.</summary>
    public static GameSetup Setup { get; set; } = null!;

    /// <summary>The only root. Without one, the services are built now, and nothing boots.</summary>
    public static Root Instance => instance ?? new SceneObject(Setup.Templates.Stage, "Root").Add<Root>();

    /// <summary>True while everything is torn down: whoever is destroyed now leaves the services alone.</summary>
    public static bool IsQuitting { get => field || instance is null; private set; }

    public IDataSaver DataSaver { get; private set; } = null!;

    public IScheduler Scheduler => scheduler;

    public Experimentation Experimentation { get; } = new();

    public IPersistentData PersistentData { get; } = new PersistentData();

    public IResourceManager Res { get; private set; } = null!;

    public ISoundManager Sound { get; private set; } = null!;

    public ITextManager Text { get; private set; } = null!;

    /// <summary>The shared clock and the scheduler go before whatever reads them in this frame.</summary>
    protected override int UpdateOrder => int.MinValue;

    public override void Init()
    {
        Object.KeepAcrossScenes = true;
        SystemTime.UpdateFrametime();
        DataSaver = new DeviceDataSaver(Setup.DataFolder, Setup.Server.Prefix);
        Res = Add("ResourceManager", new ResourceManager(Setup.Templates, Setup.Content, Setup.DataFolder));
        Sound = Add("SoundManager", new SoundManager());
        Sound.Init("Prefabs/Snd/UiSoundDefs", Res);
        Text = new TextManager(Setup.Content.Root, Setup.DataFolder);
        Text.Init("English", "English", new Dictionary<string, string>());
    }

    protected override void OnCreated()
    {
        if (instance is not null) return;
        instance = this;
        Init();
    }

    protected override void OnUpdate()
    {
        if (instance != this) return;
        SystemTime.UpdateFrametime();
        scheduler.Update(SystemTime.UtcFrameTime);
    }

    protected override void OnQuit() => IsQuitting = true;

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    /// <summary>A service with an object of its own, which lives and dies with the root.</summary>
    private T Add<T>(string name, T service) where T : Component => (T)new SceneObject(Stage, name, Object).Add(service);
}
