namespace Ostrel.Game.Services.Core.Logs;

public interface ILoggerOutput
{
    void Log(string message, Severity severity);
}

/// <summary>Where the game's modules report, too: the console shows all, the log file keeps warnings and errors.</summary>
public sealed class EngineLogOutput : ILoggerOutput
{
    private const string Module = "services";

    public void Log(string message, Severity severity) => Logging.Tell(severity switch { Severity.Error => "error", Severity.Warning => "warning", _ => "info" }, Module, message);
}

/// <summary>A line each on the console.</summary>
public sealed class ConsoleOutput : ILoggerOutput
{
    public void Log(string message, Severity severity) => Console.Out.WriteLine(message);
}

/// <summary>The outputs that a configuration can name.</summary>
public static class LoggerOutputs
{
    private static readonly Dictionary<string, Func<ILoggerOutput>> Known = new()
    {
        [nameof(EngineLogOutput)] = static () => new EngineLogOutput(),
        [nameof(ConsoleOutput)] = static () => new ConsoleOutput(),
    };

    public static ILoggerOutput Create(string name) => (Known.FindIncludingFormerNames(name) ?? Known[nameof(EngineLogOutput)])();
}
