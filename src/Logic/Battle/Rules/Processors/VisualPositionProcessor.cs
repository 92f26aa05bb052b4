/*
 * Overwrites the position in an entity's Visual component with its logic position converted by
 * ToVisual, so both must exist.
 */
namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>Shows everything where it is.</summary>
public sealed class VisualPositionProcessor(ComponentLookup lookup)
    : EntityProcessor(lookup, Filter.CreateFilter(lookup.Visual))
{
    protected override void Run(IRunContext context, int entity)
    {
        Lookup.Visual[entity].Position = Lookup.Logic.ToVisual(Lookup.Position[entity]);
    }
}
