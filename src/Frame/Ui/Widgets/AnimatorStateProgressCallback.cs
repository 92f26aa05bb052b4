using Ostrel.Engine.Animation;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>Calls once when the animator's state has played past a share of its clip, then goes.</summary>
public sealed class AnimatorStateProgressCallback : BehaviourBase
{
    public Action? Callback { get; set; }

    /// <summary>1 is the end.</summary>
    public float Progress { get; set; }

    protected override void OnLateUpdate()
    {
        if (Get<Animator>() is { } animator && animator.NormalizedTime <= Progress) return;
        Destroy();
        Callback?.Invoke();
    }
}
