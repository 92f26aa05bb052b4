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

/// <summary>Tells each event to the handlers of all events, then to those of its type.</summary>
public sealed class EventDispatcher(IEngineLog log) : IEventDispatcher
{
    private readonly EventManager<Event> all = new(log);
    private readonly Dictionary<Types, EventManager<string?>> byType = [];

    public void Dispatch(Event evt)
    {
        all.TriggerEvent(evt);
        byType.GetValueOrDefault(evt.Type)?.TriggerEvent(evt.Param);
    }

    public void Register(Action<Event> action) => all.StartListening(action);

    public void Register(Types type, Action<string?> action)
    {
        if (!byType.TryGetValue(type, out var listeners)) byType[type] = listeners = new EventManager<string?>(log, $"{type}");
        listeners.StartListening(action);
    }

    public void Unregister(Action<Event> action) => all.StopListening(action);

    public void Unregister(Types type, Action<string?> action) => byType.GetValueOrDefault(type)?.StopListening(action);
}
