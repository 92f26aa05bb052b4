namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>Lets stunned units slide back and get up again, and removes the corpses of those that were killed.</summary>
public sealed class StunnedProcessor(ComponentLookup lookup)
    : EntityProcessor(lookup, Filter.CreateFilter(lookup.Stunned))
{
    private const float InitialStunSpeed = 0.005f;
    private const int StopTime = 1000;

    protected override void Run(IRunContext context, int entity)
    {
        var (start, end) = Lookup.Stunned[entity];
        var passed = context.TotalTime - start;
        var duration = Lookup.Stats[entity].StunDuration;
        if (duration > 0 && Lookup.Moving.Has(entity))
        {
            var speed = -Lane.Direction(Lookup.Team[entity]) * InitialStunSpeed;
            if (passed < StopTime) Lookup.Moving.SetSpeed(entity, Interpolate(speed, 0, (float)passed / duration));
            else Lookup.Moving.RemoveComponent(entity);
        }
        if (end >= context.TotalTime) return;

        Lookup.Moving.Drop(entity);
        Lookup.Stunned.RemoveComponent(entity);
        if (Lookup.Health.Has(entity)) return;
        Lookup.DeathRecorder.AddSoul(Lookup.Team[entity], Lookup.Stats[entity]);
        context.Manager.DeleteEntity(entity);
    }

    /// <summary>From the first value to the second, most of the way at once after a short hold.</summary>
    private static float Interpolate(float from, float to, float ratio)
    {
        // Multiplied out, as the last digit of Math.Pow depends on the machine.
        double left = 1 - ratio;
        var fifth = left * left * left * left * left;
        var rest = (float)(fifth * fifth);
        if (rest > 0.9f) rest = 0;
        return rest * from + (1 - rest) * to;
    }
}
