namespace Ostrel.Logic.Battle.Rules.Skills;

/// <summary>Decides whether an entity counts as a target.</summary>
public abstract class FilterCondition
{
    public abstract bool Passes(int entity, ComponentLookup lookup);
}
