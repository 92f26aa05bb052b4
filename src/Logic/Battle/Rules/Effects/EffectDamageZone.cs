/*
 * Runs two effects that work in sequence: the acid waits out its delay, then creates a DamageZone
 * effect with its own power, range and duration. The zone moves from Waiting through Active to
 * Over, keeping its state in the effect's progress component because one logic object serves all
 * zones.
 */
namespace Ostrel.Logic.Battle.Rules.Effects;

/// <summary>A pool that hurts the enemy units in it at a steady beat.</summary>
/// <param name="tick">In milliseconds.</param>
public sealed class EffectDamageZone(ComponentLookup lookup, DamageApplicator damageApplicator, int tick)
    : EffectLogic(lookup)
{
    private const int Waiting = 0;
    private const int Active = 1;
    private const int Over = 2;

    public override void Update(IRunContext context, int effect)
    {
        var stats = Lookup.EffectStats[effect];
        var (startTime, progress, lastTick) = Lookup.EffectProgress[effect];
        if (progress == Waiting && IsPast(context, effect, stats.Delay))
        {
            // Backdating by one tick makes the first hit due at once, on the next update with a
            // later time. With a tick of 200 and activation at 1000, 800 is stored and nextTick is
            // 1000.
            Lookup.EffectProgress.SetLastTriggerTime(effect, context.TotalTime - tick);
            Lookup.EffectProgress.SetProgress(effect, Active);
            return;
        }
        if (progress != Active) return;

        var nextTick = lastTick + tick;
        if (nextTick < context.TotalTime)
        {
            // Storing the due time instead of the current time keeps the beat from drifting when
            // updates come late. An update deals at most one hit, so a backlog is worked off one
            // hit per update.
            Lookup.EffectProgress.SetLastTriggerTime(effect, nextTick);
            FindAround(effect, Lookup.Team[effect], UnitsOnly);
            foreach (var unit in Found)
                damageApplicator.ReduceHealth(context, effect, unit, stats.Power, skipSkills: false, spellSource: false);
        }
        // Duration counts from the start of the effect, so the delay uses up part of it.
        if (nextTick > startTime + stats.Duration) Lookup.EffectProgress.SetProgress(effect, Over);
    }

    public override bool IsFinished(IRunContext context, int effect) => ProgressOf(effect) == Over;
}

/// <summary>Acid that lands after a moment and leaves a damage zone.</summary>
/// <param name="delay">In milliseconds.</param>
public sealed class EffectGorvakAcid(ComponentLookup lookup, IEntityFactory entityFactory, int delay) : EffectLogic(lookup)
{
    public override int Delay { get; } = delay;

    public override void Update(IRunContext context, int effect)
    {
        if (!IsPast(context, effect, Delay)) return;
        // The acid takes its target's position before the pool is created, as the pool itself is
        // given no target.
        MoveToTarget(effect);
        var acid = Lookup.EffectStats[effect];
        entityFactory.CreateEffect(effect, -1, new EffectStats
        {
            Id = acid.Id,
            Name = "PoisonPool",
            Type = "DamageZone",
            Friendly = acid.Friendly,
            VisualLevel = acid.VisualLevel,
            Power = acid.Power,
            ChargeUpTime = acid.ChargeUpTime,
            Duration = acid.Duration,
            Count = acid.Count,
            Cooldown = acid.Cooldown,
            Range = acid.Range,
            Positional = true,
        });
        // Done ends the acid in the check right after this update, so it leaves only one pool.
        Lookup.EffectProgress.SetProgress(effect, Done);
    }
}
