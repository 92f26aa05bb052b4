using System.Globalization;

namespace Ostrel.Logic.Core;

/// <summary>The file of warnings and errors. The previous run's file is kept beside it as ".old".</summary>
public sealed class LogFile : IDisposable
{
    private readonly Lock writing = new();
    private readonly StreamWriter writer;

    public LogFile(string path)
    {
        if (File.Exists(path)) File.Move(path, path + ".old", overwrite: true);
        writer = new StreamWriter(path) { AutoFlush = true };
    }

    public void Write(string level, string module, string message)
    {
        lock (writing)
        {
            writer.WriteLine($"{DateTime.UtcNow.ToString("s", CultureInfo.InvariantCulture)} {level} [{module}] {message}");
        }
    }

    public void Dispose() => writer.Dispose();
}
