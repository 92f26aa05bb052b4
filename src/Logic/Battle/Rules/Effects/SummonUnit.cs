namespace Ostrel.Logic.Battle.Rules.Effects;

/// <summary>Puts a unit where the card was played, on the player's side.</summary>
public sealed class SummonUnit(ComponentLookup lookup, IEntityFactory entityFactory) : EffectLogic(lookup)
{
    public override void Update(IRunContext context, int effect)
    {
        var stats = Lookup.EffectStats[effect];
        if (!IsPast(context, effect, stats.Duration)) return;
        entityFactory.SpawnUnitAt(effect, (UnitStats)stats.Extras!, Lookup.Position[effect]);
        Lookup.EffectProgress.SetProgress(effect, Done);
    }
}
