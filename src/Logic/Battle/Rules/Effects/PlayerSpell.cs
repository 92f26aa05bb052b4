/*
 * Runs spells in two stages: the base class waits out the delay, announces the effect and moves it
 * to its target, then hands over to Act, where each kind of spell picks its targets and applies
 * damage, healing or a status. Damage and status spells act once and set the progress to Done,
 * while healing counts its beats in the progress and ends by that count.
 */
using Ostrel.Logic.Battle.Rules.Skills;

namespace Ostrel.Logic.Battle.Rules.Effects;

/// <summary>A spell that acts some time after it is cast: where it was cast, or at what it is aimed at.</summary>
/// <param name="delay">In milliseconds.</param>
public abstract class PlayerSpell(ComponentLookup lookup, int delay) : EffectLogic(lookup)
{
    public sealed override int Delay { get; } = delay;

    public sealed override void Update(IRunContext context, int effect)
    {
        // Once the delay is past, everything below runs on each update until the effect is
        // removed, so Act must mark the effect as done or keep count of what it did.
        if (!IsPast(context, effect, Delay)) return;
        Broadcast(effect);
        MoveToTarget(effect);
        Act(context, effect);
    }

    protected abstract void Act(IRunContext context, int effect);
}

/// <summary>Hurts all opponents in range. Characters are hit only where the battle allows it.</summary>
public abstract class AreaDamageSpell(ComponentLookup lookup, DamageApplicator damageApplicator, int delay)
    : PlayerSpell(lookup, delay)
{
    protected sealed override void Act(IRunContext context, int effect)
    {
        var power = Lookup.EffectStats[effect].Power;
        // A null filter accepts characters too; otherwise only units are found.
        FindAround(effect, Lookup.Team[effect], Lookup.GlobalParams.SpellDamageOnPlayers ? null : UnitsOnly);
        foreach (var target in Found) Hit(context, effect, target, power);
        Lookup.EffectProgress.SetProgress(effect, Done);
    }

    protected virtual void Hit(IRunContext context, int effect, int target, int power) =>
        damageApplicator.ReduceHealth(context, effect, target, power, skipSkills: false, spellSource: true);
}

/// <summary>A card's damage spell: it barely scratches characters.</summary>
public sealed class DamageSpell(ComponentLookup lookup, DamageApplicator damageApplicator, int delay)
    : AreaDamageSpell(lookup, damageApplicator, delay)
{
    private readonly DamageApplicator damageApplicator = damageApplicator;

    protected override void Hit(IRunContext context, int effect, int target, int power)
    {
        if (Lookup.IsCharacter(target))
        {
            // At most 1 point: power 10 gives 1, and power 1 gives 0 because the halving is in
            // whole numbers.
            var scratch = Math.Min(1, power / 2);
            damageApplicator.ReduceHealth(context, effect, target, scratch, skipSkills: false, spellSource: false);
        }
        else
        {
            base.Hit(context, effect, target, power);
        }
    }
}

/// <summary>The damage spell of a unit.</summary>
public sealed class CastEffect(ComponentLookup lookup, DamageApplicator damageApplicator, int delay)
    : AreaDamageSpell(lookup, damageApplicator, delay);

/// <summary>Heals friendly units once a second.</summary>
public sealed class HealingSpell(ComponentLookup lookup, HealApplicator healApplicator, int delay)
    : PlayerSpell(lookup, delay)
{
    private const int Second = 1000;

    protected override void Act(IRunContext context, int effect)
    {
        var (startTime, healed, _) = Lookup.EffectProgress[effect];
        // Heals only when the whole seconds since the delay equal the heals so far. With start
        // 2000 and delay 500, the first comes at 2500; at 3499 the result is still 0 against 1
        // heal, and at 3500 the second is due.
        if ((context.TotalTime - Delay - startTime) / Second != healed) return;
        // The search returns opponents of the given side, so flipping the caster's side yields its
        // friends.
        FindAround(effect, Tools.FlipSide(Lookup.Team[effect]), UnitsOnly);
        foreach (var friend in Found) healApplicator.Heal(friend, Lookup.EffectStats[effect].Power);
        Lookup.EffectProgress.SetProgress(effect, healed + 1);
    }

    /// <summary>
    /// Counts heals instead of time: a duration of 3000 ends after three, given 0, 1 and 2 seconds
    /// after the delay.
    /// </summary>
    public override bool IsFinished(IRunContext context, int effect) =>
        ProgressOf(effect) == Lookup.EffectStats[effect].Duration / Second;
}

/// <summary>Gives units in range a status: hostile ones to opponents, others to friends.</summary>
public sealed class StatusSpell(ComponentLookup lookup, UnitStatuses status, int delay) : PlayerSpell(lookup, delay)
{
    protected override void Act(IRunContext context, int effect)
    {
        var side = Lookup.Team[effect];
        // Hostile statuses search as the caster's side and find its opponents; the others search
        // as the opposing side and find friends.
        FindAround(effect, StatusManager.IsStatusHostile(status) ? side : Tools.FlipSide(side), UnitsOnly);
        foreach (var unit in Found)
        {
            Lookup.StatusManager.AddStatus(
                unit, status, Lookup.EffectStats[effect].Duration, context.TotalTime, param: 0);
        }
        Lookup.EffectProgress.SetProgress(effect, Done);
    }
}
