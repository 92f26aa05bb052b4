using System.Diagnostics;

namespace Ostrel.Bench.Live;

/// <summary>A server in a process of its own, so that what is measured beside it costs it nothing.</summary>
internal static class ServerProcess
{
    /// <param name="program">The server's; that of this build when left out.</param>
    /// <param name="measure">Gets the process, where it listens, and what players sign with.</param>
    public static async Task Run(string? program, Func<Process, Uri, string, Task> measure)
    {
        var folder = Directory.CreateTempSubdirectory("ostrel-bench-").FullName;
        var start = new ProcessStartInfo("dotnet", [program ?? Path.Combine(AppContext.BaseDirectory, "Ostrel.Server.dll"), "--urls", "http://127.0.0.1:0", "--data", folder]) { RedirectStandardOutput = true };
        using var server = Process.Start(start)!;
        try
        {
            const string greeting = "Listening on ";
            string? line;
            do line = await server.StandardOutput.ReadLineAsync() ?? throw new InvalidOperationException("The server does not start.");
            while (!line.StartsWith(greeting, StringComparison.Ordinal));
            _ = server.StandardOutput.ReadToEndAsync();
            await measure(server, new Uri(line[greeting.Length..]), File.ReadAllText(Path.Combine(folder, "signing.key")));
        }
        finally
        {
            server.Kill();
            await server.WaitForExitAsync();
            Directory.Delete(folder, recursive: true);
        }
    }
}
