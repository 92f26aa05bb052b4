namespace Ostrel.Game.Map.Sequences;

/// <summary>Leads a point along a straight line, as fast as a curve says.</summary>
public sealed class LinearPathTracer : Component
{
    private Vector3 p1;
    private Vector3 p2;

    public void Init(Vector3 p1, Vector3 p2) => (this.p1, this.p2) = (p1, p2);

    /// <param name="time">Seconds to the end.</param>
    /// <param name="curve">Which part of the way is done, by the part of the time.</param>
    /// <param name="onProgress">Hears in every frame where the point is.</param>
    public IEnumerator<Wait> Trace(float time, Curve curve, Action<Vector3> onProgress)
    {
        var start = Clock.Time;
        for (var part = 0f; part < 1;)
        {
            part = time > 0 ? MathF.Min(1, (float)(Clock.Time - start) / time) : 1;
            onProgress(Vector3.Lerp(p1, p2, curve.At(part)));
            if (part < 1) yield return Wait.NextFrame;
        }
    }
}
