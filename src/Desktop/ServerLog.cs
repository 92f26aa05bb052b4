/*
 * Passes what the server logs to Logging.Tell. One object is the provider and the logger of all
 * categories, so their names are dropped and every entry stands under "server".
 */
using Microsoft.Extensions.Logging;
using Ostrel.Logic.Core;

namespace Ostrel.Desktop;

/// <summary>What the game's own server writes stands where the game's does.</summary>
internal sealed class ServerLog : ILoggerProvider, ILogger
{
    public ILogger CreateLogger(string categoryName) => this;

    public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;

    public bool IsEnabled(LogLevel logLevel) => logLevel >= LogLevel.Information;

    public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        // Log can be called without asking IsEnabled first.
        if (!IsEnabled(logLevel)) return;
        var message = formatter(state, exception);
        // Levels above Warning all become "error".
        Logging.Tell(logLevel switch { LogLevel.Information => "info", LogLevel.Warning => "warning", _ => "error" }, "server", exception is null ? message : $"{message}: {exception}");
    }

    public void Dispose()
    {
    }
}
