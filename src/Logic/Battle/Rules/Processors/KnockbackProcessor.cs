/*
 * Moves each pushed unit by a share of its knockback per pass, then keeps the spent component
 * until the immunity period has passed.
 */
namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>Slides pushed units back toward their own side; for a while after, nothing can push them.</summary>
public sealed class KnockbackProcessor(ComponentLookup lookup, MovingProcessor moving)
    : EntityProcessor(lookup, Filter.CreateFilter(lookup.Knockback))
{
    protected override void Run(IRunContext context, int entity)
    {
        var knockback = Lookup.Knockback[entity];
        var duration = (int)GetMovementDuration(knockback);
        if (knockback.RemainingDistance > 0)
        {
            // Speed is even over the duration: a distance of 2 over 500 ms gives 0.2 in a frame of
            // 50 ms. The last step is cut to what remains, and a duration below 1 covers
            // everything at once.
            var step = duration < 1 ? knockback.RemainingDistance
                : Math.Min((float)context.FrameTime / duration * knockback.Distance, knockback.RemainingDistance);
            Lookup.Position[entity] -= Lane.Direction(Lookup.Team[entity]) * step;
            knockback.RemainingDistance -= step;
            // The push may have carried the unit past the end of the lane.
            moving.RestrictUnitMovement(entity);
        }
        else if (context.TotalTime >= knockback.StartTime + duration + Lookup.GlobalParams.KnockbackImmunityPeriod)
        {
            Lookup.Knockback.RemoveComponent(entity);
        }
    }

    /// <summary>In milliseconds.</summary>
    private float GetMovementDuration(KnockbackComponentList.KnockbackInfo knockback) =>
        Lookup.GlobalParams.KnockbackBaseDuration +
        Lookup.GlobalParams.KnockbackDurationPerDistance * Math.Abs(knockback.Distance);
}
