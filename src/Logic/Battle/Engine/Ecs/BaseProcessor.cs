namespace Ostrel.Logic.Battle.Engine.Ecs;

/// <summary>What a processor learns about the pass it runs in.</summary>
public interface IRunContext
{
    /// <summary>Milliseconds that the running processor accounts for in this run.</summary>
    int FrameTime { get; }

    /// <summary>The battle time of the pass in milliseconds.</summary>
    int TotalTime { get; }

    EntityManager Manager { get; }
}

/// <summary>One rule of the simulation, run over the entities that match its filter.</summary>
public abstract class BaseProcessor(Filter filter)
{
    public void RunSystem(IRunContext context)
    {
        context.Manager.FilterEntities(filter);
        Run(context);
    }

    /// <summary>
    /// Walks the manager's filtered entities. The buffer is shared, so read it before anything filters again;
    /// an entity in it may lose components or die through work done earlier in the same run.
    /// </summary>
    protected abstract void Run(IRunContext context);
}
