using Ostrel.Game.Battle.Figures;

namespace Ostrel.Game.Battle.Effects;

/// <summary>Keeps the words that some hits shout ("Pow!") rare: none for five seconds after another or after a critical hit.</summary>
public sealed class SfxVisualEffectLimiter(IExperimentation experimentation, Func<double> now)
{
    private const double MinEffectDelay = 5;

    private double lastEffectTime;

    public bool CanStart(Visual? visual) =>
        experimentation.Passes(Experimentation.VisualHitEffects) && visual?.Type == Visual.VisType.Unit && now() - lastEffectTime > MinEffectDelay;

    public void MarkStartedEffect() => lastEffectTime = now();
}
