namespace Ostrel.Frame.Ui;

public interface IEventDispatcher
{
    void Dispatch(Event evt);

    /// <summary>A handler registered twice is called twice.</summary>
    void Register(Action<Event> action);

    /// <summary>For the events of one type; the handler gets their first text.</summary>
    void Register(Types type, Action<string?> action);

    /// <summary>Takes back the last registration of the handler.</summary>
    void Unregister(Action<Event> action);

    void Unregister(Types type, Action<string?> action);
}

/// <summary>
/// Tells each event to the handlers of all events, then to those of its type, in the order in which they were registered.
/// Whoever comes or goes during an event does so from the next one on. A handler that fails is logged and the others are told.
/// </summary>
public sealed class EventDispatcher(IEngineLog log) : IEventDispatcher
{
    private readonly Dictionary<Types, Action<string?>?> byType = [];
    private Action<Event>? handlers;

    public void Dispatch(Event evt)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers)) Tell(handler, evt, evt);
        foreach (var handler in Delegate.EnumerateInvocationList(byType.GetValueOrDefault(evt.Type))) Tell(handler, evt.Param, evt);
    }

    public void Register(Action<Event> action) => handlers += action;

    public void Register(Types type, Action<string?> action) => byType[type] = byType.GetValueOrDefault(type) + action;

    public void Unregister(Action<Event> action) => handlers -= action;

    public void Unregister(Types type, Action<string?> action) => byType[type] = byType.GetValueOrDefault(type) - action;

    private void Tell<T>(Action<T> handler, T what, Event evt)
    {
        try
        {
            handler(what);
        }
        catch (Exception error)
        {
            log.Error($"{handler.Method.DeclaringType?.Name}.{handler.Method.Name} on {evt}", error);
        }
    }
}
