/*
 * Checks each projectile after its flight: a penetrating one hits along its path, and one that has
 * arrived hits, turns back or is deleted.
 */
namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>Lands projectiles, lets them hit what they fly through, and turns those around that come back.</summary>
public sealed class ProjectileProcessor(ComponentLookup lookup, HitCalculator hitCalculator)
    : EntityProcessor(lookup, Filter.CreateFilter(lookup.Projectile))
{
    private const float Epsilon = 0.0001f;

    protected override void Run(IRunContext context, int entity)
    {
        var position = Lookup.Position[entity];
        // The old position is read before UpdatePrevious replaces it, so the area hit spans just
        // the stretch flown since the last check.
        if (Lookup.Projectile[entity] is { Penetrating: true, Previous: var previous })
        {
            Lookup.Projectile.UpdatePrevious(entity, position);
            hitCalculator.HitInArea(context, entity, previous, position);
        }
        if (IsAt(position, Lookup.Projectile[entity].TargetPos) && !FliesOn(context, entity))
            context.Manager.DeleteEntity(entity);
    }

    /// <summary>Whether a projectile that has arrived has somewhere else to go.</summary>
    private bool FliesOn(IRunContext context, int entity)
    {
        var flight = Lookup.Projectile[entity];
        if (Lookup.Stats[entity].ProjectileLooping)
        {
            // After the turn below the target position equals the source, so the second arrival
            // ends the flight.
            if (IsAt(flight.SourcePos, flight.TargetPos)) return false;
            Lookup.Projectile.UpdateTargetPos(entity, flight.SourcePos);
            Lookup.Moving[entity] = new(-Lookup.Moving[entity].Speed, flight.SourcePos);
            return true;
        }
        var target = Lookup.Target[entity];
        // A penetrating projectile has already dealt its hits along the way.
        if (!flight.Penetrating) hitCalculator.Hit(context, entity, target, Lookup.Position[entity]);
        // The hit may have given the projectile another target; if it is still the same one, the
        // flight is over.
        if (Lookup.Target[entity] == target) return false;
        Lookup.Moving.SetDestination(entity, Lookup.Position[Lookup.Target[entity]]);
        return true;
    }

    private static bool IsAt(float position, float place) => Math.Abs(position - place) < Epsilon;
}
