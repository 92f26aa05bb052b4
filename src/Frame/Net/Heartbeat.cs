namespace Ostrel.Frame.Net;

/// <summary>Asks again and again whether somebody answers, and tells once when nobody does any more.</summary>
/// <param name="answers">Asks him.</param>
public sealed class Heartbeat(Func<Task<bool>> answers)
{
    private SceneTask? beats;

    public bool Running { get; private set; }

    /// <param name="onFailed">Hears of it; nobody is asked any more.</param>
    /// <param name="owner">It ends with this component.</param>
    /// <param name="interval">Seconds from an answer to the next question.</param>
    public void Run(Action onFailed, Component owner, float interval)
    {
        Stop();
        Running = true;
        beats = owner.StartTask(Beat(onFailed, interval));
    }

    public void Stop()
    {
        Running = false;
        beats?.Stop();
    }

    private IEnumerator<Wait> Beat(Action onFailed, float interval)
    {
        while (true)
        {
            var answer = answers();
            yield return Wait.Until(() => answer.IsCompleted);
            if (!answer.IsCompletedSuccessfully || !answer.Result) break;
            yield return Wait.RealSeconds(interval);
        }

        Running = false;
        onFailed();
    }
}
