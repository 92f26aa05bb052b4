namespace Ostrel.Game.Services.Core.Logs;

public interface ILoggerOutput
{
    void Log(string message, Severity severity);
}

/// <summary>Warnings and errors stand in the game's log file.</summary>
public sealed class EngineLogOutput : ILoggerOutput
{
    private const string Module = "services";

    public void Log(string message, Severity severity)
    {
        if (severity is Severity.Warning or Severity.Error) Logging.File?.Write(severity == Severity.Error ? "error" : "warning", Module, message);
    }
}

/// <summary>A line each on the console.</summary>
public sealed class ConsoleOutput : ILoggerOutput
{
    public void Log(string message, Severity severity) => Console.Out.WriteLine(message);
}

/// <summary>The outputs that a configuration can name.</summary>
public static class LoggerOutputs
{
    public static ILoggerOutput Create(string name) => name == nameof(ConsoleOutput) ? new ConsoleOutput() : new EngineLogOutput();
}
