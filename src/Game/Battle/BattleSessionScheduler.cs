namespace Ostrel.Game.Battle;

/// <summary>Runs actions at their battle time, which stands still while the battle is paused.</summary>
public sealed class BattleSessionScheduler
{
    /// <summary>The latest first, so that the next due action is the last.</summary>
    private readonly List<Timing> scheduledActions = [];
    private int battleSessionTime;

    /// <summary>Hears the battle time whenever it has moved.</summary>
    public event Action<int>? ElapsedTimeChanged;

    /// <summary>Milliseconds of battle time since the battle was created.</summary>
    public int BattleElapsedTime() => battleSessionTime;

    /// <summary>A repeating action runs once a tick at most and catches up in those that follow; it never ends.</summary>
    public void Schedule(Action action, float delayInSeconds, bool repeat = false)
    {
        scheduledActions.Add(new Timing(action, (int)(delayInSeconds * 1000), repeat) { StartTime = battleSessionTime + (int)(delayInSeconds * 1000) });
        SortActionsByStartTime();
    }

    public void Update(int elapsedTimeMs)
    {
        battleSessionTime += elapsedTimeMs;
        if (elapsedTimeMs > 0) ElapsedTimeChanged?.Invoke(battleSessionTime);

        // Actions may schedule others, so what is due is taken out before any of it runs.
        var first = scheduledActions.Count;
        while (first > 0 && scheduledActions[first - 1].StartTime <= battleSessionTime) first--;
        if (first == scheduledActions.Count) return;
        var due = scheduledActions[first..];
        scheduledActions.RemoveRange(first, due.Count);
        for (var i = due.Count - 1; i >= 0; i--)
        {
            var timing = due[i];
            if (timing.Repeat)
            {
                timing.StartTime += timing.PeriodMs;
                scheduledActions.Add(timing);
            }

            timing.Action();
        }

        SortActionsByStartTime();
    }

    private void SortActionsByStartTime() => scheduledActions.Sort(static (one, other) => other.StartTime.CompareTo(one.StartTime));

    private sealed record Timing(Action Action, int PeriodMs, bool Repeat)
    {
        public int StartTime { get; set; }
    }
}
