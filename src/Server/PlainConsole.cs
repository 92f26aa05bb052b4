using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Logging.Console;
using Ostrel.Server.Protocol;

namespace Ostrel.Server;

/// <summary>One line for each message, in plain letters: what strangers have sent must not colour or clear the terminal.</summary>
internal sealed class PlainConsole() : ConsoleFormatter(Style)
{
    public const string Style = "plain";

    private const int LongestLine = 250;

    /// <summary>With its stack.</summary>
    private const int LongestError = 4000;

    /// <summary>Whoever asks for nonsense all day long fills no disk with it. Errors are always heard.</summary>
    private const int MostLinesInAMinute = 50;

    private readonly Lock counting = new();
    private long minute;
    private int lines;

    public override void Write<TState>(in LogEntry<TState> logEntry, IExternalScopeProvider? scopeProvider, TextWriter textWriter)
    {
        var (number, longest) = logEntry.LogLevel < LogLevel.Error ? (CountLine(), LongestLine) : (0, LongestError);
        if (number > MostLinesInAMinute)
            return;
        var line = $"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {logEntry.LogLevel}: {logEntry.Formatter(logEntry.State, logEntry.Exception)} {logEntry.Exception}";
        textWriter.WriteLine(PlainText.Line(line[..Math.Min(line.Length, longest)]) + (number == MostLinesInAMinute ? "(What else happened in this minute is left out.)" : ""));
    }

    /// <returns>Which one of this minute it is, from 1.</returns>
    private int CountLine()
    {
        lock (counting)
        {
            var now = Environment.TickCount64 / 60_000;
            (minute, lines) = (now, now == minute ? lines + 1 : 1);
            return lines;
        }
    }
}
