/*
 * Carries attacks from the blow to the health loss. Single blows and area hits both end in HitOne,
 * which lets the perks of the hit interrupt it before DamageApplicator takes the health. Area hits
 * and heals first collect their targets in a list borrowed from a shared stack, then work through
 * it and give it back.
 */
using Ostrel.Logic.Battle.Rules.Skills;

namespace Ostrel.Logic.Battle.Rules;

/// <summary>Turns an attack into damage, on one target or on a stretch of the lane.</summary>
public sealed class HitCalculator(
    ComponentLookup lookup,
    SkillLogic skillLogic,
    DamageApplicator damageApplicator,
    HealApplicator healApplicator,
    ITargetMemory targetMemory)
{
    /// <summary>The lists of area hits in progress: perks can start one inside another.</summary>
    private readonly Stack<List<int>> freeLists = new();

    /// <summary>Attacker, target.</summary>
    public event Action<int, int>? OnHit;

    /// <summary>Attacker, lane position.</summary>
    public event Action<int, float>? OnSplashHit;

    public DamageApplicator DamageApplicator { get; } = damageApplicator;
    public HealApplicator HealApplicator { get; } = healApplicator;

    /// <summary>One blow of the attacker. A splash needs no living target, only the place.</summary>
    public void Hit(IRunContext context, int attacker, int target, float aimSpot)
    {
        // The two events differ in timing: OnHit is raised before the damage, OnSplashHit after
        // it.
        var stats = lookup.Stats[attacker];
        if (stats.Splash)
        {
            SplashHit(context, lookup.Team[attacker], attacker, target, stats.SplashRange, stats.Attack);
            OnSplashHit?.Invoke(attacker, aimSpot);
            return;
        }
        OnHit?.Invoke(attacker, target);
        HitOne(context, attacker, target, stats.Attack);
    }

    public void SplashHit(IRunContext context, CombatSide side, int attacker, int target, float range, int amount)
    {
        // The splash centers on where the target stands now, not on the aim spot. With the target
        // at 10 and a range of 2 it hits from 8 up to, but not including, 12.
        var center = lookup.Position[target];
        ReduceHealthInArea(context, side, attacker, center - range, center + range, amount);
    }

    public void HitInArea(IRunContext context, int attacker, float from, float to) =>
        HitInArea(context, attacker, from, to, lookup.Stats[attacker].Attack);

    /// <summary>
    /// The ends may come in either order, so a stretch from 12 to 8 is searched as 8 to 12.
    /// </summary>
    public void HitInArea(IRunContext context, int attacker, float from, float to, int power) => ReduceHealthInArea(
        context, lookup.Team[attacker], attacker, Math.Min(from, to), Math.Max(from, to), power);

    /// <summary>Heals the side's own within range of the center.</summary>
    public void SplashHeal(CombatSide side, float center, float range, int amount, bool ignoreCharacters)
    {
        var healed = TakeList();
        // The search returns opponents of the side it is given, so asking as the opponent finds
        // the side's own entities.
        targetMemory.GetAllTargetsFor(Lane.Opponent(side), center, range, null, healed);
        foreach (var entity in healed)
            if (!ignoreCharacters || lookup.IsUnit(entity)) HealApplicator.Heal(entity, amount);
        freeLists.Push(healed);
    }

    private void ReduceHealthInArea(
        IRunContext context, CombatSide side, int attacker, float left, float right, int amount)
    {
        var hit = TakeList();
        targetMemory.GetAllTargets(side, left, right, null, hit);
        foreach (var target in hit) HitOne(context, attacker, target, amount);
        freeLists.Push(hit);
    }

    private void HitOne(IRunContext context, int attacker, int target, int amount)
    {
        // Targets are collected before the first hit lands, so an earlier hit or a perk may
        // already have taken this one's health component.
        if (!lookup.Health.Has(target)) return;
        // The skill context is released before the damage is applied, and also when a perk
        // interrupts the hit.
        using (var skill = skillLogic.Cache.GetSkillContext(SkillEvents.OnHitting, attacker, target, context))
        {
            skillLogic.Evaluate(skill);
            if (skill.Interrupting) return;
        }
        DamageApplicator.ReduceHealth(context, attacker, target, amount, skipSkills: false, spellSource: false);
    }

    /// <summary>
    /// A list in use is off the stack, so a nested hit gets another one and cannot overwrite the
    /// targets its caller is still looping over. Old content needs no clearing, as the search
    /// replaces it.
    /// </summary>
    private List<int> TakeList() => freeLists.TryPop(out var list) ? list : [];
}
