using System.Globalization;
using System.Runtime.InteropServices;
using Ostrel.Desktop;
using Ostrel.Engine;
using Ostrel.Engine.Audio;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Engine.Templates;
using Ostrel.Game.Battle;
using Ostrel.Game.Core;
using Ostrel.Game.Gallery;
using Ostrel.Game.Net;
using Ostrel.Game.Tools;
using Ostrel.Logic.Core;
using Ostrel.Server;

const string Usage = """
    Ostrel                              plays the game
      --data FOLDER                     keeps everything in that folder
      --server ADDRESS --key KEY        plays on a game server that runs elsewhere
      --play-through BATTLES PICTURES   plays by itself and keeps pictures of every step in a folder
      --gallery [NAME] [--shot FILE]    shows a template of the game
      --battle MISSION [--shot FILE]    shows the computer playing a mission against itself
    """;

var content = ContentFolder.BesideProgram;
if (Array.IndexOf(args, "--gallery") is >= 0 and var gallery) return Gallery.Run(content, args[(gallery + 1)..]);
if (Array.IndexOf(args, "--battle") is >= 0 and var battle) return BattleTrial.Run(content, args[(battle + 1)..]);

var (address, key) = (Option("--server"), Option("--key"));
if (args.Contains("--help") || address is null != key is null || (address is not null && !Uri.IsWellFormedUriString(address, UriKind.Absolute)))
{
    Console.Error.WriteLine(Usage);
    return 2;
}

var folder = Path.GetFullPath(Option("--data") ?? Path.Combine(
    Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Ostrel"));
using var onlyGame = Occupy(folder);
if (onlyGame is null) return 1;
using var logFile = Logging.File = new LogFile(Path.Combine(folder, "ostrel.log"));
AppDomain.CurrentDomain.UnhandledException += (_, crash) => logFile.Write("error", "program", $"{crash.ExceptionObject}");

GameServer? ownServer = null;
var server = address is null ? new ServerController(() => Task.Run(StartServer)) : new ServerController(new Uri(address), key!, joined: true);

var log = new GameLog();
var stage = new Stage(log);
stage.Painter.Fonts.WarmUp();
using var window = new Window(stage, "Ostrel");
stage.Painter.CacheIn(Path.Combine(folder, "pictures"));
using var sounds = new SoundLibrary(content, Path.Combine(folder, "sounds"), log);
stage.On(FramePhase.Draw, sounds.Update);
var templates = new TemplateLibrary(stage, content.Open, typeof(Root).Assembly);
templates.Read(sounds.Load);

Root.Setup = new GameSetup
{
    Templates = templates,
    Content = content,
    DataFolder = folder,
    Server = server,
    Quit = () => window.IsClosing = true,
};
templates.LoadScene("Scenes/Start");
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, CloseWindow);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, CloseWindow);
var playThrough = Array.IndexOf(args, "--play-through") is >= 0 and var option && option + 2 < args.Length
    ? new PlayThrough(window, int.Parse(args[option + 1], CultureInfo.InvariantCulture), args[option + 2])
    : null;
window.Run();

if (ownServer is not null) Task.Run(async () => await ownServer.DisposeAsync()).Wait();
return playThrough is null or { Succeeded: true } ? 0 : 1;

string? Option(string name) => Array.IndexOf(args, name) is >= 0 and var at && at + 1 < args.Length ? args[at + 1] : null;

void CloseWindow(PosixSignalContext signal)
{
    signal.Cancel = true;
    window.IsClosing = true;
}

async Task<ServerAddress> StartServer()
{
    ownServer = await GameServer.StartAsync(new ServerOptions
    {
        DataFolder = Path.Combine(folder, "server"),
        ContentFolder = content.Root,
        Log = new ServerLog(logFile),
    });
    _ = TravelOnce(ownServer.Address);
    return new ServerAddress(ownServer.Address, ownServer.Key);
}

// The first request of a program takes long; this one is over before the game asks.
static async Task TravelOnce(Uri address)
{
    using var http = new HttpClient(new SocketsHttpHandler { UseProxy = false });
    await http.GetStringAsync(address);
}

// Two games in one folder would take turns in overwriting what the other remembers.
static FileStream? Occupy(string folder)
{
    try
    {
        Directory.CreateDirectory(folder);
        return new FileStream(Path.Combine(folder, "running"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1, FileOptions.DeleteOnClose);
    }
    catch (Exception error) when (error is IOException or UnauthorizedAccessException)
    {
        Console.Error.WriteLine($"The folder {folder} cannot be used; perhaps the game is running there already. {error.Message}");
        return null;
    }
}
