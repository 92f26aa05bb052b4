/*
 * Puts a coloured mark of the level before a message and writes it to the console if it passes the
 * shared filter. Overloads with arguments format the text first, in the invariant culture, then
 * take the same path through MarkUpMessage and InternalLog. Assert bypasses both and reports by
 * exception.
 */
using System.Diagnostics;
using System.Globalization;
using System.Runtime.CompilerServices;

namespace Ostrel.Logic.Core;

/// <summary>The developers' log: messages with a coloured mark of their level, filtered by a text.</summary>
public static class Log
{
    public enum MessageType
    {
        Info = 0,
        Warning = 1,
        Error = 2,
    }

    /// <summary>Only messages that contain this text, in any letter case, are written; none set writes all.</summary>
    public static string? LogSubstringFilter { get; set; }

    public static void Info(string message) => InternalLog(MarkUpMessage(message, MessageType.Info));

    /// <summary>
    /// string.Format reads the text here, so a literal brace must be doubled and an index without
    /// an argument throws FormatException. A message passed alone takes the other overload and
    /// keeps its braces.
    /// </summary>
    public static void Info(string format, params object?[] arguments) => Info(string.Format(CultureInfo.InvariantCulture, format, arguments));

    public static void Warning(string message) => InternalLog(MarkUpMessage(message, MessageType.Warning));

    public static void Warning(string format, params object?[] arguments) => Warning(string.Format(CultureInfo.InvariantCulture, format, arguments));

    public static void Error(string message) => InternalLog(MarkUpMessage(message, MessageType.Error));

    public static void Error(string format, params object?[] arguments) => Error(string.Format(CultureInfo.InvariantCulture, format, arguments));

    public static string MarkUpMessage(string message, MessageType type) => type switch
    {
        MessageType.Info => "<color=green>Info:</color>" + message,
        MessageType.Warning => "<color=yellow>Warning:</color>" + message,
        MessageType.Error => "<color=red>Error:</color>" + message,
        _ => message,
    };

    public static void InternalLog(string text)
    {
        // The search covers the mark too: the filter "error" lets through whatever Error logs,
        // since "<color=red>Error:</color>" contains it.
        if (string.IsNullOrEmpty(LogSubstringFilter) || text.Contains(LogSubstringFilter, StringComparison.InvariantCultureIgnoreCase))
            Console.Out.WriteLine(text);
    }

    public static void Assert(bool condition, string message, bool warningOnly = false)
    {
        if (!condition && !warningOnly) throw new InvalidOperationException("Core.Dbg.Assert - " + message);
    }

    /// <summary>The calling method as "[namespace.type.method]".</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    public static string GetStackTracePoint()
    {
        // Frame 0 is this method and frame 1 its caller; inlining this method would shift that
        // count.
        var caller = new StackFrame(1).GetMethod();
        return $"[{caller?.DeclaringType?.Namespace}.{caller?.DeclaringType?.Name}.{caller?.Name}]";
    }
}
