namespace Ostrel.Engine.Scenes;

/// <summary>What a task waits for before its next step.</summary>
public readonly struct Wait
{
    private readonly Kind kind;
    private readonly float seconds;
    private readonly object? subject;

    private Wait(Kind kind, float seconds = 0, object? subject = null)
    {
        this.kind = kind;
        this.seconds = seconds;
        this.subject = subject;
    }

    private enum Kind
    {
        NextFrame,
        EndOfFrame,
        GameTime,
        RealTime,
        Condition,
        Task,
        Async,
    }

    public static Wait NextFrame => default;

    /// <summary>Until the frame has been drawn.</summary>
    public static Wait EndOfFrame => new(Kind.EndOfFrame);

    internal bool IsForEndOfFrame => kind == Kind.EndOfFrame;

    /// <summary>Game time; 0 is the next frame.</summary>
    public static Wait Seconds(float seconds) => new(Kind.GameTime, seconds);

    /// <summary>Time that neither slows down nor stops with the game.</summary>
    public static Wait RealSeconds(float seconds) => new(Kind.RealTime, seconds);

    /// <summary>Tested once a frame.</summary>
    public static Wait Until(Func<bool> condition) => new(Kind.Condition, 0, condition);

    public static Wait For(SceneTask task) => new(Kind.Task, 0, task);

    /// <summary>Until a library call has ended, well or badly; the caller looks at its result.</summary>
    public static Wait For(Task call) => new(Kind.Async, 0, call);

    /// <summary>When the wait is over, on the clock that it counts.</summary>
    internal double EndsAt(Clock clock) => kind switch
    {
        Kind.GameTime => clock.Time + seconds,
        Kind.RealTime => clock.UnscaledTime + seconds,
        _ => 0,
    };

    internal bool IsOver(Clock clock, double end) => kind switch
    {
        Kind.GameTime => clock.Time >= end,
        Kind.RealTime => clock.UnscaledTime >= end,
        Kind.Condition => ((Func<bool>)subject!)(),
        Kind.Task => ((SceneTask)subject!).HasEnded,
        Kind.Async => ((Task)subject!).IsCompleted,
        _ => true,
    };

    /// <summary>True when what is waited for had already ended, so that the task need not lose a frame.</summary>
    internal bool WasOverAtOnce() => kind switch
    {
        Kind.Task => ((SceneTask)subject!).HasEnded,
        Kind.Async => ((Task)subject!).IsCompleted,
        _ => false,
    };
}

/// <summary>Steps run over several frames. Ending it early runs the steps' <c>finally</c> blocks.</summary>
public sealed class SceneTask
{
    private readonly Component owner;
    private readonly IEnumerator<Wait> steps;
    private Wait wait;
    private double waitEnd;
    private long waitStart;
    private bool isStepping;
    private bool stopAsked;

    internal SceneTask(Component owner, IEnumerator<Wait> steps)
    {
        this.owner = owner;
        this.steps = steps;
    }

    public bool HasEnded { get; private set; }

    internal Component Owner => owner;

    public void Stop()
    {
        if (HasEnded) return;
        if (isStepping)
        {
            // A task that stops itself ends at its next wait.
            stopAsked = true;
            return;
        }

        End();
    }

    internal void Advance(Clock clock, bool endOfFrame)
    {
        if (HasEnded || isStepping || wait.IsForEndOfFrame != endOfFrame || !owner.Object.IsActive) return;
        if (!endOfFrame && waitStart == clock.Frame) return;
        try
        {
            if (!wait.IsOver(clock, waitEnd)) return;
        }
        catch (Exception error)
        {
            owner.Stage.Failed(owner, error);
            End();
            return;
        }

        Step(clock);
    }

    internal void Step(Clock clock)
    {
        isStepping = true;
        try
        {
            do
            {
                if (!steps.MoveNext())
                {
                    stopAsked = true;
                    break;
                }

                wait = steps.Current;
            }
            while (!stopAsked && wait.WasOverAtOnce());
            (waitStart, waitEnd) = (clock.Frame, wait.EndsAt(clock));
        }
        catch (Exception error)
        {
            owner.Stage.Failed(owner, error);
            stopAsked = true;
        }
        finally
        {
            isStepping = false;
        }

        if (stopAsked) End();
    }

    private void End()
    {
        HasEnded = true;
        try
        {
            steps.Dispose();
        }
        catch (Exception error)
        {
            owner.Stage.Failed(owner, error);
        }
    }
}

/// <summary>A call that waits for its time.</summary>
public sealed class DelayedCall
{
    internal DelayedCall(SceneObject owner, double due, Action call)
    {
        Owner = owner;
        Due = due;
        Call = call;
    }

    internal SceneObject Owner { get; }

    internal double Due { get; }

    internal Action? Call { get; private set; }

    public void Cancel() => Call = null;
}

/// <summary>All running tasks and delayed calls of a stage, in the order they were started.</summary>
public sealed class TaskRunner
{
    private readonly Stage stage;
    private readonly List<SceneTask> tasks = [];
    private readonly List<DelayedCall> calls = [];

    internal TaskRunner(Stage stage) => this.stage = stage;

    internal SceneTask Start(Component owner, IEnumerator<Wait> steps)
    {
        var task = new SceneTask(owner, steps);
        if (owner.IsDestroyed)
        {
            task.Stop();
            return task;
        }

        task.Step(stage.Clock);
        if (!task.HasEnded) tasks.Add(task);
        return task;
    }

    internal DelayedCall Delay(SceneObject owner, float seconds, Action call)
    {
        var delayed = new DelayedCall(owner, stage.Clock.Time + seconds, call);
        calls.Add(delayed);
        return delayed;
    }

    internal void StopAll(Component owner)
    {
        for (var i = 0; i < tasks.Count; i++)
        {
            if (tasks[i].Owner == owner) tasks[i].Stop();
        }
    }

    internal void ForgetDelayed(SceneObject owner)
    {
        foreach (var call in calls)
        {
            if (call.Owner == owner) call.Cancel();
        }
    }

    internal void Run()
    {
        // Calls and tasks added now have their turn in the next frame.
        var count = calls.Count;
        for (var i = 0; i < count; i++)
        {
            var delayed = calls[i];
            if (delayed.Call is not { } call || delayed.Due > stage.Clock.Time) continue;
            delayed.Cancel();
            try
            {
                call();
            }
            catch (Exception error)
            {
                stage.Failed(delayed.Owner, error);
            }
        }

        calls.RemoveAll(static call => call.Call is null);
        Advance(endOfFrame: false);
    }

    internal void RunEndOfFrame() => Advance(endOfFrame: true);

    private void Advance(bool endOfFrame)
    {
        var count = tasks.Count;
        for (var i = 0; i < count; i++) tasks[i].Advance(stage.Clock, endOfFrame);
        tasks.RemoveAll(static task => task.HasEnded);
    }
}
