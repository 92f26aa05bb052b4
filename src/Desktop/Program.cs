/*
 * Starts the game on the desktop and returns the exit code of the process. It reads the arguments,
 * takes sole hold of a data folder, opens the log and prepares the content; then it chooses a
 * server in the background while the window opens, and runs that window until it closes. The local
 * functions share the variables above them, such as folder, content, home and ownServer, so these
 * must have their final values before ChooseServer is called. After the window come the server's
 * end, the test results and the mail.
 */
using System.Runtime.InteropServices;
using Ostrel.Desktop;
using Ostrel.Engine;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Graphics.Pictures;
using Ostrel.Frame.Core;
using Ostrel.Frame.Net;
using Ostrel.Frame.Resources.Bundles;
using Ostrel.Game;
using Ostrel.Game.Services;
using Ostrel.Game.Ui.Arcade;
using Ostrel.Game.Ui.Friends;
using Ostrel.Logic.Core;
using Ostrel.Server;
using Ostrel.Tools;
using Ostrel.Tools.Bot;
using Ostrel.Tools.Month;

var content = ContentFolder.OfProgram;
Messages.UseTerminal();
Arguments asked;
try
{
    asked = Arguments.Read(args);
    // A tool ends the program here, before a data folder is chosen or locked.
    if (asked.Tool is { } tool) return tool(content, asked.Options);
}
catch (FormatException mistake)
{
    Console.Error.WriteLine($"{mistake.Message}\n\n{CommandWord.Help}");
    return 2;
}

// With bundles the content is unpacked only further down, so its absence is no mistake yet.
if (asked.Bundles is null && !content.Exists("Scenes/Start.xml"))
{
    // The libraries that open a window may be missing, too.
    Messages.Show($"Ostrel cannot find its folder \"content\".\nIt has to lie beside the program: put the program back there, or make a shortcut to it.\n({content.Root})");
    return 1;
}

if (asked is { Month: not null, Habits: null }) return MonthRun.SideBySide(asked.Month);
var month = asked.Month is null ? null : new DrivenClock(DateTimeOffset.UtcNow);
// Must come before the server starts, because StartServer hands it SystemTime.Clock.
if (month is not null) SystemTime.Clock = month;

using var life = month is null ? null : new PassingFolder();
// The folder that was asked for comes first, then the passing one of a month, then the player's
// usual one.
var folder = Path.GetFullPath(asked.Data ?? life?.Path ?? Path.Combine(
    Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Ostrel"));
// A folder below the usual one has a lock of its own, so the arcade can run beside the normal
// game.
if (asked.Arcade) folder = Path.Combine(folder, "arcade");
// Held to the end: what is declared with using is disposed of in reverse order, so the lock goes
// after the game, the bundles and the log, but before the month's passing folder.
using var onlyGame = Occupy(folder, out var trouble);
// Left before the lock is looked at, since a game that already runs in this folder is the one to
// follow it.
var isLinkLeft = asked.Link is not null && IncomingLinks.Leave(folder, asked.Link);
if (onlyGame is null)
{
    if (isLinkLeft)
    {
        // The game that runs already follows it.
        LinkHandler.LetGameComeForward();
        return 0;
    }

    Console.Error.WriteLine($"The folder {folder} cannot be used; perhaps the game is running there already. {trouble}");
    // Tests get only the line on the terminal: a window would wait for somebody to close it.
    if (asked.Tests is null) NoGame.Show(content, "STR_FOLDER_IN_USE", "folder", folder);
    return 1;
}

using var logFile = Logging.File = new LogFile(Path.Combine(folder, "ostrel.log"));
NoWindow.Tell = reason =>
{
    logFile.Write("error", "window", reason);
    Messages.Show(reason);
};
AppDomain.CurrentDomain.UnhandledException += (_, crash) => logFile.Write("error", "program", $"{crash.ExceptionObject}");

using var bundles = asked.Bundles is null ? null : AssetBundlesDownloader.CreateInstance(asked.Bundles, folder);
if (bundles is not null)
{
    try
    {
        // The game and its own server read this variable later, so it has to change before either
        // starts.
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
    QmrOMatRoot.Run(content, folder, asked.Size);
    return 0;
}

// Set by StartServer on another thread; it stays null when the game plays on a server elsewhere.
GameServer? ownServer = null;
// Before ChooseServer, which asks JoinedServer about the same folder.
if (asked.Home) JoinedServer.Forget(folder);
var home = new ServerController(() => Task.Run(StartServer));
// Not awaited: the task goes to JoinedServer.Begin below, once the game exists.
var choice = ChooseServer();
if (asked is { Data: null, Tests: null, Month: null }) _ = Task.Run(() => LinkHandler.Register(Path.Combine(content.Root, "Icon", "icon-256.png")));

using var game = new GameHost(content, folder, size: asked.Size ?? (asked.Tests is null && month is null ? null : NativeWindow.UsualSize));
var window = game.Window;
window.Stage.Painter.CacheIn(Path.Combine(folder, "pictures"));
Root.Setup = Root.Setup with { Servers = [home], SkipLessons = asked.SkipLessons, Bundles = bundles, Tools = asked.StartTools };
if (asked.Language is { } language) Root.Setup = Root.Setup with { Language = language };
JoinedServer.Begin(choice);
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, CloseWindow);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, CloseWindow);
using var leftAlone = PosixSignalRegistration.Create(PosixSignal.SIGHUP, CloseWindow);
var tests = asked.Tests is null ? null : new TestRun(window, asked.Tests, asked.Pictures, asked.Speed);
var diary = month is null ? null : new MonthRun(window, month, asked.Habits!, asked.Month!);
window.Run();

// Disposal runs on the thread pool, so that none of its continuations needs this thread, which is
// blocked until it is over.
if (ownServer is not null) Task.Run(async () => await ownServer.DisposeAsync()).Wait();
tests?.Profiler.SaveLog(folder);
if (asked.Results is not null) tests?.SaveResults(asked.Results);
if (tests is not null && Mail.FromEnvironment() is { } mail) Task.Run(() => Task.WhenAll(mail.Send(tests.Report), tests.Profiler.SendLog(mail))).Wait();
// A run without tests and without a diary gives 0, since null matches neither pattern.
return tests is { Succeeded: false } || diary is { Succeeded: false } ? 1 : 0;

// It answers, or starts, while the window opens.
async Task<(ServerController Server, Uri? Sleeping)> ChooseServer()
{
    // An address from the command line wins over a link. Tests and months without one get two
    // nulls, and so the game's own server.
    var (joined, sleeping) = asked switch
    {
        { Server: not null } => (new ServerAddress(asked.Server, asked.Key!), null),
        { Tests: null, Month: null } => await JoinedServer.Choose(folder, asked.Link, patience: TimeSpan.FromSeconds(10)),
        _ => (null, null),
    };
    var server = joined is null ? home : new ServerController(joined.Address, joined.SigningKey, joined: true);
    _ = server.Open();
    return (server, sleeping);
}

// Also when the terminal is closed in which the game was started. Nobody should have to guess why it has ended.
void CloseWindow(PosixSignalContext signal)
{
    // Keeps the system from ending the process at once, so that Run returns and the steps after it
    // still happen.
    signal.Cancel = true;
    logFile.Write("warning", "program", $"Ended from outside, by {signal.Signal}");
    window.IsClosing = true;
}

async Task<ServerAddress> StartServer()
{
    // Battles run at 2 in a month and at 1 for a player without cheats. Tests and cheats take the
    // bot's speed times --speed: with "--speed 2", twice TestBot.BattleSpeed.
    ownServer = await GameServer.StartAsync(clock: SystemTime.Clock, options: new ServerOptions
    {
        DataFolder = Path.Combine(folder, "server"),
        ContentFolder = content.Root,
        DrawForBrowsers = drawing => new Sketches(content).WriteOut(drawing),
        Log = new ServerLog(),
        BattleSpeed = month is not null ? 2 : asked is { Tests: null, Cheats: false } ? 1 : TestBot.BattleSpeed * asked.Speed,
        Cheats = asked.Cheats || asked.Tests is not null,
    });
    // Not awaited: the start does not wait for the answer, and a failure stays in the dropped
    // task.
    _ = TravelOnce(ownServer.Address);
    return new ServerAddress(ownServer.Address, ownServer.Key, ownServer.Damage is var (file, saved) ? new GameDamage(file, saved) : null);
}

// The first request of a program takes long; this one is over before the game asks.
static async Task TravelOnce(Uri address)
{
    using var http = new HttpClient(new SocketsHttpHandler { UseProxy = false });
    await http.GetStringAsync(address);
}

// Two games in one folder would take turns in overwriting what the other remembers.
static FileStream? Occupy(string folder, out string trouble)
{
    trouble = "";
    try
    {
        Directory.CreateDirectory(folder);
        // While this stream is open, FileShare.None makes a second game's attempt fail with an
        // IOException, which becomes null and a reason. The caller must therefore keep the stream.
        // A file left behind does no harm, as OpenOrCreate accepts it.
        return new FileStream(Path.Combine(folder, "running"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None, 1, FileOptions.DeleteOnClose);
    }
    catch (Exception error) when (error is IOException or UnauthorizedAccessException)
    {
        trouble = error.Message;
        return null;
    }
}
