/*
 * Calls an event's handlers one after another on the caller's thread, each in its own try block,
 * and logs what they throw to the default log.
 */
namespace Ostrel.Logic.Core;

/// <summary>Raises an event so that a handler that fails is logged and does not silence the others.</summary>
public static class Handlers
{
    public static void Raise(this Action? handlers)
    {
        // A null event, one without subscribers, gives an empty enumeration, so callers need no
        // null check.
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler();
            }
            catch (Exception e)
            {
                Report(e);
            }
        }
    }

    public static void Raise<T>(this Action<T>? handlers, T argument)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            try
            {
                handler(argument);
            }
            catch (Exception e)
            {
                Report(e);
            }
        }
    }

    private static void Report(Exception e) => Logging.Get("default").Error($"An event handler failed: {e}");
}
