using Ostrel.Engine.Animation;
using Ostrel.Engine.Templates;

namespace Ostrel.Game.Battle.Effects.Parts;

/// <summary>Shows another figure in place of the unit, which does what the unit does.</summary>
public sealed class TransformEffect : EffectPart
{
    private SceneObject? morph;
    private string doing = "";

    public Template TargetMorphTemplate { get; set; } = null!;

    /// <summary>Seconds until it is seen; the unit is gone at once.</summary>
    public float TargetMorphDelay { get; set; } = 0.1f;

    public override void Run()
    {
        if (Visual is not { } visual) return;
        visual.IsFigureShown = false;
        (morph, doing) = (TargetMorphTemplate.Make(visual.Object, "Morph"), "");
        morph.ActiveSelf = false;
    }

    public override void Update()
    {
        if (!morph.Alive() || Visual is not { } visual) return;
        morph.ActiveSelf = Effect.Age >= TargetMorphDelay;
        if (doing == visual.AnimatorTrigger) return;
        doing = visual.AnimatorTrigger;
        morph.Get<Animator>()?.SetTrigger(doing);
    }

    public override void Stop()
    {
        morph?.Destroy();
        morph = null;
        Visual?.IsFigureShown = true;
    }
}
