namespace Ostrel.Frame.Ui;

/// <summary>
/// Those who want to hear of something, told in the order in which they came. Whoever comes or goes meanwhile does so from
/// the next time on. One that fails is logged and the others are told.
/// </summary>
/// <param name="log">Is told who failed.</param>
/// <param name="name">What has happened, for the log.</param>
public sealed class EventManager<T>(IEngineLog log, string name = "event")
{
    private Action<T>? events;

    public void StartListening(Action<T> listener) => events += listener;

    /// <summary>Takes back the last time that it came.</summary>
    public void StopListening(Action<T> listener) => events -= listener;

    public void TriggerEvent(T what)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(events))
        {
            try
            {
                listener(what);
            }
            catch (Exception error)
            {
                log.Error($"{listener.Method.DeclaringType?.Name}.{listener.Method.Name} on {name} {what}", error);
            }
        }
    }
}
