/*
 * Carries what the battle decides about a figure over to what shows it: position and side go into
 * the transform, animation states become triggers of the animator, and damage becomes events.
 * Animator, rig and renderer are looked up at each call, so a figure that lacks one still takes
 * the calls and shows nothing for them. Health comes from outside and must be up to date before
 * OnDamage, which reads it.
 */
using Ostrel.Engine;
using Ostrel.Engine.Animation;
using Ostrel.Engine.Animation.Rigs;
using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;
using Ostrel.Game.Core;
using Ostrel.Game.Resources;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Visuals;

/// <summary>What is seen of a unit, an avatar or a projectile.</summary>
public class Visual : PoolableSceneObject, IVisualUnit
{
    /// <summary>
    /// Once set, SetAnimationState returns at once, so a figure of the beaten side is not called
    /// back from its dying animation.
    /// </summary>
    private bool ignoreAnimationStateTriggers;

    public enum VisType
    {
        Unit = 0,
        Character = 1,
        Projectile = 2,
    }

    /// <summary>Hit: health left, 0 to 1.</summary>
    public event Action<Visual, float>? OnVisualHit;

    /// <summary>No health left.</summary>
    public event Action<Visual>? OnVisualDamaged;

    public int Id { get; set; }

    public VisType Type { get; set; }

    public CombatSide Side { get; private set; }

    public float Position
    {
        get => Transform.Position.X;
        set => Transform.SetPositionX(value);
    }

    public float PositionY
    {
        get => Transform.Position.Y;
        set => Transform.SetPositionY(value);
    }

    /// <summary>
    /// Nothing in this class lowers it; the caller stores the new value before it calls OnDamage.
    /// </summary>
    public int Health { get; set; }

    public int MaxHealth { get; set; }

    public int Level { get; set; }

    /// <summary>A named point of the figure that moves with it.</summary>
    public Transform? Poi(string name) => Get<RigRenderer>()?.Attach(name).Transform;

    /// <summary>What a touch must hit.</summary>
    public Box Box() => Get<Renderer>()?.Bounds ?? default;

    public void SetTeam(CombatSide side)
    {
        Side = side;
        // The absolute width makes repeated calls harmless: an enemy with X scale 1.5 gets -1.5,
        // and a second call gives -1.5 again instead of turning it round.
        var width = MathF.Abs(Transform.LocalScale.X);
        Transform.SetScaleX(side == CombatSide.Enemy ? -width : width);
    }

    public void SetAnimationState(AnimationStates state)
    {
        if (ignoreAnimationStateTriggers || Get<Animator>() is not { } animator) return;
        var trigger = state switch
        {
            AnimationStates.ToIdle => "Idle",
            AnimationStates.ToRunning => "Move",
            AnimationStates.ToStunned => "Daze",
            AnimationStates.ToDying => "Die",
            AnimationStates.ToAttacking => "Attack",
            AnimationStates.CharacterCast => "Cast",
            AnimationStates.CharacterSummon => "Summon",
            _ => null,
        };
        // A state without a trigger of its own leaves the running animation alone.
        if (trigger is not null) animator.SetTrigger(trigger);
    }

    public T? GetAddon<T>() where T : class => null;

    /// <summary>The battle shows it from now on.</summary>
    public virtual void OnAdd()
    {
    }

    public void OnDamage(int amount)
    {
        // Listeners get the share that is left, not the amount: 30 of 120 gives 0.25. The cast
        // keeps this from being a whole-number division, and a maximum of 0 reports 0 instead of
        // dividing by it.
        OnVisualHit?.Invoke(this, MaxHealth == 0 ? 0 : (float)Health / MaxHealth);
        // Comes after the hit event, and again with each further call while health is below 1.
        if (Health < 1) OnVisualDamaged?.Invoke(this);
    }

    public void OnHealed()
    {
    }

    public void OnFearApplied() => SetTeam(Side);

    public void OnFearRemoved() => SetTeam(Side);

    /// <summary>How fast the battle lets it move and strike; 1 is normal.</summary>
    public void SetAnimatorSpeed(float speed) => Get<Animator>()?.Speed = speed;

    public void SetIdleSpeedMultiplier(float multiplier) => Get<Animator>()?.SetFloat("idleMultiplier", multiplier);

    public void DisableAllParticleEffects()
    {
    }

    /// <summary>The player can fire something by touching the unit.</summary>
    public bool HasManualPerkActive { get; private set; }

    public void ActivateManualPerk() => HasManualPerkActive = true;

    public void DeactivateManualPerk() => HasManualPerkActive = false;

    /// <summary>Its side has lost.</summary>
    public void KillAfterLostBattle()
    {
        SetAnimationState(AnimationStates.ToDying);
        // Must follow the call above, which would otherwise be ignored as well and never trigger
        // "Die".
        ignoreAnimationStateTriggers = true;
        OnVisualDamaged?.Invoke(this);
    }
}
