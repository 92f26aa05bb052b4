/*
 * Holds a curve for a template; shifting or scaling its values puts a new curve in place of the
 * old one.
 */
namespace Ostrel.Game.Battle.Figures;

/// <summary>Carries a curve on a template.</summary>
public sealed class AnimCurve : BehaviourBase
{
    public Curve Curve { get; set; } = new();

    /// <summary>
    /// Without keys this gives float.MaxValue, and MaxValue gives float.MinValue, instead of
    /// throwing.
    /// </summary>
    public float MinValue() => Curve.Keys.Select(static key => key.Value).DefaultIfEmpty(float.MaxValue).Min();

    public float MaxValue() => Curve.Keys.Select(static key => key.Value).DefaultIfEmpty(float.MinValue).Max();

    public void ShiftValues(float by) => Curve = new Curve(Curve.Keys.Select(key => key with { Value = key.Value + by }));

    public void MultiplyValues(float by) => Curve = new Curve(Curve.Keys.Select(key => key with { Value = key.Value * by }));
}
