using System.Runtime.ExceptionServices;

namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>A rule that looks at one entity after the other. What the rule did to earlier ones may have changed a later one:
/// it is visited only if it still matches. Where the rule fails, the others have their turn before the failure goes on.</summary>
public abstract class EntityProcessor(ComponentLookup lookup, Filter filter) : GameProcessor(lookup, filter)
{
    private readonly Filter filter = filter;

    protected sealed override void Run(IRunContext context)
    {
        var manager = context.Manager;
        ExceptionDispatchInfo? failure = null;
        for (var i = 0; i < manager.FilteredCount; i++)
        {
            var entity = manager.FilteredEntities[i];
            try
            {
                if (manager.Matches(entity, filter)) Run(context, entity);
            }
            catch (Exception error)
            {
                failure ??= ExceptionDispatchInfo.Capture(error);
            }
        }
        failure?.Throw();
    }

    protected abstract void Run(IRunContext context, int entity);
}
