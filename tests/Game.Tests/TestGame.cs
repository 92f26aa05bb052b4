using System.Diagnostics;
using Ostrel.Engine;
using Ostrel.Engine.Audio;
using Ostrel.Engine.Input;
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Templates;
using Ostrel.Game.Core;
using Ostrel.Game.Net;
using Ostrel.Server;

namespace Ostrel.Game.Tests;

/// <summary>
/// The whole game without a window, on a device and a server of its own. There is one root in a process: tests with a game
/// stand in the collection <see cref="Collection"/>, where one runs after the other.
/// </summary>
public sealed class TestGame : IAsyncDisposable
{
    public const string Collection = "Game";

    private readonly TestFolder folder = new();
    private readonly SoundLibrary sounds;
    private GameServer? server;

    /// <param name="startServer">Makes the server's start fail by throwing.</param>
    public TestGame(Action? startServer = null)
    {
        Stage = new Stage(Log);
        var content = ContentFolder.BesideProgram;
        sounds = new SoundLibrary(content, Path.Combine(folder, "sounds"), Log, silent: true);
        Templates = new TemplateLibrary(Stage, content.Open, typeof(Root).Assembly, typeof(TestGame).Assembly);
        Templates.Read(sounds.Load);
        Root.Setup = new GameSetup
        {
            Templates = Templates,
            Content = content,
            DataFolder = folder,
            Server = new ServerController(() => Task.Run(async () =>
            {
                startServer?.Invoke();
                server ??= await GameServer.StartAsync(new ServerOptions { DataFolder = Path.Combine(folder, "server"), ContentFolder = content.Root });
                return new ServerAddress(server.Address, server.Key);
            })),
            Quit = () => HasQuit = true,
        };
    }

    public Stage Stage { get; }

    public TemplateLibrary Templates { get; }

    public TestLog Log { get; } = new();

    public bool HasQuit { get; private set; }

    public string DataFolder => folder;

    /// <summary>Starts the game as the program does.</summary>
    public void Start() => Templates.LoadScene("Scenes/Start");

    /// <summary>Shows frames until that is so.</summary>
    public void RunUntil(Func<bool> done, [System.Runtime.CompilerServices.CallerArgumentExpression(nameof(done))] string? what = null)
    {
        for (var watch = Stopwatch.StartNew(); !done(); Thread.Sleep(1))
        {
            Assert.True(watch.Elapsed < TimeSpan.FromSeconds(30), $"It never comes to this: {what}\n{string.Join('\n', Log.Errors)}");
            Stage.Step();
        }
    }

    public async ValueTask DisposeAsync()
    {
        Stage.Quit();
        foreach (var top in Stage.Top.ToArray()) top.DestroyNow();
        sounds.Dispose();
        if (server is not null) await server.DisposeAsync();
        folder.Dispose();
    }

    public sealed class TestLog : IEngineLog
    {
        public List<string> Errors { get; } = [];

        public void Warning(string text)
        {
        }

        public void Error(string text, Exception? cause = null) => Errors.Add($"{text} {cause}");
    }
}
