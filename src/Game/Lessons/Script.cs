namespace Ostrel.Game.Lessons;

/// <summary>
/// Goes through the steps of a lesson, each as soon as the one before is over. What the lesson shows, locks or stops in
/// <c>using</c> blocks is undone when it ends, however it ends.
/// </summary>
public sealed class Script
{
    private readonly IEnumerator<Step> steps;
    private readonly Action<Exception> failed;
    private IDisposable? waiting;
    private int reached;
    private bool isStepping;

    /// <param name="steps">The lesson.</param>
    /// <param name="failed">Hears what went wrong; the script is over then.</param>
    public Script(IEnumerable<Step> steps, Action<Exception> failed)
    {
        this.steps = steps.GetEnumerator();
        this.failed = failed;
    }

    public bool HasEnded { get; private set; }

    public void Start() => Run();

    public void Stop()
    {
        if (HasEnded) return;
        HasEnded = true;
        StopWaiting();

        // Steps that end their own lesson are cleared away when they return.
        if (!isStepping) steps.Dispose();
    }

    /// <summary>A step that is over, or whose turn has passed, is heard no more.</summary>
    private void GoOn(int from)
    {
        if (HasEnded || from != reached) return;
        reached++;
        if (isStepping) return;
        StopWaiting();
        Run();
    }

    private void Run()
    {
        isStepping = true;
        try
        {
            // Some steps are over as soon as they begin.
            for (var at = -1; at != reached && !HasEnded;)
            {
                StopWaiting();
                if (!steps.MoveNext())
                {
                    HasEnded = true;
                }
                else if (!HasEnded)
                {
                    var own = at = reached;
                    waiting = steps.Current(() => GoOn(own));
                }
            }
        }
        catch (Exception error)
        {
            HasEnded = true;
            failed(error);
        }
        finally
        {
            isStepping = false;
        }

        if (!HasEnded) return;
        StopWaiting();
        steps.Dispose();
    }

    private void StopWaiting()
    {
        var over = waiting;
        waiting = null;
        over?.Dispose();
    }
}
