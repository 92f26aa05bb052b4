namespace Ostrel.Logic.Battle.Engine.Opponents;

/// <summary>
/// A computer player. Each draws from a random source of its own, started from the battle's seed, so that it never disturbs the battle's.
/// </summary>
public abstract class AIModule(ComponentLookup lookup) : GameProcessor(lookup, Filter.CreateFilter(lookup.Character))
{
    public bool Paused { get; set; }

    protected abstract void Update(IRunContext context);

    protected sealed override void Run(IRunContext context)
    {
        if (!Paused && !Lookup.Logic.GameOver)
            Update(context);
    }
}
