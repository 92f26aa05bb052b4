namespace Ostrel.Logic.Battle.Engine.Input;

/// <summary>
/// Charges the skills that players fire by hand from their units: each living unit of a card adds to the speed, and without
/// one the charge is lost. The speed is thus also the number of living units.
/// </summary>
public sealed class UnitManualSkillCharger
{
    private const int NotCounted = -1;

    private readonly ComponentLookup lookup;

    /// <summary>By unit, the skill button that it was counted on: a unit under mind control dies on the other side.</summary>
    private readonly int[] skillButtons;

    public UnitManualSkillCharger(ComponentLookup lookup)
    {
        this.lookup = lookup;
        skillButtons = new int[lookup.Manager.EntityCapacity];
        Array.Fill(skillButtons, NotCounted);
        lookup.Visual.OnAdded += OnUnitAdded;
        lookup.Health.OnRemoved += OnUnitRemoved;
    }

    private void OnUnitAdded(int entity)
    {
        // Projectiles carry the stats of their shooter, but have no health.
        if (!lookup.IsUnit(entity) || !lookup.Health.Has(entity) || lookup.Stats[entity].ManualEffect is null)
            return;
        var button = GetSkillEntityId(entity);
        skillButtons[entity] = button;
        if (button != NotCounted)
            lookup.Charging.Components[button].ChargeSpeedMs++;
    }

    private void OnUnitRemoved(int entity)
    {
        var button = skillButtons[entity];
        if (button == NotCounted)
            return;
        skillButtons[entity] = NotCounted;
        if (--lookup.Charging.Components[button].ChargeSpeedMs < 1)
            lookup.Charging.ResetCharge(button);
    }

    /// <summary>The skill button of the unit's card on its side; none for a unit that comes from no card or fights for nobody.</summary>
    private int GetSkillEntityId(int entity)
    {
        if (lookup.Team[entity] == CombatSide.Neutral)
            return NotCounted;
        var player = lookup.Logic.Players[lookup.GetPlayer(lookup.Team[entity])];
        foreach (var (card, skill) in player.UnitSkillIds)
        {
            if (lookup.Stats[card].Id == lookup.Stats[entity].Id)
                return skill;
        }
        return NotCounted;
    }
}
