using System.Globalization;
using System.Runtime.InteropServices;
using Ostrel.Desktop;
using Ostrel.Engine;
using Ostrel.Engine.Graphics.Pictures;
using Ostrel.Frame.Core;
using Ostrel.Frame.Net;
using Ostrel.Frame.Resources.Bundles;
using Ostrel.Game;
using Ostrel.Game.Battle;
using Ostrel.Game.Gallery;
using Ostrel.Game.Sdk;
using Ostrel.Game.Tools;
using Ostrel.Game.Tools.Bot;
using Ostrel.Game.Tools.Magnets;
using Ostrel.Game.Tools.Month;
using Ostrel.Game.Tools.Preview;
using Ostrel.Game.Tools.Recorder;
using Ostrel.Game.Tools.Texts;
using Ostrel.Game.Ui.Arcade;
using Ostrel.Logic.Core;
using Ostrel.Server;

var content = ContentFolder.OfProgram;
if (Array.IndexOf(args, "--gallery") is >= 0 and var gallery) return Gallery.Run(content, args[(gallery + 1)..]);
if (Array.IndexOf(args, "--battle") is >= 0 and var battle) return BattleTrial.Run(content, args[(battle + 1)..]);

if (Array.IndexOf(args, "--record") is >= 0 and var record) return SceneObjectSampler.Run(content, args[(record + 1)..]);

if (args is ["--check-texts", .. var room]) return TextTour.Run(content, room.FirstOrDefault());
if (args is ["--preview", .. var table]) return BattlePreview.Run(content, table.FirstOrDefault());
if (args is ["--magnets"])
{
    MagnetToy.Run(content);
    return 0;
}

if (args is ["--pack", var target])
{
    BundlePacker.Pack(content.Root, target);
    return 0;
}

if (args is ["--publish", var published, var number] && int.TryParse(number, NumberStyles.None, CultureInfo.InvariantCulture, out var set))
{
    BundlePacker.Publish(content.Root, published, set);
    return 0;
}

if (args.Contains("--help"))
{
    Console.WriteLine(Arguments.Usage);
    return 0;
}

if (Arguments.Read(args) is not { } asked)
{
    Console.Error.WriteLine(Arguments.Usage);
    return 2;
}

if (asked is { Month: not null, Habits: null }) return MonthRun.SideBySide(asked.Month);
var month = asked.Month is null ? null : new DrivenClock(DateTimeOffset.UtcNow);
if (month is not null) SystemTime.Clock = month;

using var life = month is null ? null : new PassingFolder();
var folder = Path.GetFullPath(asked.Data ?? life?.Path ?? Path.Combine(
    Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Ostrel"));
if (asked.Arcade) folder = Path.Combine(folder, "arcade");
using var onlyGame = Occupy(folder);
if (onlyGame is null)
{
    if (asked.Tests is null) NoGame.Show(content, "STR_FOLDER_IN_USE", "folder", folder);
    return 1;
}

using var logFile = Logging.File = new LogFile(Path.Combine(folder, "ostrel.log"));
AppDomain.CurrentDomain.UnhandledException += (_, crash) => logFile.Write("error", "program", $"{crash.ExceptionObject}");

using var bundles = asked.Bundles is null ? null : AssetBundlesDownloader.CreateInstance(asked.Bundles, folder);
if (bundles is not null)
{
    try
    {
        content = new ContentFolder(BundlePacker.Unpack(bundles, folder));
    }
    catch (Exception error) when (error is InvalidDataException or IOException)
    {
        Console.Error.WriteLine($"The game cannot be played from {asked.Bundles}: {error.Message}");
        return 1;
    }
}

if (asked.Arcade)
{
    QmrOMatRoot.Run(content, folder);
    return 0;
}

GameServer? ownServer = null;
var server = asked.Server is null ? new ServerController(() => Task.Run(StartServer)) : new ServerController(asked.Server, asked.Key!, joined: true);

using var game = new GameHost(content, folder, server);
var window = game.Window;
window.Stage.Painter.CacheIn(Path.Combine(folder, "pictures"));
Root.Setup = Root.Setup with { SkipLessons = asked.SkipLessons, Bundles = bundles, Tools = asked.StartTools };
Root.Setup.Templates.LoadScene("Scenes/Start");
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, CloseWindow);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, CloseWindow);
var tests = asked.Tests is null ? null : new TestRun(window, asked.Tests, asked.Pictures, asked.Speed);
var diary = month is null ? null : new MonthRun(window, month, asked.Habits!, asked.Month!);
window.Run();

if (ownServer is not null) Task.Run(async () => await ownServer.DisposeAsync()).Wait();
tests?.Profiler.SaveLog(folder);
if (tests is not null && Mail.FromEnvironment() is { } mail) Task.Run(() => Task.WhenAll(mail.Send(tests.Report), tests.Profiler.SendLog(mail))).Wait();
return tests is { Succeeded: false } || diary is { Succeeded: false } ? 1 : 0;

void CloseWindow(PosixSignalContext signal)
{
    signal.Cancel = true;
    window.IsClosing = true;
}

async Task<ServerAddress> StartServer()
{
    ownServer = await GameServer.StartAsync(clock: SystemTime.Clock, options: new ServerOptions
    {
        DataFolder = Path.Combine(folder, "server"),
        ContentFolder = content.Root,
        DrawForBrowsers = drawing => new Sketches(content).WriteOut(drawing),
        Log = new ServerLog(logFile),
        BattleSpeed = month is not null ? 2 : asked.Tests is null ? 1 : TestBot.BattleSpeed * asked.Speed,
        Cheats = asked.Cheats || asked.Tests is not null,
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
