using Ostrel.Logic.Battle.Engine.Components;
using Ostrel.Logic.Battle.Engine.Ecs;
using Ostrel.Logic.Battle.Rules.Skills;

namespace Ostrel.Logic.Battle.Rules;

/// <summary>
/// Who stands where on the lane, as of the start of the pass. Sides are those of the asker: its targets are the opponents.
/// Entities are -1 when nothing is found; a missing filter accepts everything.
/// </summary>
public interface ITargetMemory
{
    int GetTarget(int entity, IRunContext context);

    bool IsTargetAvailableFor(CombatSide side, float position);

    /// <summary>The nearest opponent ahead of the position.</summary>
    int NearestTargetFor(CombatSide side, float position, bool targetableOnly, FilterCondition? filter);

    float NearestTargetPosFor(CombatSide side, float position, bool targetableOnly);




    /// <summary>The side's own foremost targetable entity.</summary>
    int FirstUnit(CombatSide side);

    int GetFarthestTargetInRangeFor(CombatSide side, float position, float range, FilterCondition? filter);

    /// <summary>The first opponent that stops a projectile on its way, or the target itself.</summary>
    int DetectProjectileBlocker(CombatSide side, int source, int target);
}
