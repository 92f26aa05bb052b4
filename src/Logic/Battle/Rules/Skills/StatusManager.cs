/*
 * Lets statuses onto units, merges repeats and ends them, with one component list per kind of
 * status. Timed statuses come through AddStatus and RemoveStatus, aura-held ones through
 * ToggleAuraStatus; both ways in ask CanAdd first and finish in OnStatusAdded, which clears what
 * the new status displaces. In a list entry, Duration is the time at which the status ends, not
 * its length, and 0 means that it has no timed part. An entry leaves through End once Duration is
 * 0 and no aura holds it. Disable interrupts a unit's current action and is also called on its
 * own.
 */
namespace Ostrel.Logic.Battle.Rules.Skills;

/// <summary>Decides who can get which status, and what happens when one begins or ends. A status has a timed part, which
/// runs out, and can be held by auras at the same time; it ends when neither is left.</summary>
public sealed class StatusManager(ComponentLookup lookup) : IStatusManager
{
    /// <summary>
    /// These names are looked up in a unit's Perks; having one refuses the matching status whatever
    /// its power.
    /// </summary>
    private const string SlowResistance = "Slow_resistance";
    private const string StunResistance = "Stun_resistance";
    private const string PoisonResistance = "Poison_resistance";
    private const string MindControlResistance = "Mind_control_resistance";
    private const float FleeTo = 100;

    /// <summary>Hostile statuses are for opponents, all others for friends.</summary>
    public static bool IsStatusHostile(UnitStatuses status) => status is
        UnitStatuses.Slow or UnitStatuses.Fear or UnitStatuses.Dazed or UnitStatuses.Poison or
        UnitStatuses.Chicken or UnitStatuses.MindControl or UnitStatuses.Frozen or UnitStatuses.Decay;

    /// <summary>
    /// These stop the unit for the duration given. Fear is left out because its unit has to run;
    /// OnStatusAdded interrupts it with a duration of 0 instead.
    /// </summary>
    private static bool IsStatusDisabling(UnitStatuses status) =>
        status is UnitStatuses.Dazed or UnitStatuses.Chicken or UnitStatuses.Frozen;

    /// <summary>
    /// Null for None and for a value without a line here; HasStatus then answers false, and adding,
    /// removing or toggling does nothing.
    /// </summary>
    public StatusComponentList? GetList(UnitStatuses status) => status switch
    {
        UnitStatuses.Slow => lookup.StatusSlow,
        UnitStatuses.Fear => lookup.StatusFear,
        UnitStatuses.Berserk => lookup.StatusBerserk,
        UnitStatuses.Enraged => lookup.StatusEnraged,
        UnitStatuses.Dazed => lookup.StatusDazed,
        UnitStatuses.Haste => lookup.StatusHaste,
        UnitStatuses.Invulnerable => lookup.StatusInvulnerable,
        UnitStatuses.Poison => lookup.StatusPoison,
        UnitStatuses.PoisonImmunity => lookup.StatusPoisonImmunity,
        UnitStatuses.Chicken => lookup.StatusChicken,
        UnitStatuses.Unstoppable => lookup.StatusUnstoppable,
        UnitStatuses.Zombie => lookup.StatusZombie,
        UnitStatuses.MindControl => lookup.StatusMindControl,
        UnitStatuses.Stealth => lookup.StatusStealth,
        UnitStatuses.Frozen => lookup.StatusFrozen,
        UnitStatuses.Decay => lookup.StatusDecay,
        UnitStatuses.MindControlImmunity => lookup.StatusMindControlImmunity,
        _ => null,
    };

    public bool HasStatus(int entity, UnitStatuses status) => GetList(status)?.Has(entity) ?? false;

    /// <summary>
    /// Characters and structures are answered before the rules for ordinary units, so perks and
    /// immunities play no part for them.
    /// </summary>
    private bool CanAdd(int entity, UnitStatuses status)
    {
        // Whoever died in this pass can still be hit by an area; a corpse must not run away in fear.
        if (lookup.IsProjectile(entity) || !lookup.Health.Has(entity)) return false;
        if (lookup.IsCharacter(entity)) return status == UnitStatuses.Invulnerable;
        if (lookup.Stats[entity].Structure) return status == UnitStatuses.Decay;
        var refused = status switch
        {
            UnitStatuses.Slow => lookup.StatusUnstoppable.Has(entity) || HasPerk(entity, SlowResistance),
            UnitStatuses.Fear => lookup.StatusChicken.Has(entity),
            UnitStatuses.Dazed => IsFullyUnstoppable(entity) || HasPerk(entity, StunResistance),
            UnitStatuses.Poison => lookup.StatusPoisonImmunity.Has(entity) || HasPerk(entity, PoisonResistance),
            UnitStatuses.MindControl => lookup.StatusFear.Has(entity) || lookup.StatusChicken.Has(entity) ||
                lookup.StatusMindControlImmunity.Has(entity) || HasPerk(entity, MindControlResistance),
            UnitStatuses.Frozen => IsFullyUnstoppable(entity),
            _ => false,
        };
        // Invulnerability keeps out new hostile statuses only: Haste still gets in, and a Slow
        // that was there before stays.
        return !refused && !(IsStatusHostile(status) && lookup.StatusInvulnerable.Has(entity));
    }

    /// <summary>
    /// Below a power of 1, Unstoppable keeps away Slow but not Dazed or Frozen. An aura adds it
    /// with power 0, so an aura alone gives the weaker form.
    /// </summary>
    private bool IsFullyUnstoppable(int entity) =>
        lookup.StatusUnstoppable.Has(entity) && lookup.StatusUnstoppable[entity].Power >= 1;

    private bool HasPerk(int entity, string perk) => lookup.Stats[entity].Perks.Contains(perk);

    public void AddStatus(int entity, UnitStatuses status, int duration, int currentTime, float param)
    {
        if (GetList(status) is not { } list || !CanAdd(entity, status)) return;
        if (list.Has(entity))
        {
            // A running status is neither extended nor shortened; one that only an aura holds gets a timed part.
            var info = list[entity];
            if (info is { Aura: true, Duration: 0 }) info.Duration = currentTime + duration;
            // The stronger power wins: 0.5 replaces 0.3, while 0.2 changes nothing.
            info.Power = Math.Max(info.Power, param);
        }
        else
        {
            // 2000 ms given at time 5000 are stored as 7000.
            list.AddComponent(entity, new StatusInfo(currentTime + duration, false, param));
        }
        // This comes before OnStatusAdded, because Disable may start the idle animation and the
        // stunned one has to follow it.
        if (IsStatusDisabling(status)) Disable(entity, duration);
        OnStatusAdded(entity, status);
    }

    public void RemoveStatus(int entity, UnitStatuses status)
    {
        if (GetList(status) is not { } list || !list.Has(entity)) return;
        // Where an aura still holds the status, only the timed part is lost and the entry stays.
        list[entity].Duration = 0;
        if (!list[entity].Aura) End(entity, status, list);
    }

    public void ToggleAuraStatus(int entity, UnitStatuses status, bool state)
    {
        if (GetList(status) is not { } list) return;
        if (state)
        {
            // Only the start is checked. Letting go must also work for a unit that would be
            // refused by now, or its aura flag would stay set.
            if (!CanAdd(entity, status)) return;
            if (list.Has(entity)) list[entity].Aura = true;
            else list.AddComponent(entity, new StatusInfo(0, true, 0));
            OnStatusAdded(entity, status);
        }
        else if (list.Has(entity))
        {
            list[entity].Aura = false;
            if (list[entity].Duration == 0) End(entity, status, list);
        }
    }

    private void End(int entity, UnitStatuses status, StatusComponentList list)
    {
        list.RemoveComponent(entity);
        // The unit is still running away; without this it would go on after the fear is over.
        if (status == UnitStatuses.Fear) Disable(entity, 0);
    }

    private void OnStatusAdded(int entity, UnitStatuses status)
    {
        switch (status)
        {
            case UnitStatuses.Fear:
                RemoveStatus(entity, UnitStatuses.MindControl);
                // Disable has to come before Flee, since it removes the very movement that Flee
                // adds.
                Disable(entity, 0);
                Flee(entity);
                break;
            case UnitStatuses.Dazed when lookup.Health.Has(entity) && lookup.GlobalParams.UseStunAnimationForDazed:
                lookup.Animation.StartStateTransition(entity, AnimationStates.ToStunned);
                break;
            case UnitStatuses.PoisonImmunity:
                RemoveStatus(entity, UnitStatuses.Poison);
                break;
            case UnitStatuses.Chicken:
                // Ending Fear also halts the flight, through End. RemoveStatus takes only the
                // timed part, so what an aura holds remains.
                RemoveStatus(entity, UnitStatuses.Fear);
                RemoveStatus(entity, UnitStatuses.MindControl);
                break;
            case UnitStatuses.MindControlImmunity:
                RemoveStatus(entity, UnitStatuses.MindControl);
                break;
            case UnitStatuses.Unstoppable:
                Shake(entity, UnitStatuses.Slow);
                // The same limit as in CanAdd: a power of 0.5 shakes off Slow but leaves Dazed.
                if (IsFullyUnstoppable(entity)) Shake(entity, UnitStatuses.Dazed);
                break;
        }
    }

    private void Flee(int entity)
    {
        // Where the side's direction is 1 and the unit's speed 2, it gets a speed of -2 and the
        // destination -100.
        var back = -Lane.Direction(lookup.Team[entity]);
        lookup.Moving.AddComponent(entity, new(back * lookup.Stats[entity].Speed, back * FleeTo));
        lookup.Animation.StartStateTransition(entity, AnimationStates.ToRunning);
    }

    /// <summary>Ends a status even where an aura holds it.</summary>
    private void Shake(int entity, UnitStatuses status)
    {
        // The timed part goes first, then the aura's hold; the call that finds neither left ends
        // the status.
        RemoveStatus(entity, status);
        ToggleAuraStatus(entity, status, false);
    }

    /// <summary>
    /// A duration of 0 interrupts without setting a cooldown. CanAdd is not asked here, so a direct
    /// call ignores perks and immunities.
    /// </summary>
    public void Disable(int entity, int duration)
    {
        if (duration > 0) lookup.Cooldown.AddComponent(entity, duration);
        if (lookup.Moving.Has(entity) && !lookup.Stunned.Has(entity))
        {
            lookup.Moving.RemoveComponent(entity);
            lookup.Animation.StartStateTransition(entity, AnimationStates.ToIdle);
        }
        lookup.Attacking.Drop(entity);
        lookup.Target.Drop(entity);
        if (lookup.ActiveSkill.Has(entity)) lookup.ActiveSkill.ResetAllTriggers(entity);
    }
}
