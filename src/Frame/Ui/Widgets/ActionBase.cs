using Ostrel.Engine.Animation;
using Ostrel.Engine.Audio;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Does something in a template when a certain UI event comes, without code.</summary>
public abstract class ActionBase : BehaviourBase
{
    /// <summary>Goes out with <see cref="Types.ActionFinished"/>, so that one action can follow another.</summary>
    public string Name { get; set; } = "";

    public Types Type { get; set; }

    /// <summary>The text that the event must bring.</summary>
    public string? Param { get; set; }

    public float Delay { get; set; }

    public event Action? OnRunAction;

    public void Run()
    {
        if (Delay > 0) After(Delay, RunInternal);
        else RunInternal();
    }

    protected abstract void OnRun();

    protected void Finish() => Event.Send(Types.ActionFinished, Name);

    protected override void OnEnabled() => Event.Register(OnEventReceived);

    protected override void OnDisabled() => Event.Unregister(OnEventReceived);

    private void OnEventReceived(Event evt)
    {
        if (evt.Type == Type && evt.Param == Param) Run();
    }

    private void RunInternal()
    {
        OnRunAction?.Invoke();
        OnRun();
    }
}

public sealed class ActionSound : ActionBase
{
    public string ClipName { get; set; } = "";

    public AudioClip? Clip { get; set; }

    protected override void OnRun()
    {
        if (Clip is not null) Root.Instance.Sound.PlaySfx(Clip);
        else if (ClipName.Length > 0) Root.Instance.Sound.PlaySfx(ClipName);
    }
}

/// <summary>Switches an object on, whose animator then plays.</summary>
public sealed class ActionAnim : ActionBase
{
    private bool isStarted;

    public Animator Anim = null!;

    /// <summary>It plays once only.</summary>
    public bool DestroyAfterFinish { get; set; } = true;

    protected override void OnRun()
    {
        Anim.Object.ActiveSelf = true;
        Anim.Rebind();
        isStarted = true;
    }

    protected override void OnLateUpdate()
    {
        if (!isStarted || Anim.IsPlaying) return;
        isStarted = false;
        Finish();
        if (DestroyAfterFinish) Destroy();
    }
}

/// <summary>Switches objects on or off.</summary>
public sealed class ActionEnabler : ActionBase
{
    public bool Enable { get; set; }

    public List<SceneObject> Objects { get; set; } = [];

    protected override void OnRun()
    {
        foreach (var thing in Objects) thing.ActiveSelf = Enable;
        Finish();
    }
}
