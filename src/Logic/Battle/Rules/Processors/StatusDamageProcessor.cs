/*
 * Turns a status into damage: the subclasses supply the status list and the health share, Run
 * works out the amount, and DamageApplicator takes it off. Characters are filtered out.
 */
namespace Ostrel.Logic.Battle.Rules.Processors;

/// <summary>A status that takes a share of its bearer's full health on every run.</summary>
public abstract class StatusDamageProcessor(
    ComponentLookup lookup, StatusComponentList status, DamageApplicator damageApplicator, float healthPercent)
    : EntityProcessor(lookup, Filter.CreateFilter([status, lookup.Health], [lookup.Character]))
{
    /// <summary>
    /// Lets a subclass spare a bearer by the strength of its status.
    /// </summary>
    protected virtual bool Hurts(StatusInfo info) => true;

    protected override void Run(IRunContext context, int entity)
    {
        if (!Hurts(status[entity])) return;
        // Fractions are cut off, but at least 1 is taken: a share of 0.05 costs a unit with 50
        // health 2 and one with 10 health 1.
        var damage = (int)Math.Max(healthPercent * Lookup.Stats[entity].Health, 1);
        damageApplicator.ReduceHealth(context, -1, entity, damage, skipSkills: false, spellSource: false);
    }
}

public sealed class PoisonDamageProcessor(ComponentLookup lookup, DamageApplicator damageApplicator)
    : StatusDamageProcessor(
        lookup, lookup.StatusPoison, damageApplicator, lookup.GlobalParams.PoisonHealthPercent);

public sealed class DecayDamageProcessor(ComponentLookup lookup, DamageApplicator damageApplicator)
    : StatusDamageProcessor(lookup, lookup.StatusDecay, damageApplicator, lookup.GlobalParams.DecayPercent);

/// <summary>Frost only hurts from a certain power on.</summary>
public sealed class FrozenDamageProcessor(ComponentLookup lookup, DamageApplicator damageApplicator)
    : StatusDamageProcessor(
        lookup, lookup.StatusFrozen, damageApplicator, lookup.GlobalParams.FrozenHealthPercent)
{
    /// <summary>
    /// Power 1 freezes without damage.
    /// </summary>
    protected override bool Hurts(StatusInfo info) => info.Power > 1;
}
