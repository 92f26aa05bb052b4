using Microsoft.Extensions.Logging;
using Ostrel.Logic.Core;

namespace Ostrel.Desktop;

/// <summary>The server's warnings and errors stand in the same file as the game's.</summary>
internal sealed class ServerLog(LogFile file) : ILoggerProvider, ILogger
{
    public ILogger CreateLogger(string categoryName) => this;

    public IDisposable? BeginScope<TState>(TState state) where TState : notnull => null;

    public bool IsEnabled(LogLevel logLevel) => logLevel >= LogLevel.Warning;

    public void Log<TState>(LogLevel logLevel, EventId eventId, TState state, Exception? exception, Func<TState, Exception?, string> formatter)
    {
        if (!IsEnabled(logLevel)) return;
        var message = formatter(state, exception);
        file.Write(logLevel == LogLevel.Warning ? "warning" : "error", "server", exception is null ? message : $"{message}: {exception}");
    }

    public void Dispose()
    {
    }
}
