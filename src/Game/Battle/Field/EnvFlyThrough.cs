using Ostrel.Game.Battle.Figures;

namespace Ostrel.Game.Battle.Field;

/// <summary>A flight of the camera over the battlefield.</summary>
public sealed class EnvFlyThrough : BehaviourBase
{
    public Spline FlySpline { get; private set; } = null!;

    public AnimCurve ZoomCurve { get; private set; } = null!;

    protected override void OnCreated() => (FlySpline, ZoomCurve) = (Get<Spline>()!, Get<AnimCurve>()!);
}
