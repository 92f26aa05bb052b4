using System.Collections.Frozen;

namespace Ostrel.Logic.Core;

/// <summary>The loggers of the game's modules. What each module writes to the console is decided here; warnings and errors of all reach <see cref="File"/>.</summary>
public static class Logging
{
    private static readonly FrozenDictionary<string, BaseLog> Loggers = new BaseLog[]
    {
        new NoLogger("default"),
        new NoLogger("console"),
        new NoLogger("resourceManager"),
        new NoLogger("assetBundleManager"),
        new NoLogger("ai"),
        new DefaultLogger("net"),
        new DefaultLogger("skills"),
    }.ToFrozenDictionary(log => log.Module);

    /// <summary>Where warnings and errors are kept; nowhere until the program sets it.</summary>
    public static LogFile? File { get; set; }

    /// <summary>Hears every line, on any thread: its kind ("info", "warning", "error"), the module and the text.</summary>
    public static event Action<string, string, string>? Written;

    /// <summary>The logger of the module, or that of "default" for a name without one.</summary>
    public static BaseLog Get(string module) => Loggers.GetValueOrDefault(module) ?? Loggers["default"];

    /// <summary>For those who have no logger of their own here: the services and the server.</summary>
    public static void Tell(string kind, string module, string text)
    {
        if (kind != "info") File?.Write(kind, module, text);
        Written?.Invoke(kind, module, text);
    }
}

/// <summary>A module's logger.</summary>
public abstract class BaseLog(string module)
{
    public string Module { get; } = module;
    public bool Enabled { get; set; } = true;

    public virtual void Info(string message) => Logging.Tell("info", Module, message);

    public virtual void Warning(string message) => Logging.Tell("warning", Module, message);

    public virtual void Error(string message) => Logging.Tell("error", Module, message);

    public virtual void Assert(bool condition, string message, bool warningOnly = false)
    {
        if (condition || !Enabled) return;
        Console.Out.WriteLine("ASSERTION FAILED!: " + message);
        Logging.Tell(warningOnly ? "warning" : "error", Module, "ASSERTION FAILED!: " + message);
    }
}

/// <summary>Writes everything to the console.</summary>
public sealed class ConsoleLogger(string module) : BaseLog(module)
{
    public override void Info(string message)
    {
        base.Info(message);
        Write(message);
    }

    public override void Warning(string message)
    {
        base.Warning(message);
        Write(message);
    }

    public override void Error(string message)
    {
        base.Error(message);
        Write(message);
    }

    private void Write(string message)
    {
        if (Enabled) Console.Out.WriteLine(message);
    }
}

/// <summary>Writes failed assertions only.</summary>
public sealed class NoLogger(string module) : BaseLog(module);

/// <summary>Writes nothing to the console.</summary>
public sealed class DefaultLogger(string module) : BaseLog(module)
{
    public override void Assert(bool condition, string message, bool warningOnly = false) { }
}
