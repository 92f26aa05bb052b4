using Ostrel.Logic.Battle.Rules.Processors;
using Ostrel.Logic.Battle.Rules.Skills;

namespace Ostrel.Logic.Battle.Rules;

/// <summary>Tells whom a spell will hit before it is thrown. Some strike a second later, when everybody may stand elsewhere.</summary>
public sealed class SpellForesight(ComponentLookup lookup, EffectProgressProcessor effects, MovingProcessor moving)
{
    private static readonly FilterUnitOnly UnitsOnly = new();

    private readonly List<int> units = [];

    /// <summary>Who may be in reach: surely, if neither standing still nor walking on leads out of it.</summary>
    /// <param name="caster">The side that throws it.</param>
    /// <param name="place">On the lane.</param>
    public IEnumerable<(int Unit, bool IsSure)> Foresee(CombatSide caster, EffectStats spell, float place)
    {
        if (effects.LogicOf(spell) is not { } logic) yield break;
        var time = logic.Delay + BattleLogic.FRAME_LIMIT_MS;
        var (behind, ahead) = logic.ReachOf(spell);
        lookup.TargetMemory.GetAllTargets(spell.Friendly ? Tools.FlipSide(caster) : caster, float.MinValue, float.MaxValue, UnitsOnly, units);
        foreach (var unit in units)
        {
            var (here, there) = (FromPlace(lookup.Position[unit]), FromPlace(moving.FarthestAfter(unit, time)));
            var (nearest, farthest) = (Math.Min(here, there), Math.Max(here, there));
            if (farthest > -behind && nearest < ahead) yield return (unit, nearest > -behind && farthest < ahead);
        }

        float FromPlace(float position) => (position - place) * Lane.Direction(caster);
    }
}
