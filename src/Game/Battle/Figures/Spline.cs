namespace Ostrel.Game.Battle.Figures;

/// <summary>
/// A path through control points, and its height over the ground by horizontal place. The first and last points only
/// bend the path's ends, so there are at least four.
/// </summary>
public sealed class Spline : Component
{
    private const int PartsPerSegment = 20;

    // Length travelled at each small step along the path: makes t run at constant speed.
    private float[] travelled = [];
    private Samples? samples;

    public List<Vector3> Points { get; set; } = [];

    /// <summary>The height table; there is one after <see cref="MakeSamples"/>.</summary>
    public Samples? Heights => samples;

    /// <summary>Of the whole way.</summary>
    public float Length => travelled.Length == 0 ? 0 : travelled[^1];

    /// <summary>Call it after the points have changed.</summary>
    public void UpdateSpline()
    {
        if (Points.Count < 4)
        {
            travelled = [];
            if (Points.Count > 0) Stage.Log.Warning($"{Object.Path}: a path needs at least 4 points");
            return;
        }

        travelled = new float[(Points.Count - 3) * PartsPerSegment + 1];
        var last = Raw(0);
        for (var i = 1; i < travelled.Length; i++)
        {
            var next = Raw((float)i / PartsPerSegment);
            travelled[i] = travelled[i - 1] + Vector3.Distance(last, next);
            last = next;
        }
    }

    /// <summary>The point after that part of the whole way, 0 to 1.</summary>
    public Vector3 Point(float t)
    {
        if (travelled.Length == 0) return Points.Count == 0 ? Vector3.Zero : Points[0];
        var way = Math.Clamp(t, 0, 1) * travelled[^1];
        var next = Array.BinarySearch(travelled, way);
        if (next < 0) next = ~next;
        if (next == 0) return Raw(0);
        if (next == travelled.Length) return Raw((float)(travelled.Length - 1) / PartsPerSegment);
        var step = travelled[next] - travelled[next - 1];
        var part = step == 0 ? 0 : (way - travelled[next - 1]) / step;
        return Raw((next - 1 + part) / PartsPerSegment);
    }

    /// <summary>A parameter whose point has about that x: two passes, the second ten times finer.</summary>
    public float FindT(float x)
    {
        var (low, high, step) = (0f, 1f, 0.1f);
        while (true)
        {
            var (best, distance) = (0f, float.MaxValue);
            for (var t = low; t <= high; t += step)
            {
                var away = MathF.Abs(Point(t).X - x);
                if (away < 0.01f) return Math.Clamp(t, 0, 1);
                if (away <= distance) (best, distance) = (t, away);
            }

            var half = step / 2;
            (low, high) = (MathF.Max(best - half, 0), MathF.Min(best + half, 1));
            step /= 10;
            if (step < 0.01f) return Math.Clamp(best, 0, 1);
        }
    }

    public void MakeSamples(float step)
    {
        samples = new Samples { Step = step, StartX = Points[1].X, EndX = Points[^2].X };
        for (var x = samples.StartX; x <= samples.EndX; x += step) samples.Y.Add(Point(FindT(x)).Y);
    }

    /// <summary>The path's height at x, between the two nearest samples.</summary>
    public float SampleAt(float x)
    {
        var table = samples ?? throw new InvalidOperationException($"{Object.Path} has no samples yet");
        var last = table.Y.Count - 1;
        var nearest = (int)MathF.Round((x - table.StartX) / (table.EndX - table.StartX) * last);
        var nearestX = table.StartX + table.Step * nearest;
        var other = x < nearestX ? Math.Max(nearest - 1, 0) : Math.Min(nearest + 1, last);
        if (other == nearest) return table.Y[nearest];
        var otherX = table.StartX + table.Step * other;
        var weight = MathF.Abs((x - otherX) / (nearestX - otherX));
        return table.Y[nearest] * weight + table.Y[other] * (1 - weight);
    }

    protected override void OnCreated() => UpdateSpline();

    /// <summary>The curve itself: one unit of <paramref name="at"/> from control point to control point.</summary>
    private Vector3 Raw(float at)
    {
        var segment = Math.Min((int)at, Points.Count - 4);
        var t = at - segment;
        var (a, b, c, d) = (Points[segment], Points[segment + 1], Points[segment + 2], Points[segment + 3]);
        return (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t) / 2;
    }

    /// <summary>Heights at equal steps of x.</summary>
    public sealed class Samples
    {
        public float StartX { get; init; }

        public float EndX { get; init; }

        public float Step { get; init; }

        public List<float> Y { get; } = [];
    }
}
