namespace Ostrel.Logic.Core;

/// <summary>Runs jobs once per frame on the shared clock, in the order in which they were added.</summary>
public interface IScheduler
{
    /// <summary>Adds a job that runs every frame; chain <see cref="IScheduledAction.At"/>, Repeat and Once to change that.</summary>
    IScheduledAction Add(Action<long> action);

    void Remove(IScheduledAction action);
}

public interface IScheduledAction
{
    /// <summary>The job runs in the first frame whose clock (in seconds) is past this time.</summary>
    long NextTimeMs { get; }

    /// <summary>Moves the next time on by this many seconds after each run.</summary>
    IScheduledAction Repeat(long interval);

    IScheduledAction At(long time);

    /// <summary>Removes the job after its first run.</summary>
    IScheduledAction Once();
}

public sealed class Scheduler : IScheduler
{
    private readonly List<ScheduledAction> actions = [];
    private readonly BaseLog log = Logging.Get("default");

    /// <summary>Position of the running walk, kept right while jobs remove themselves or others.</summary>
    private int position;

    public IScheduledAction Add(Action<long> action)
    {
        var scheduled = new ScheduledAction(action);
        actions.Add(scheduled);
        return scheduled;
    }

    public void Remove(IScheduledAction action)
    {
        var index = actions.FindIndex(a => ReferenceEquals(a, action));
        if (index < 0) return;
        actions.RemoveAt(index);
        if (index < position) position--;
    }

    /// <summary>Runs the due jobs. One that fails is logged and tried again in the next frame; the others go on.</summary>
    public void Update(long now)
    {
        for (position = 0; position < actions.Count;)
        {
            var job = actions[position++];
            if (job.NextTimeMs >= now) continue;
            try
            {
                job.Run(now);
            }
            catch (Exception e)
            {
                log.Error($"A scheduled job failed: {e}");
                continue;
            }
            if (job.IsOnce) Remove(job);
        }
        position = 0;
    }

    private sealed class ScheduledAction(Action<long> action) : IScheduledAction
    {
        private long interval;

        public long NextTimeMs { get; private set; }
        public bool IsOnce { get; private set; }

        public IScheduledAction Repeat(long interval)
        {
            this.interval = interval;
            return this;
        }

        public IScheduledAction At(long time)
        {
            NextTimeMs = time;
            return this;
        }

        public IScheduledAction Once()
        {
            IsOnce = true;
            return this;
        }

        public void Run(long now)
        {
            action(now);
            if (interval > 0) NextTimeMs += interval;
        }
    }
}
