namespace Ostrel.Frame.Core;

/// <summary>Runs actions at the end of a frame, after a time, or in every frame.</summary>
public interface IFrameUpdater
{
    /// <summary>Repeated: in every frame. At the end of the frame: once, after this one has been drawn. Neither: never; both: not possible.</summary>
    void Schedule(Action action, bool repeat, bool endFrame);

    /// <summary>Once, after so many seconds of game time and never inside this call.</summary>
    void Schedule(Action action, float after);

    /// <summary>Ends one repetition of the action, the one added last.</summary>
    void Stop(Action action);
}

public sealed class FrameUpdater : Component, IFrameUpdater
{
    private Action? repeated;

    public void Schedule(Action action, bool repeat, bool endFrame)
    {
        if (repeat && endFrame) throw new NotImplementedException("Nothing is repeated at the end of the frame.");
        if (repeat) repeated += action;
        else if (endFrame) StartTask(Run(action, Wait.EndOfFrame));
    }

    public void Schedule(Action action, float after) => StartTask(Run(action, Wait.Seconds(after)));

    public void Stop(Action action) => repeated -= action;

    protected override void OnUpdate() => repeated.Raise();

    private static IEnumerator<Wait> Run(Action action, Wait wait)
    {
        yield return wait;
        action();
    }
}
