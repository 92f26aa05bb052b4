using Ostrel.Logic.Battle.Engine.Components;

namespace Ostrel.Game.Battle.Effects.Parts;

/// <summary>The figure fights for the other side for a while, in its colours.</summary>
public sealed class FlipEffect : EffectPart
{
    public override void Run() => Wear(Visual?.Side == CombatSide.Player ? CombatSide.Enemy : CombatSide.Player);

    public override void Stop() => Wear(Visual?.Side ?? CombatSide.Player);

    private void Wear(CombatSide side)
    {
        if (Visual is not { } visual) return;
        visual.SetVisualTeam(side);
        visual.FightsFor = side;
    }
}
