namespace Ostrel.Logic.Battle.Rules;

/// <summary>The only way statuses are put on an entity and taken off it. Times are milliseconds.</summary>
public interface IStatusManager
{
    void AddStatus(int entity, UnitStatuses status, int duration, int currentTime, float param);

    bool HasStatus(int entity, UnitStatuses status);

    void RemoveStatus(int entity, UnitStatuses status);

    /// <summary>An aura begins or stops holding the status on the entity.</summary>
    void ToggleAuraStatus(int entity, UnitStatuses status, bool state);

    /// <summary>The status's component list, none for <see cref="UnitStatuses.None"/>.</summary>
    StatusComponentList? GetList(UnitStatuses status);

    /// <summary>Interrupts whatever the entity is doing.</summary>
    void Disable(int entity, int duration);
}
