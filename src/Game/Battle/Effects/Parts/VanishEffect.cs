using Ostrel.Game.Battle.Figures;
using Ostrel.Game.Battle.Figures.Addons;

namespace Ostrel.Game.Battle.Effects.Parts;

/// <summary>Whoever falls while the effect runs is gone at once: somebody else stands in his place.</summary>
public sealed class VanishEffect : EffectPart
{
    public override void Update()
    {
        if (Visual is not { AnimatorTrigger: Defs.Triggers.Die, IsFigureShown: true } visual) return;
        visual.IsFigureShown = false;
        visual.GetAddon<Bar>()?.Hide();
    }

    public override void Stop() => Visual?.IsFigureShown = true;
}
