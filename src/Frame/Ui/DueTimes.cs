using Ostrel.Logic.Protocol;

namespace Ostrel.Frame.Ui;

/// <summary>
/// Times that change something on the server: a chest is ready, an offer ends. When one has come the server is asked for
/// news once, however many screens wait for it and however long the answer takes; then all of them are told.
/// </summary>
/// <param name="ask">Asks for what is new.</param>
/// <param name="now">In Unix milliseconds.</param>
public sealed class DueTimes(Func<SentRequest> ask, Func<long> now)
{
    /// <summary>Until a time is asked for again that the server still names; doubles with each try.</summary>
    private const long FirstPause = 15_000;

    private readonly Dictionary<long, Due> times = [];

    /// <param name="time">In Unix milliseconds of this device.</param>
    /// <param name="then">Runs once, when the server has told what is new, or cannot.</param>
    public void Await(long time, Action then)
    {
        if (!times.TryGetValue(time, out var due)) times[time] = due = new Due { AskAt = time };
        due.Waiting += then;
    }

    public void Forget(long time, Action then)
    {
        if (times.TryGetValue(time, out var due)) due.Waiting -= then;
    }

    /// <summary>Called every second.</summary>
    public void Tick()
    {
        foreach (var due in times.Values.Where(due => due is { IsAsked: false, Waiting: not null } && due.AskAt <= now()).ToList())
        {
            due.IsAsked = true;
            ask().Finally(() => Tell(due));
        }
    }

    private void Tell(Due due)
    {
        due.IsAsked = false;
        due.Pause = due.Pause == 0 ? FirstPause : due.Pause * 2;
        due.AskAt = now() + due.Pause;
        var waiting = due.Waiting;
        due.Waiting = null;
        waiting?.Invoke();
    }

    private sealed class Due
    {
        public Action? Waiting { get; set; }

        public bool IsAsked { get; set; }

        public long AskAt { get; set; }

        public long Pause { get; set; }
    }
}
