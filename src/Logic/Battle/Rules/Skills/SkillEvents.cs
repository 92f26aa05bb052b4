namespace Ostrel.Logic.Battle.Rules.Skills;

/// <summary>The moments of a battle at which perks may act.</summary>
public enum SkillEvents
{
    None = 0,
    OnMinionCreating = 1,
    OnMinionDying = 2,
    OnMinionStunned = 3,
    OnMinionThinking = 4,
    OnAuraPulse = 5,
    OnAttacking = 6,
    OnHitting = 7,
    OnApplyingDamage = 8,
    OnSearchingForTarget = 9,
    OnMinionPushing = 10,
    OnApplyingStatus = 11,
}
