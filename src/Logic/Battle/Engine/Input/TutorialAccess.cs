namespace Ostrel.Logic.Battle.Engine.Input;

/// <summary>What a scripted lesson may change in a running battle.</summary>
public sealed class TutorialAccess(ComponentLookup lookup)
{
    public void SetEnergy(int character, float energy) => lookup.Charging.SetCharge(character, energy);

    /// <param name="cooldownRatio">1 makes the card ready at once.</param>
    public void SetCharge(IBattleUiButtonModel button, float cooldownRatio) =>
        lookup.Charging.SetCharge(button.Entity, lookup.Charging[button.Entity].MaxCharge * cooldownRatio);

    /// <summary>The card is ready after the given milliseconds.</summary>
    public void SetChargeByRemainingTime(IBattleUiButtonModel button, int remainingTime)
    {
        var charge = lookup.Charging[button.Entity];
        lookup.Charging.SetCharge(button.Entity, charge.MaxCharge - charge.ChargeSpeedMs * remainingTime);
    }

    /// <summary>The stats of a unit or card, shared by all units that the card summons; none for a character.</summary>
    public UnitStats? GetUnitStatsOfEntity(int entity) => lookup.IsUnit(entity) ? lookup.Stats[entity] : null;

    /// <summary>The unit stands and waits for so many milliseconds.</summary>
    public void Halt(int entity, int time) => lookup.StatusManager.Disable(entity, time);

    /// <summary>Everyone learns of it as of a death.</summary>
    public void RemoveUnit(int entity)
    {
        lookup.Health.RemoveComponent(entity);
        lookup.Manager.DeleteEntity(entity);
    }
}
