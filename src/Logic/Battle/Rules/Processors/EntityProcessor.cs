using Ostrel.Logic.Battle.Engine;
using Ostrel.Logic.Battle.Engine.Ecs;

namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>A rule that looks at one entity after the other. What the rule did to earlier ones may have changed a later one:
/// it is visited only if it still matches.</summary>
public abstract class EntityProcessor(ComponentLookup lookup, Filter filter) : GameProcessor(lookup, filter)
{
    private readonly Filter filter = filter;

    protected sealed override void Run(IRunContext context)
    {
        var manager = context.Manager;
        for (var i = 0; i < manager.FilteredCount; i++)
        {
            var entity = manager.FilteredEntities[i];
            if (manager.Matches(entity, filter)) Run(context, entity);
        }
    }

    protected abstract void Run(IRunContext context, int entity);
}
