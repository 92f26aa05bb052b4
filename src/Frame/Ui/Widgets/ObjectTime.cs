namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Calls once when a moment has passed, then goes.</summary>
public sealed class ObjectTimeCallback : UiComponent
{
    private const long Never = -1;

    private long time = Never;
    private Action? callback;

    /// <summary>In Unix milliseconds, -1 for never; a call that still waits on the object is replaced.</summary>
    public static void Create(long time, SceneObject thing, Action callback)
    {
        var waiting = thing.GetOrAdd<ObjectTimeCallback>();
        (waiting.time, waiting.callback) = (time, callback);
    }

    protected override void OnUpdate()
    {
        if (time == Never || time >= Clock.UnixMilliseconds) return;
        Destroy();
        callback?.Invoke();
    }
}

/// <summary>Shows its object until a moment has passed.</summary>
public sealed class ObjectTimeDeactivator : UiComponent
{
    private const long Never = -1;

    private long time = Never;

    /// <summary>In Unix milliseconds, -1 for ever.</summary>
    public static void CreateDeactivator(long time, SceneObject thing)
    {
        thing.GetOrAdd<ObjectTimeDeactivator>().time = time;
        thing.ActiveSelf = true;
    }

    protected override void OnUpdate()
    {
        if (time != Never && time < Clock.UnixMilliseconds) Object.ActiveSelf = false;
    }
}
