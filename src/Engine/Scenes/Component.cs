namespace Ostrel.Engine.Scenes;

/// <summary>
/// Something an object is or does. Hooks are empty; a type that does not override one is never called for it.
/// An exception in a hook is logged and ends that call alone.
/// </summary>
public abstract class Component
{
    internal static readonly Action<Component> Creating = static c => c.OnCreated();
    internal static readonly Action<Component> Starting = static c => c.OnStart();
    internal static readonly Action<Component> Enabling = static c => c.OnEnabled();
    internal static readonly Action<Component> Disabling = static c => c.OnDisabled();
    internal static readonly Action<Component> Updating = static c => c.OnUpdate();
    internal static readonly Action<Component> Animating = static c => c.OnAnimate();
    internal static readonly Action<Component> LateUpdating = static c => c.OnLateUpdate();
    internal static readonly Action<Component> LayingOut = static c => c.OnLayout();
    internal static readonly Action<Component> Destroying = static c => c.OnDestroyed();
    internal static readonly Action<Component> Pausing = static c => c.OnPaused(true);
    internal static readonly Action<Component> Resuming = static c => c.OnPaused(false);
    internal static readonly Action<Component> Quitting = static c => c.OnQuit();

    private bool enabled = true;
    private bool isRunning;

    public SceneObject Object { get; internal set; } = null!;

    public Stage Stage => Object.Stage;

    public Clock Clock => Object.Stage.Clock;

    public Transform Transform => Object.Transform;

    /// <summary>The transform of an object of the user interface.</summary>
    public RectTransform Rect => (RectTransform)Object.Transform;

    public bool IsDestroyed { get; internal set; }

    /// <summary>The component's own switch; it runs when its object is active too.</summary>
    public virtual bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            FollowActiveState();
        }
    }

    /// <summary>Switched on, on an active object and alive.</summary>
    public bool IsRunning => isRunning && !IsDestroyed;

    internal int Turn => UpdateOrder;

    internal bool HasStarted { get; set; }

    internal bool WasCreated { get; set; }

    /// <summary>Components with a lower order are updated first; equal ones in the order they were created.</summary>
    protected virtual int UpdateOrder => 0;

    public void Destroy()
    {
        if (IsDestroyed) return;
        MarkDestroyed();
        Stage.BuryAtEndOfFrame(this);
    }

    public void DestroyNow()
    {
        if (!IsDestroyed) MarkDestroyed();
        Bury();
    }

    /// <summary>Runs the steps to their first wait now and goes on with them every frame; ends with this component.</summary>
    public SceneTask StartTask(IEnumerator<Wait> steps) => Stage.Tasks.Start(this, steps);

    public void StopTasks() => Stage.Tasks.StopAll(this);

    /// <summary>Calls once after so many seconds of game time, also while the object is inactive; never after its destruction.</summary>
    public DelayedCall After(float seconds, Action call) => Stage.Tasks.Delay(Object, seconds, call);

    public T? Get<T>() where T : class => Object.Get<T>();

    /// <summary>Once, as soon as the whole tree the component was made with exists, whether it is active or not.</summary>
    protected virtual void OnCreated()
    {
    }

    /// <summary>Once, before its first update.</summary>
    protected virtual void OnStart()
    {
    }

    protected virtual void OnEnabled()
    {
    }

    protected virtual void OnDisabled()
    {
    }

    protected virtual void OnUpdate()
    {
    }

    /// <summary>After all updates and tasks: clips pose what they move.</summary>
    protected virtual void OnAnimate()
    {
    }

    /// <summary>After animation; sees the pose that will be drawn.</summary>
    protected virtual void OnLateUpdate()
    {
    }

    /// <summary>After the late updates, just before drawing: rectangles take their final place.</summary>
    protected virtual void OnLayout()
    {
    }

    protected virtual void OnDestroyed()
    {
    }

    /// <summary>The program goes to the background (true) or comes back (false).</summary>
    protected virtual void OnPaused(bool paused)
    {
    }

    protected virtual void OnQuit()
    {
    }

    /// <summary>Calls every listener of an event. One that fails is logged, and the others hear the news all the same.</summary>
    internal void Notify<TListener, TNews>(TListener? listeners, TNews news, Action<TListener, TNews> call) where TListener : Delegate
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                call(listener, news);
            }
            catch (Exception error)
            {
                Stage.Failed(this, error);
            }
        }
    }

    internal void FollowActiveState()
    {
        if (!WasCreated) return;
        var shouldRun = enabled && !IsDestroyed && Object.IsActive;
        if (shouldRun == isRunning) return;
        isRunning = shouldRun;
        if (shouldRun) Stage.ComponentEnabled(this);
        else Stage.Guard(this, Disabling);
    }

    internal void MarkDestroyed()
    {
        IsDestroyed = true;
        Stage.Tasks.StopAll(this);
    }

    internal void Bury()
    {
        if (Object.Forget(this)) RunDestroyedHooks();
    }

    internal void RunDestroyedHooks()
    {
        if (!IsDestroyed) MarkDestroyed();
        if (!WasCreated) return;
        FollowActiveState();
        Stage.ComponentGone(this);
        WasCreated = false;
        Stage.Guard(this, Destroying);
    }
}
