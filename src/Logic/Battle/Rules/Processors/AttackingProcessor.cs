/*
 * Runs the time between the start of an attack and its effect. Run counts the remaining time down;
 * when it is used up, Land strikes or sends a builder home, then starts the cooldown and idle time
 * and clears the attack and its target.
 */
namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>Counts started attacks down and lands them as a blow or a projectile.</summary>
public sealed class AttackingProcessor(ComponentLookup lookup, IEntityFactory entityFactory, HitCalculator hitCalculator)
    : EntityProcessor(lookup, Filter.CreateFilter(lookup.Attacking))
{
    /// <summary>A builder that has built runs home.</summary>
    private const int BuilderLeaves = 200000;

    protected override void Run(IRunContext context, int entity)
    {
        // The entity's attack time factor scales the frame, cut to whole milliseconds: factor 1.5
        // and a frame of 33 take off 49.
        var left = Lookup.Attacking[entity] - (int)(Lookup.Time[entity].Attack * context.FrameTime);
        Lookup.Attacking[entity] = left;
        if (left < 1) Land(context, entity);
    }

    private void Land(IRunContext context, int entity)
    {
        var stats = Lookup.Stats[entity];
        if (stats.Id == Builder.Id)
            Lookup.StatusManager.AddStatus(entity, UnitStatuses.Fear, BuilderLeaves, context.TotalTime, 0);
        else
            Strike(context, entity);

        Lookup.Cooldown.AddOrUpdateCooldown(entity, stats.AttackTimingEnd);
        Lookup.Idling.AddOrUpdateDuration(entity, stats.AttackCooldown);
        Lookup.Attacking.Drop(entity);
        // The target must stay until here because Strike reads it.
        Lookup.Target.Drop(entity);
    }

    private void Strike(IRunContext context, int entity)
    {
        var stats = Lookup.Stats[entity];
        if (Lookup.GlobalParams.PerfectTargetting)
        {
            var nearest = Lookup.TargetMemory.GetTarget(entity, context);
            // A nearest target out of range is ignored, and the one chosen at the start of the
            // attack stays.
            if (nearest != -1 && Math.Abs(Lookup.Position[nearest] - Lookup.Position[entity]) <= stats.Range)
                Lookup.Target[entity] = nearest;
        }
        var target = Lookup.Target[entity];
        // When no projectile can be created, nothing is fired, yet Land still ends the attack and
        // starts the cooldown.
        if (!stats.Ranged) hitCalculator.Hit(context, entity, target, Lookup.Position[target]);
        else if (context.Manager.CanCreateProjectile) entityFactory.CreateProjectile(entity, target);
    }
}
