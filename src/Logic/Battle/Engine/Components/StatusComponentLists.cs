/*
 * Stores the statuses that entities bear, one list class per status, plus the knockbacks in
 * progress. Each list takes its own mask bit from the manager when constructed, and the manager
 * looks lists up by their exact type, so two statuses cannot share one class. The mask bit tells
 * whether an entity bears the status, and the stored object holds the details. These objects are
 * classes, so whoever reads one can change it in place, without an event or a write through the
 * indexer.
 */
namespace Ostrel.Logic.Battle.Engine.Components;

/// <summary>One status on one entity.</summary>
public sealed class StatusInfo(int duration, bool aura, float power)
{
    /// <summary>Battle time at which the timed part ends; 0 when only an aura holds the status.</summary>
    public int Duration { get; set; } = duration;

    /// <summary>An aura holds the status.</summary>
    public bool Aura { get; set; } = aura;

    public float Power { get; set; } = power;
}

/// <summary>
/// Removal clears the bit, calls the OnRemoved listeners and only then drops the StatusInfo, so a
/// listener can still read its power and end time. Deleting the entity skips these steps and leaves
/// the object in its slot, so ask Has before relying on Find.
/// </summary>
public abstract class StatusComponentList(string name, EntityManager manager) : SmallComponentList<StatusInfo>(name, manager);

/// <summary>A status that changes how fast time passes for its bearer, by <see cref="Factor"/>.</summary>
public abstract class TimeStatusComponentList(string name, EntityManager manager, float factor) : StatusComponentList(name, manager)
{
    /// <summary>
    /// Kept once per list, not per entity: bearers share it, whereas StatusInfo.Power can differ
    /// between them.
    /// </summary>
    public float Factor { get; set; } = factor;
}

public sealed class StatusSlowComponentList(EntityManager manager, float factor) : TimeStatusComponentList("StatusSlow", manager, factor);

public sealed class StatusFearComponentList(EntityManager manager) : StatusComponentList("StatusFear", manager);

public sealed class StatusBerserkComponentList(EntityManager manager, float factor) : TimeStatusComponentList("StatusBerserk", manager, factor);

public sealed class StatusDazedComponentList(EntityManager manager) : StatusComponentList("StatusDazed", manager);

public sealed class StatusHasteComponentList(EntityManager manager, float factor) : TimeStatusComponentList("StatusHaste", manager, factor);

public sealed class StatusInvulnerableComponentList(EntityManager manager) : StatusComponentList("StatusInvulnerable", manager);

public sealed class StatusUnstoppableComponentList(EntityManager manager) : StatusComponentList("StatusUnstoppable", manager);

public sealed class StatusPoisonComponentList(EntityManager manager) : StatusComponentList("StatusPoison", manager);

public sealed class StatusPoisonImmunityComponentList(EntityManager manager) : StatusComponentList("StatusPoisonImmunity", manager);

public sealed class StatusMindControlImmunityComponentList(EntityManager manager) : StatusComponentList("StatusMindControlImmunity", manager);

public sealed class StatusZombieComponentList(EntityManager manager) : StatusComponentList("StatusZombie", manager);

public sealed class StatusMindControlComponentList(EntityManager manager) : StatusComponentList("StatusMindControl", manager);

public sealed class StatusChickenComponentList(EntityManager manager) : StatusComponentList("StatusChicken", manager);

public sealed class StatusStealthComponentList(EntityManager manager) : StatusComponentList("StatusStealth", manager);

public sealed class StatusEnragedComponentList(EntityManager manager) : StatusComponentList("StatusEnraged", manager);

public sealed class StatusFrozenComponentList(EntityManager manager) : StatusComponentList("StatusFrozen", manager);

public sealed class StatusDecayComponentList(EntityManager manager) : StatusComponentList("StatusDecay", manager);

/// <summary>A knockback in progress.</summary>
public sealed class KnockbackComponentList(EntityManager manager)
    : SmallComponentList<KnockbackComponentList.KnockbackInfo>("StatusKnockback", manager)
{
    /// <summary>
    /// A class because SmallComponentList accepts no structs, which also lets the remaining
    /// distance be updated through the reference that the indexer returns. It has no end time or
    /// aura flag, so code written for StatusComponentList cannot take this list.
    /// </summary>
    public sealed class KnockbackInfo
    {
        public int StartTime { get; set; }

        public float Distance { get; set; }

        public float RemainingDistance { get; set; }
    }
}
