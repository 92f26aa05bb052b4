using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Figures.Reactors;
using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle.Effects.Parts;

/// <summary>Aims the effect's beam from the figure's weapon at the opposing leader.</summary>
public sealed class ScalingBeamEffect : EffectPart
{
    /// <summary>Where it ends when there is no leader.</summary>
    private const float FarAway = 50;

    private Beam Beam => field ??= Object.InChildren<Beam>(includeInactive: true)!;

    public override bool IsPlaying => Beam.Object.ActiveSelf;

    public override void Run()
    {
        if (Visual is not { } source) return;
        var leader = Effect.Context?.BattleVis.Manager.VisualEntities.Find(other => other.Type == Visual.VisType.Character && other.Side != source.Side);
        Beam.Init(source.Poi(Defs.Poi.Attack), leader, source.Position + (source.Side == CombatSide.Player ? FarAway : -FarAway));
    }
}
