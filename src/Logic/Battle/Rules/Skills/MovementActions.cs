/*
 * Changes where the current targets are and whether they walk. Each step loops over the context's
 * targets, so an earlier step must have picked them. A unit walks while it has a Moving component,
 * which one step adds and another drops. Placing a target writes only its logical position, so its
 * visual stays put until something like SkillUpdateVisualPos runs.
 */
namespace Ostrel.Logic.Battle.Rules.Skills;

/// <summary>Each target that stands starts to walk toward the other end of the lane.</summary>
public sealed class SkillMove : BaseAction
{
    public override void Execute(SkillContext context)
    {
        var lookup = context.Lookup;
        foreach (var target in context.Targets)
        {
            // A unit already walking keeps its movement and doesn't replay the start animation.
            if (lookup.Moving.Has(target)) continue;
            lookup.Moving.AddComponent(target, Lane.Forward(lookup.Team[target], lookup.Stats[target].Speed));
            lookup.Animation.StartStateTransition(target, AnimationStates.ToRunning);
        }
    }
}

public sealed class SkillStop : BaseAction
{
    public override void Execute(SkillContext context)
    {
        foreach (var target in context.Targets)
            context.Lookup.Moving.Drop(target);
    }
}

/// <summary>Puts each target at a point of the lane. Units that keep to the lane stay between the characters, a good
/// step before the opposing one.</summary>
public sealed class SkillMoveSkillTargets(Func<SkillContext, float> positionGetter) : BaseAction
{
    private const float BehindMargin = 0.01f;
    private const float AheadMargin = 1f;

    public override void Execute(SkillContext context)
    {
        // Read once before the loop, so moving one target can't shift the point for the next.
        var position = positionGetter(context);
        foreach (var target in context.Targets)
            context.Lookup.Position[target] = Place(context.Lookup, target, position);
    }

    private static float Place(ComponentLookup lookup, int target, float position)
    {
        if (!Lane.Confines(lookup, target)) return position;
        var left = lookup.Position[lookup.GetPlayer(CombatSide.Player)];
        var right = lookup.Position[lookup.GetPlayer(CombatSide.Enemy)];
        // With characters at 0 and 20, a player unit sent to 25 lands at 19, and an enemy unit
        // sent to 0.5 lands at 1.
        return lookup.Team[target] switch
        {
            CombatSide.Player => TrimPos(position, left + BehindMargin, right - AheadMargin),
            CombatSide.Enemy => TrimPos(position, left + AheadMargin, right - BehindMargin),
            _ => position,
        };
    }

    /// <summary>
    /// Tolerates crossed boundaries, when the characters stand closer than both margins together;
    /// Math.Clamp would throw there.
    /// </summary>
    private static float TrimPos(float position, float leftBoundary, float rightBoundary) =>
        position < leftBoundary ? leftBoundary : position > rightBoundary ? rightBoundary : position;
}

public sealed class SkillKnockback(float distance, DamageApplicator applicator) : BaseAction
{
    public override void Execute(SkillContext context)
    {
        foreach (var target in context.Targets) applicator.AddKnockback(target, context.RunContext, distance);
    }
}
