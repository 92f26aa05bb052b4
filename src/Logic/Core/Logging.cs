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

    /// <summary>The logger of the module, or that of "default" for a name without one.</summary>
    public static BaseLog Get(string module) => Loggers.GetValueOrDefault(module) ?? Loggers["default"];
}

/// <summary>A module's logger.</summary>
public abstract class BaseLog(string module)
{
    public string Module { get; } = module;
    public bool Enabled { get; set; } = true;

    public abstract void Info(string message);

    public virtual void Warning(string message) => Logging.File?.Write("warning", Module, message);

    public virtual void Error(string message) => Logging.File?.Write("error", Module, message);

    public virtual void Assert(bool condition, string message, bool warningOnly = false)
    {
        if (condition || !Enabled) return;
        Console.Out.WriteLine("ASSERTION FAILED!: " + message);
        Logging.File?.Write(warningOnly ? "warning" : "error", Module, "ASSERTION FAILED!: " + message);
    }
}

/// <summary>Writes everything to the console.</summary>
public sealed class ConsoleLogger(string module) : BaseLog(module)
{
    public override void Info(string message) => Write(message);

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
public sealed class NoLogger(string module) : BaseLog(module)
{
    public override void Info(string message) { }
}

/// <summary>Writes nothing to the console.</summary>
public sealed class DefaultLogger(string module) : BaseLog(module)
{
    public override void Info(string message) { }

    public override void Assert(bool condition, string message, bool warningOnly = false) { }
}
