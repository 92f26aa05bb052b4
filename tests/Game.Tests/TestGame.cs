using System.Diagnostics;
using System.Runtime.CompilerServices;
using Ostrel.Engine.Audio;
using Ostrel.Engine.Input;
using Ostrel.Engine.Templates;
using Ostrel.Frame.Net;
using Ostrel.Frame.Resources;
using Ostrel.Game.Tests.Net;
using Ostrel.Server;

namespace Ostrel.Game.Tests;

/// <summary>
/// The whole game without a window, on a device and a server of its own, and someone who plays it. There is one root in a
/// process: tests with a game stand in the collection <see cref="Collection"/>, where one runs after the other.
/// </summary>
public sealed class TestGame : IDisposable
{
    public const string Collection = "Game";

    private readonly SynchronizationContext? testThread = SynchronizationContext.Current;
    private readonly TestFolder folder = new();
    private readonly SoundLibrary sounds;
    private readonly TimeProvider? time;
    private GameServer? server;

    /// <param name="address">Where another server is expected; without one the game starts its own.</param>
    /// <param name="serverTrouble">Why the game's own server cannot start.</param>
    /// <param name="skipLessons">The player knows the game.</param>
    /// <param name="time">The clock of the device and of its server, if not the real one.</param>
    public TestGame(Uri? address = null, string? serverTrouble = null, bool skipLessons = true, TimeProvider? time = null)
    {
        ServerTrouble = serverTrouble;
        this.time = time;
        Stage = new Stage(Log, time);
        Stage.TakeThread();
        Driver = new Driver(Stage);
        var content = ContentFolder.OfProgram;
        sounds = new SoundLibrary(content, Path.Combine(folder, "sounds"), Log, silent: true);
        Templates = new TemplateLibrary(Stage, content.Open, [.. Features.Code, typeof(TestGame).Assembly]);
        Templates.Read(sounds.Load);
        Root.Setup = new GameSetup
        {
            Templates = Templates,
            Content = content,
            DataFolder = folder,
            Server = address is null ? new ServerController(() => Task.Run(StartServer)) : new ServerController(address, "key", joined: true),
            Features = new Features(),
            SkipLessons = skipLessons,
            Language = DeviceLanguage.English,
            Time = time ?? TimeProvider.System,
            Quit = () => HasQuit = true,
        };

        // As in the program, it starts while the game does.
        _ = Root.Setup.Server.Open();
    }

    public Stage Stage { get; }

    public Driver Driver { get; }

    public TemplateLibrary Templates { get; }

    public TestLog Log { get; } = new();

    public bool HasQuit { get; private set; }

    /// <summary>Null: the server can start.</summary>
    public string? ServerTrouble { get; set; }

    /// <summary>What the open message says; empty without one.</summary>
    public string Message => Stage.Find("MessageWindow")?.Get<MessageView>()?.lblMessage.Text ?? "";

    public string DataFolder => folder;

    /// <summary>Leads another player to the game's own server.</summary>
    public ServerController Entrance => new(server!.Address, server.Key);

    /// <summary>Starts the game as the program does.</summary>
    public void Start() => Templates.LoadScene("Scenes/Start");

    /// <summary>Starts the game and waits until the player sees the main frame. Letters and news leave him alone.</summary>
    public void Play()
    {
        Start();
        RunUntil(static () => !Root.IsQuitting);
        Root.Instance.UiManager.Turns.Hold();
        RunUntil(() => IsPlaying);

        // The server is still moving its made-up players in.
        RunUntil(static () => Root.Instance.Session.Queue.IsIdle);
    }

    public bool IsPlaying => !Root.IsQuitting && Root.Instance.BootFinished && Stage.SceneName == KXUiConfig.Scene.Map && Stage.Find("LoadingWindow") is null;

    /// <summary>Reads the message and presses its button.</summary>
    public void Confirm()
    {
        Driver.Wait(0.5f);

        // While the game asks the server for something, some messages cannot be touched.
        RunUntil(() => Stage.Pointers.HitsAt(Stage.Pointers.PlaceOf(Stage.Find("BtnMessageOk")!)!.Value) is [{ Object.Name: "BtnMessageOk" }, ..]);
        Driver.Tap("BtnMessageOk");
    }

    /// <summary>Shows frames until that is so.</summary>
    public void RunUntil(Func<bool> done, [CallerArgumentExpression(nameof(done))] string? what = null)
    {
        for (var watch = Stopwatch.StartNew(); !done(); Thread.Sleep(1))
        {
            Assert.True(watch.Elapsed < TestClient.Patience, $"It never comes to this: {what}\n{Message}\n{string.Join('\n', Log.Errors)}");
            Driver.Step();
        }
    }

    public void Dispose()
    {
        Stage.Quit();
        foreach (var top in Stage.Top.ToArray()) top.DestroyNow();
        SynchronizationContext.SetSynchronizationContext(testThread);
        sounds.Dispose();
        if (server is not null) Task.Run(async () => await server.DisposeAsync()).Wait();
        folder.Dispose();
    }

    /// <summary>The server cannot be reached until <see cref="ServerReturns"/>.</summary>
    public void ServerVanishes() => Task.Run(async () => await server!.DisposeAsync()).Wait();

    public void ServerReturns() => Task.Run(() => OpenServer($"{server!.Address}")).Wait();

    private async Task<ServerAddress> StartServer()
    {
        if (ServerTrouble is not null) throw new IOException(ServerTrouble);
        await OpenServer("http://127.0.0.1:0");
        return new ServerAddress(server!.Address, server.Key);
    }

    private async Task OpenServer(string url) =>
        server = await GameServer.StartAsync(new ServerOptions { DataFolder = Path.Combine(folder, "server"), Url = url, BattleSpeed = Root.Setup.SkipLessons ? 20 : 1000 }, time);

    public sealed class TestLog : IEngineLog
    {
        public List<string> Errors { get; } = [];

        public void Warning(string text)
        {
        }

        public void Error(string text, Exception? cause = null) => Errors.Add($"{text} {cause}");
    }
}
