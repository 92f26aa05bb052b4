namespace Ostrel.Logic.Battle.Engine;

/// <summary>A processor of the battle: it reaches everything through the lookup.</summary>
public abstract class GameProcessor(ComponentLookup lookup, Filter filter) : BaseProcessor(filter)
{
    protected ComponentLookup Lookup { get; } = lookup;
}
