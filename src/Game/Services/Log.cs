using Ostrel.Game.Services.Core.Logs;

namespace Ostrel.Game.Services;

/// <summary>Where the services report. What is written, and where, the configuration decides by the place that reports.</summary>
public static class Log
{
    public static Logger Logger { get; } = new();

    public static void Info(string message, int priority = 0) => Logger.Log(Severity.Info, () => message, priority);

    /// <param name="message">Made only when somebody reads it.</param>
    /// <param name="priority">Places can be told to write only the important.</param>
    public static void Info(Func<string> message, int priority = 0) => Logger.Log(Severity.Info, message, priority);

    public static void Warning(string message, int priority = 0) => Logger.Log(Severity.Warning, () => message, priority);

    public static void Error(string message, int priority = 0) => Logger.Log(Severity.Error, () => message, priority);
}
