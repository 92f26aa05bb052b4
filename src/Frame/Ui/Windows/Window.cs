using Ostrel.Engine.Animation;

namespace Ostrel.Frame.Ui.Windows;

/// <summary>
/// The view of a window. Its object fills the screen; what the player sees as the window is the child "Panel", which the
/// clips of its animator move.
/// </summary>
public class Window : UiComponent, IClipEvents
{
    private Veil? veil;

    public enum State
    {
        Open,
        Opening,
        Closing,
        Closed,
    }

    /// <summary>Set when the animator is not on the window's own object. Without any, it moves as all windows do.</summary>
    public Animator? WindowAnimator { get; set; }

    /// <summary>A closed window waits for its next opening instead of being destroyed.</summary>
    public bool Cache { get; set; }

    /// <summary>It hides all behind it, so the section of the main frame is not drawn meanwhile.</summary>
    public bool FullScreen { get; set; }

    /// <summary>It moves by itself when it opens, and calls <see cref="OnEvent"/> with "OpenFinished" when it is done.</summary>
    public bool CustomOpenAnim { get; set; }

    /// <summary>The animator's triggers; their clips are called "Window" and the trigger. Empty: it is there, or gone, at once.</summary>
    public string OpenAnim { get; set; } = "Open";

    public string CloseAnim { get; set; } = "Close";

    public bool CloseByTapOutside { get; set; }

    public event Action<Window>? OpenStart;

    public event Action<Window>? OpenFinished;

    public event Action<Window>? CloseStart;

    public event Action<Window>? CloseFinished;

    /// <summary>Every frame while it opens or closes, with how much of the time has passed.</summary>
    public event Action<Window, State, float>? ProgressChanged;

    public double OpenStartTime { get; private set; }

    public float OpenDuration { get; private set; }

    public double CloseStartTime { get; private set; }

    public float CloseDuration { get; private set; }

    public Animator? Animator => WindowAnimator ?? Get<Animator>();

    public State CurrentState { get; private set; }

    /// <summary>Gets the parameter with which the window is opened, after its controller.</summary>
    public override void Init(object? param)
    {
        base.Init(param);
        Rect.LocalScale = System.Numerics.Vector3.One;
        Rect.LocalPosition = default;
    }

    public void MakeFullscreen() => Rect.Stretch();

    /// <summary>Another window is still closing: it is there, but unseen.</summary>
    public void Wait() => Animator?.Play("Wait");

    public void Open(bool skipAnim)
    {
        (OpenStartTime, CurrentState) = (Clock.Time, State.Opening);
        OpenDuration = skipAnim || CustomOpenAnim ? 0 : Play(OpenAnim);
        skipAnim |= OpenDuration == 0 && !CustomOpenAnim;
        Tell(OpenStart);
        OnOpen();
        (veil ??= Object.GetOrAdd<Veil>()).Drop();
        if (skipAnim) OnEvent(UiDefs.Triggers.OpenFinished);
    }

    public void Close(bool immediately = false)
    {
        (CloseStartTime, CurrentState) = (Clock.Time, State.Closing);
        CloseDuration = immediately || !Object.IsActive ? 0 : Play(CloseAnim);
        immediately = CloseDuration == 0;
        Tell(CloseStart);
        OnClose();
        if (immediately) OnEvent(UiDefs.Triggers.CloseFinished);
    }

    /// <summary>Ends the opening or the closing; an end that is not due any more is ignored.</summary>
    public void OnEvent(string eventName)
    {
        switch (eventName)
        {
            case UiDefs.Triggers.OpenFinished when CurrentState == State.Opening:
                CurrentState = State.Open;
                Tell(OpenFinished);
                break;
            case UiDefs.Triggers.CloseFinished when CurrentState == State.Closing:
                CurrentState = State.Closed;
                Tell(CloseFinished);
                break;
        }
    }

    void IClipEvents.OnClipEvent(ClipEvent happening, AnimationClip clip) => OnEvent(happening.Name);

    protected override void OnCreated()
    {
        if (Animator is null) Object.Add(new Animator { Controller = Stage.Painter.Animations.LoadController("Animations/Window") });
    }

    public virtual void OnOpen()
    {
    }

    public virtual void OnClose()
    {
    }

    protected override void OnUpdate()
    {
        if (CurrentState == State.Opening)
        {
            // What lies behind stays until there is something to see.
            if (veil!.IsDown) OpenStartTime = Clock.Time;
            if (Follow(OpenStartTime, OpenDuration) && !CustomOpenAnim) OnEvent(UiDefs.Triggers.OpenFinished);
        }
        else if (CurrentState == State.Closing && Follow(CloseStartTime, CloseDuration))
        {
            OnEvent(UiDefs.Triggers.CloseFinished);
        }
    }

    /// <summary>Tells how far it is; true at the end.</summary>
    private bool Follow(double since, float duration)
    {
        var progress = duration > 0 ? (float)((Clock.Time - since) / duration) : 1;
        ProgressChanged?.Invoke(this, CurrentState, progress);
        return progress >= 1;
    }

    /// <summary>One that fails must not keep the window from going: others would wait for that for ever.</summary>
    private void Tell(Action<Window>? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(this);
            }
            catch (Exception error)
            {
                Stage.Log.Error($"{Object.Name}: what belongs to its opening or closing failed", error);
            }
        }
    }

    /// <summary>Starts the animation and returns its length; 0 when there is none.</summary>
    private float Play(string trigger)
    {
        if (trigger.Length == 0 || Animator is not { } animator) return 0;
        animator.SetTrigger(trigger);
        return animator.Clips.FirstOrDefault(clip => clip.Name == "Window" + trigger)?.Length ?? 0;
    }
}
