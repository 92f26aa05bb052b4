using Ostrel.Engine.Animation;
using Ostrel.Engine.Scenes;
using Ostrel.Game.Core;
using Ostrel.Game.Resources;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Visuals;

/// <summary>What is seen of a unit, an avatar or a projectile.</summary>
public class Visual : PoolableSceneObject, IVisualUnit
{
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

    public int Health { get; set; }

    public int MaxHealth { get; set; }

    public int Level { get; set; }

    public void SetTeam(CombatSide side)
    {
        Side = side;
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
        if (trigger is not null) animator.SetTrigger(trigger);
    }

    public T? GetAddon<T>() where T : class => null;

    /// <summary>The battle shows it from now on.</summary>
    public virtual void OnAdd()
    {
    }

    public void OnDamage(int amount)
    {
        OnVisualHit?.Invoke(this, MaxHealth == 0 ? 0 : (float)Health / MaxHealth);
        if (Health < 1) OnVisualDamaged?.Invoke(this);
    }

    /// <summary>Its side has lost.</summary>
    public void KillAfterLostBattle()
    {
        SetAnimationState(AnimationStates.ToDying);
        ignoreAnimationStateTriggers = true;
        OnVisualDamaged?.Invoke(this);
    }
}
