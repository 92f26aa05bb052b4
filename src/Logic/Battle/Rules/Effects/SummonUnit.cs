using Ostrel.Logic.Battle.Rules.Processors;

namespace Ostrel.Logic.Battle.Rules.Effects;

/// <summary>Puts a unit where the card was played, on the player's side, but never behind a leader.</summary>
public sealed class SummonUnit(ComponentLookup lookup, IEntityFactory entityFactory, MovingProcessor moving) : EffectLogic(lookup)
{
    public override void Update(IRunContext context, int effect)
    {
        var stats = Lookup.EffectStats[effect];
        if (!IsPast(context, effect, stats.Duration)) return;
        entityFactory.SpawnUnitAt(effect, (UnitStats)stats.Extras!, moving.TrimBattleRange(Lookup.Position[effect], Lookup.Team[effect]));
        Lookup.EffectProgress.SetProgress(effect, Done);
    }
}
