using System.Globalization;

namespace Ostrel.Logic.Core;

/// <summary>
/// The file of warnings and errors; the previous run's is kept beside it as ".old". A disk that takes no more lines never
/// disturbs the game.
/// </summary>
public sealed class LogFile : IDisposable
{
    private readonly Lock writing = new();
    private StreamWriter? writer;

    public LogFile(string path)
    {
        // Windows leaves a file in its place while another program shows it; then the new lines follow the old ones.
        Try(() => File.Move(path, path + ".old", overwrite: true));
        Try(() => writer = new StreamWriter(path, append: true) { AutoFlush = true });

        static void Try(Action step)
        {
            try
            {
                step();
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // There was none yet, or there is none in this run.
            }
        }
    }

    /// <summary>What went wrong first in this run.</summary>
    public string? FirstError { get; private set; }

    public void Write(string level, string module, string message)
    {
        lock (writing)
        {
            if (level == "error") FirstError ??= $"[{module}] {message}";
            try
            {
                writer?.WriteLine($"{DateTime.UtcNow.ToString("s", CultureInfo.InvariantCulture)} {level} [{module}] {message}");
            }
            catch (IOException)
            {
                writer = null;
            }
        }
    }

    public void Dispose()
    {
        lock (writing)
        {
            writer?.Dispose();
            writer = null;
        }
    }
}
