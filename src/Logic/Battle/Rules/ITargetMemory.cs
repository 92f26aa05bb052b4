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
    int NearestTargetFor(CombatSide side, float position, bool targetableOnly, FilterCondition? filter = null);

    /// <summary>Where that one stands; a point far ahead when there is none.</summary>
    float NearestTargetPosFor(CombatSide side, float position, bool targetableOnly);

    /// <summary>Replaces the list's content by the opponents within the range, by ascending position.</summary>
    void GetAllTargetsFor(CombatSide side, float position, float range, FilterCondition? filter, List<int> targets);

    /// <summary>The left end belongs to the stretch, the right end does not.</summary>
    void GetAllTargets(CombatSide side, float left, float right, FilterCondition? filter, List<int> targets);

    /// <summary>Both sides: first the player's, then the enemy's.</summary>
    void GetAllTargets(float left, float right, FilterCondition? filter, List<int> targets);

    /// <summary>The side's own foremost targetable entity.</summary>
    int FirstUnit(CombatSide side);

    int GetFarthestTargetInRangeFor(CombatSide side, float position, float range, FilterCondition? filter);

    /// <summary>The first opponent that stops a projectile on its way, or the target itself.</summary>
    int DetectProjectileBlocker(CombatSide side, int source, int target);
}
