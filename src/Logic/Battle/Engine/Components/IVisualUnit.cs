namespace Ostrel.Logic.Battle.Engine.Components;

public enum CombatSide
{
    /// <summary>Starts on the left and moves toward higher positions.</summary>
    Player = 0,
    Enemy = 1,
    Neutral = 2,
}

public enum AnimationStates
{
    None = 0,
    ToIdle = 1,
    ToRunning = 2,
    ToStunned = 3,
    ToDying = 4,
    ToAttacking = 5,
    ToSpecial = 6,
    CharacterCast = 7,
    CharacterSummon = 8,
}

/// <summary>
/// What the battle shows of one character, unit or projectile. The battle only writes to it,
/// apart from reading back the position and the id that it set.
/// </summary>
public interface IVisualUnit
{
    /// <summary>The entity that is shown.</summary>
    int Id { get; set; }

    /// <summary>Where it stands on the screen's lane: mirrored when the local player fights from the right.</summary>
    float Position { get; set; }

    int Health { get; set; }

    int MaxHealth { get; set; }

    int Level { get; set; }

    /// <summary>The side as the local player sees it.</summary>
    void SetTeam(CombatSide side);

    void SetAnimationState(AnimationStates state);

    /// <summary>The first addon of the kind, or none.</summary>
    T? GetAddon<T>() where T : class;
}

/// <summary>The addon that shows a unit's health.</summary>
public interface IHealthBar
{
    /// <summary>Fills the bar anew from the visual's current and maximum health, without a transition.</summary>
    void InitBar();
}
