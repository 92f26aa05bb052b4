using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Logging.Console;
using Ostrel.Server.Protocol;

namespace Ostrel.Server;

/// <summary>One line for each message, in plain letters: what strangers have sent must not colour or clear the terminal.</summary>
internal sealed class PlainConsole() : ConsoleFormatter(Style)
{
    public const string Style = "plain";

    private const int LongestLine = 4000;

    public override void Write<TState>(in LogEntry<TState> logEntry, IExternalScopeProvider? scopeProvider, TextWriter textWriter)
    {
        var line = $"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {logEntry.LogLevel}: {logEntry.Formatter(logEntry.State, logEntry.Exception)} {logEntry.Exception}";
        textWriter.WriteLine(PlainText.Line(line[..Math.Min(line.Length, LongestLine)]));
    }
}
