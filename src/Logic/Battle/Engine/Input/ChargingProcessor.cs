namespace Ostrel.Logic.Battle.Engine.Input;

/// <summary>Fills the characters' energy and recharges the cards.</summary>
public sealed class ChargingProcessor(ComponentLookup lookup) : GameProcessor(lookup, Filter.CreateFilter(lookup.Charging))
{
    /// <summary>Grows late in a battle.</summary>
    private float speedUp = 1;

    protected override void Run(IRunContext context)
    {
        var rules = Lookup.GlobalParams;
        if (rules.SpeedUpBeginTime < context.TotalTime && speedUp < rules.SpeedUpMaxCoef)
            speedUp += rules.SpeedUpCoef * context.FrameTime;

        for (var i = 0; i < context.Manager.FilteredCount; i++)
        {
            var entity = context.Manager.FilteredEntities[i];
            var boost = rules.AntiSnowball.FrontlineEnergyBoost && Lookup.IsCharacter(entity) ? GetFrontlineBoost(entity) : 0;
            var factor = boost != 0 || Lookup.Charging.Components[entity].SpeedUp ? speedUp + boost : 1;
            Lookup.Charging.IncChargeByTime(entity, context.FrameTime, factor);
        }
    }

    /// <summary>Grows from nothing as the opponents come from the middle of the lane to the character.</summary>
    private float GetFrontlineBoost(int character)
    {
        var position = Lookup.Position[character];
        var nearest = Lookup.TargetMemory.NearestTargetPosFor(Lookup.Team[character], position, targetableOnly: true);
        return (1 - Math.Min(1, Math.Abs((position - nearest) / position))) * Lookup.GlobalParams.AntiSnowball.FrontlineEnergyBonus;
    }
}
