namespace Ostrel.Logic.Battle.Engine.Components;

/// <summary>Milliseconds until the running attack strikes.</summary>
public sealed class AttackingComponentList(EntityManager manager) : IntComponentList("Attacking", manager);

public sealed class CharacterComponentList(EntityManager manager) : ComponentList<CharacterStats>("Character", manager);

public sealed class HealthComponentList(EntityManager manager) : IntComponentList("Health", manager);

/// <summary>Milliseconds until the entity may act again.</summary>
public sealed class CooldownComponentList(EntityManager manager) : IntComponentList("Cooldown", manager)
{
    /// <summary>A shorter cooldown never shortens the running one.</summary>
    public void AddOrUpdateCooldown(int entity, int cooldown) => AddOrRaise(entity, cooldown);
}

/// <summary>Milliseconds of forced idling left.</summary>
public sealed class IdlingComponentList(EntityManager manager) : IntComponentList("Idling", manager)
{
    /// <summary>A shorter time never shortens the running one.</summary>
    public void AddOrUpdateDuration(int entity, int idleDuration) => AddOrRaise(entity, idleDuration);
}

public sealed class EffectStatsComponentList(EntityManager manager) : ComponentList<EffectStats>("EffectStats", manager);

/// <summary>The timing of a running effect.</summary>
public sealed class EffectProgressComponentList(EntityManager manager)
    : ComponentList<EffectProgressComponentList.EffectProgress>("EffectProgress", manager)
{
    /// <param name="StartTime">Battle time at which the effect started.</param>
    /// <param name="Progress">A counter that the effect's logic keeps.</param>
    /// <param name="LastTriggerTime">Battle time at which the effect last acted.</param>
    public record struct EffectProgress(int StartTime, int Progress, int LastTriggerTime);

    public void SetProgress(int entity, int amount) => Components[entity].Progress = amount;

    public void SetLastTriggerTime(int entity, int time) => Components[entity].LastTriggerTime = time;
}

public sealed class MovingComponentList(EntityManager manager)
    : ComponentList<MovingComponentList.Movement>("Moving", manager)
{
    /// <param name="Speed">Lane units per millisecond, positive toward higher positions.</param>
    /// <param name="Destination">Lane position at which the movement ends.</param>
    public record struct Movement(float Speed, float Destination);

    public void SetSpeed(int entity, float speed) => Components[entity].Speed = speed;

    public void SetDestination(int entity, float pos) => Components[entity].Destination = pos;
}

/// <summary>Position on the lane, 0 in its middle.</summary>
public sealed class PositionComponentList(EntityManager manager) : FloatComponentList("Position", manager);

public sealed class ProjectileComponentList(EntityManager manager)
    : ComponentList<ProjectileComponentList.Data>("Projectile", manager)
{
    /// <param name="TargetPos">Where the flight ends.</param>
    /// <param name="Previous">Position at the previous step.</param>
    /// <param name="Penetrating">Flies through what it hits.</param>
    /// <param name="Source">The shooter; its id may belong to another entity by now.</param>
    /// <param name="SourcePos">Where it was fired.</param>
    public record struct Data(float TargetPos, float Previous, bool Penetrating, int Source, float SourcePos);

    public void UpdatePrevious(int entity, float position) => Components[entity].Previous = position;

    public void UpdateTargetPos(int entity, float position) => Components[entity].TargetPos = position;
}

/// <summary>The stats of a unit, of a card button, of a projectile's shooter or of a character's own attack.</summary>
public sealed class StatsComponentList(EntityManager manager) : ComponentList<UnitStats>("Stats", manager);

public sealed class StunnedComponentList(EntityManager manager)
    : ComponentList<StunnedComponentList.Stunned>("Stunned", manager)
{
    /// <summary>Battle times between which the entity is stunned, the end included.</summary>
    public record struct Stunned(int Start, int End);
}

/// <summary>The entity attacked or aimed at.</summary>
public sealed class TargetComponentList(EntityManager manager) : IntComponentList("Target", manager);

public sealed class TeamComponentList(EntityManager manager) : ComponentList<CombatSide>("Team", manager);

public sealed class VisualPositionComponentList(EntityManager manager) : ComponentList<IVisualUnit>("VisualPosition", manager);
