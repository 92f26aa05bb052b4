using System.Runtime.InteropServices;
using Ostrel.Server;

// dotnet run --project src/Server -- --urls http://0.0.0.0:5000 --data FOLDER
var arguments = new ConfigurationBuilder().AddCommandLine(args).Build();
var folder = arguments["data"] ?? Path.Combine(
    Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create),
    "Ostrel", "server");
var options = new ServerOptions { DataFolder = folder };
if (arguments["urls"] is { } url)
    options = options with { Url = url };

await using var server = await GameServer.StartAsync(options);
Console.WriteLine($"Listening on {server.Address}");
Console.WriteLine($"Players join with: --server {server.Address} --key (the text in {Path.Combine(folder, "signing.key")})");

var ended = new TaskCompletionSource();
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, End);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, End);
await ended.Task;

void End(PosixSignalContext signal)
{
    signal.Cancel = true;
    ended.TrySetResult();
}
