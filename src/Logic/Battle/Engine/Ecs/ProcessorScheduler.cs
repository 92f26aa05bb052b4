namespace Ostrel.Logic.Battle.Engine.Ecs;

/// <summary>The groups a processor belongs to.</summary>
[Flags]
public enum ProcessorGroupTag
{
    /// <summary>Keeps running when the game is over.</summary>
    Default = 1,

    /// <summary>Part of the simulation; removed at game over.</summary>
    RemoveAtEnd = 2,
}

/// <summary>
/// Runs the processors in the order they were added and advances the battle time. A processor without a step of its own
/// runs in every pass with the time since its last run; one with a step runs at exact multiples of it, and a step that falls
/// inside the advanced time makes a pass of its own.
/// </summary>
public sealed class ProcessorScheduler(EntityManager manager) : IRunContext
{
    private readonly List<ExecutionOrder> processors = [];

    public int TotalTime { get; private set; }

    public int FrameTime { get; private set; }

    public EntityManager Manager { get; } = manager;

    /// <summary>Told of processors that fail, while the pass goes on. Without it their errors leave <see cref="Run"/>.</summary>
    public Action<BaseProcessor, Exception>? OnError { get; set; }

    public void AddProcessor(BaseProcessor processor, int fixedTimeStep, ProcessorGroupTag tag) =>
        processors.Add(new ExecutionOrder { Processor = processor, FixedTimeStep = fixedTimeStep, Tag = tag });

    public void Run(int elapsedTimeMs)
    {
        var target = TotalTime + elapsedTimeMs;
        for (var next = GetNextFixedUpdate(); next < target; next = GetNextFixedUpdate())
            RunOnce(next);
        RunOnce(target);
    }

    /// <summary>The next due time of any processor with a step, or the largest int.</summary>
    public int GetNextFixedUpdate()
    {
        var next = int.MaxValue;
        foreach (var order in processors)
        {
            if (order.FixedTimeStep > 0 && order.NextRunTime < next)
                next = order.NextRunTime;
        }
        return next;
    }

    public void RemoveByTag(ProcessorGroupTag tag) => processors.RemoveAll(order => (order.Tag & tag) == tag);

    private void RunOnce(int time)
    {
        TotalTime = time;
        // By position, as a run can end the game and shorten the list.
        for (var i = 0; i < processors.Count; i++)
        {
            var order = processors[i];
            if (time < order.NextRunTime)
                continue;
            var isFixed = order.FixedTimeStep > 0;
            FrameTime = isFixed ? order.FixedTimeStep : time - order.LastRunTime;
            RunProcessor(order.Processor);
            order.LastRunTime = isFixed ? order.LastRunTime + order.FixedTimeStep : time;
            order.NextRunTime = isFixed ? order.NextRunTime + order.FixedTimeStep : time;
        }
    }

    private void RunProcessor(BaseProcessor processor)
    {
        try
        {
            processor.RunSystem(this);
        }
        catch (Exception error) when (OnError is not null)
        {
            OnError(processor, error);
        }
    }

    private sealed class ExecutionOrder
    {
        public required BaseProcessor Processor { get; init; }

        public required int FixedTimeStep { get; init; }

        public required ProcessorGroupTag Tag { get; init; }

        public int NextRunTime { get; set; }

        public int LastRunTime { get; set; }
    }
}
