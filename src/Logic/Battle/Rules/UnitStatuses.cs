/*
 * Numbers the statuses one by one, not as bit flags: Slow | Fear would give 3, which is Berserk.
 */
namespace Ostrel.Logic.Battle.Rules;

public enum UnitStatuses
{
    None = 0,
    Slow = 1,
    Fear = 2,
    Berserk = 3,
    Enraged = 4,
    Dazed = 5,
    Haste = 6,
    Invulnerable = 7,
    Poison = 8,
    PoisonImmunity = 9,
    Chicken = 10,
    Unstoppable = 11,
    Zombie = 12,
    MindControl = 13,
    Stealth = 14,
    Frozen = 15,
    Decay = 16,
    MindControlImmunity = 17,
}
