/*
 * Ties each effect type name to the single logic object that runs every effect of that type. The
 * names must match the Type in an effect's stats: GorvakAcid, for one, creates its pool with the
 * type DamageZone and relies on that entry. Types that differ only in numbers or status share a
 * class, as Slow and Freeze do.
 */
using Ostrel.Logic.Battle.Rules.Processors;

namespace Ostrel.Logic.Battle.Rules.Effects;

/// <summary>Every type of effect, with the logic that carries it out. Delays are milliseconds.</summary>
public static class EffectTypes
{
    public static void Register(
        EffectProgressProcessor effects,
        ComponentLookup lookup,
        IEntityFactory entityFactory,
        HitCalculator hitCalculator,
        BattleRandom rng,
        MovingProcessor moving)
    {
        // The damaging effects registered here share the hit calculator's applicator, because it
        // holds the damage counter, the hunter score and the events; a second instance would count
        // separately. The number given to DamageZone is the time between hits, not a delay: 200
        // means about five hits a second.
        var damage = hitCalculator.DamageApplicator;
        effects
            .Add("Healing", new HealingSpell(lookup, hitCalculator.HealApplicator, 500))
            .Add("FirePillar", new DamageSpell(lookup, damage, 100))
            .Add("Meteor", new DamageSpell(lookup, damage, 100))
            .Add("Lightning", new DamageSpell(lookup, damage, 1000))
            .Add("Hurricane", new EffectWhirlwind(lookup, moving))
            .Add("Slow", new StatusSpell(lookup, UnitStatuses.Slow, 800))
            .Add("Freeze", new StatusSpell(lookup, UnitStatuses.Frozen, 200))
            .Add("Poison", new StatusSpell(lookup, UnitStatuses.Poison, 800))
            .Add("Shield", new StatusSpell(lookup, UnitStatuses.Invulnerable, 800))
            .Add("Battlerage", new StatusSpell(lookup, UnitStatuses.Berserk, 500))
            .Add("Invulnerability", new StatusSpell(lookup, UnitStatuses.Invulnerable, 500))
            .Add("Lullaby", new StatusHex(lookup, UnitStatuses.Dazed, 3000, 0))
            .Add("SummonUnit", new SummonUnit(lookup, entityFactory, moving))
            .Add("GorvakAcid", new EffectGorvakAcid(lookup, entityFactory, 500))
            .Add("DamageZone", new EffectDamageZone(lookup, damage, 200))
            .Add("MeteorStorm", new MeteorStorm(lookup, entityFactory, rng))
            .Add("MeteorStormStrike", new MeteorStormStrike(lookup, damage))
            .Add("Barrel", new EffectBarrelDwarf(lookup, damage))
            .Add("GroundSpikes", new CastEffect(lookup, damage, 200))
            .Add("MeteorSwarm", new MeteorSwarm(lookup, entityFactory, rng));
    }
}
