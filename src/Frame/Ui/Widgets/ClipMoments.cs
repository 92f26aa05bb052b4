using Ostrel.Engine.Animation;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>
/// What a screen waits for while a clip plays. Every moment comes once and in its order: those that the clip has not told
/// of shortly after it should have ended come then.
/// </summary>
/// <param name="owner">With its object the moments go.</param>
/// <param name="moments">The clip's events and what they set off; the last one is the end.</param>
public sealed class ClipMoments(Engine.Scenes.Component owner, params (string Event, Action Happens)[] moments)
{
    private const float Patience = 0.3f;

    private int next = moments.Length;
    private DelayedCall? deadline;

    public bool Playing => next < moments.Length;

    public void Play(Animator? animator, string state)
    {
        Cancel();

        // What the clip before still tells as it is cut off belongs to nobody.
        animator?.Play(state);
        next = 0;
        deadline = owner.After((animator?.Clip?.Length ?? 0) + Patience, () => Reach(moments[^1].Event));
    }

    /// <summary>The clip tells of a moment; those before it that are still missing come first.</summary>
    public void Reach(string happening)
    {
        var last = Array.FindIndex(moments, moment => moment.Event == happening);
        for (var playing = deadline; next <= last && deadline == playing;) moments[next++].Happens();
    }

    /// <summary>Nothing more comes.</summary>
    public void Cancel()
    {
        next = moments.Length;
        deadline?.Cancel();
        deadline = null;
    }
}
