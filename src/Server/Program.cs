/*
 * Starts the game server with settings from the environment and the command line, then waits until
 * SIGINT or SIGTERM ends it. The exit code is 0 after help or an ordinary end, and 1 when a
 * foreseen error prevents the start.
 */
using System.Runtime.InteropServices;
using Microsoft.Data.Sqlite;
using Ostrel.Server;

if (args.Contains("--help"))
{
    Console.WriteLine("""
        dotnet run --project src/Server -- --urls http://0.0.0.0:5000 --data FOLDER [--proxies 10.0.0.2,10.0.1.0/24] [--cheats]
        docs/live.md tells what these mean.
        """);
    return 0;
}

// The command line is added last and so wins over the environment. The bare --cheats is taken out,
// because the parser would swallow the next word as its value: in "--cheats --urls X" the address
// would be lost.
var arguments = new ConfigurationBuilder().AddEnvironmentVariables("ASPNETCORE_").AddCommandLine([.. args.Where(static word => word != "--cheats")]).Build();
var folder = arguments["data"] ?? Path.Combine(
    Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create),
    "Ostrel", "server");
var options = new ServerOptions { DataFolder = folder, Settings = arguments, Cheats = args.Contains("--cheats") };
if (arguments["urls"] is { } url)
    options = options with { Url = url };
if (arguments["proxies"] is { } proxies)
    options = options with { Proxies = proxies.Split(',', StringSplitOptions.TrimEntries) };

GameServer started;
try
{
    started = await GameServer.StartAsync(options);
}
catch (Exception error) when (error is IOException or UnauthorizedAccessException or FormatException or InvalidOperationException or ArgumentException or SqliteException)
{
    Console.Error.WriteLine($"The game server cannot start on {options.Url} with its files in {folder}: {error.Message}");
    return 1;
}

// Disposed on the way out, after both signal registrations, since usings end in reverse order.
await using var server = started;
Console.WriteLine($"Listening on {server.Address}");
Console.WriteLine($"Players join with: --server {server.Address} --key (the text in {Path.Combine(folder, "signing.key")})");

var ended = new TaskCompletionSource();
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
await ended.Task;
return 0;

void End(PosixSignalContext signal)
{
    // Without this the signal's default handling would end the process before the server is
    // disposed of.
    signal.Cancel = true;
    // A second signal may come, and SetResult would throw then.
    ended.TrySetResult();
}
