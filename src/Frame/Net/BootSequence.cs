namespace Ostrel.Frame.Net;

/// <summary>How a step ended; the message of a failure is shown to the player.</summary>
/// <param name="Cause">For the log alone.</param>
public readonly record struct StepResult(bool IsOk, string Message = "", int Code = 0, Exception? Cause = null)
{
    public static readonly StepResult Ok = new(true);
}

/// <summary>One step of a boot. It reports once, in a later frame or at once.</summary>
public interface IBootStep
{
    void Start(Action<StepResult> finished);
}

/// <summary>Runs its steps one after the other. A failure is shown, and its confirmation begins again with the first step.</summary>
public sealed class BootSequence(ISessionHost host, params IReadOnlyList<IBootStep> steps)
{
    private static readonly BaseLog Log = Logging.Get("net");

    /// <summary>Counts the starts: a step of an earlier run has no say any more.</summary>
    private int run;

    public event Action? OnFinished;

    public void Boot() => Start(0, ++run);

    public void Stop() => run++;

    private void Start(int step, int ofRun)
    {
        if (step == steps.Count)
        {
            OnFinished.Raise();
            return;
        }
        try
        {
            steps[step].Start(result =>
            {
                if (ofRun != run) return;
                if (result.IsOk) Start(step + 1, ofRun);
                else Fail(result.Message, $"{result.Message} {result.Cause}");
            });
        }
        catch (Exception error)
        {
            Fail(host.GetText("STR_START_FAILED"), $"{error}");
        }

        void Fail(string message, string cause)
        {
            Log.Error($"{steps[step].GetType().Name} failed: {cause}");
            host.OpenMessage("", message, Boot, host.GetText("STR_RETRY"));
        }
    }
}
