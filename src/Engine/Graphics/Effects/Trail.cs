/*
 * Remembers where its object was and draws a band through those points. After each update
 * OnLateUpdate drops expired points from the front of the path and appends the current place at
 * the end, so the path runs from oldest to newest. Draw then asks Edge for the two border points
 * at each place and joins neighbouring pairs with two triangles. Points are in world space, which
 * is why the view alone is passed on as the transform.
 */
namespace Ostrel.Engine.Graphics.Effects;

/// <summary>A ribbon along the way that its object took in the last moments.</summary>
public sealed class Trail : Renderer
{
    private readonly List<(Vector2 Place, double Time)> path = [];
    /// <summary>
    /// Kept between frames to save allocations; only the first part, as long as the current path
    /// needs, is valid.
    /// </summary>
    private (Vector2 Place, Color Color)[] corners = [];

    /// <summary>Seconds until a piece of it is gone.</summary>
    public float Time { get; set; } = 0.3f;

    /// <summary>At the object, in units of the world.</summary>
    public float StartWidth { get; set; } = 0.2f;

    /// <summary>At its oldest point.</summary>
    public float EndWidth { get; set; }

    public float WidthMultiplier { get; set; } = 1;

    /// <summary>The colour of the oldest point.</summary>
    public Color EndColor { get; set; } = Color.White.WithAlpha(0);

    public bool Emits { get; set; } = true;

    public override Box Area => default;

    public override Box Bounds
    {
        get
        {
            if (path.Count == 0) return default;
            var (low, high) = (path[0].Place, path[0].Place);
            foreach (var (place, _) in path) (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
            // The margin is the full width, though the ribbon reaches only half of it to each
            // side.
            var width = new Vector2(MathF.Max(StartWidth, EndWidth) * WidthMultiplier);
            return Box.Between(low - width, high + width);
        }
    }

    public void Clear() => path.Clear();

    protected override void OnEnabled() => Clear();

    protected override void OnLateUpdate()
    {
        // Times rise along the path, so the search can stop at the first point that is young
        // enough.
        var old = 0;
        while (old < path.Count && Clock.Time - path[old].Time > Time) old++;
        path.RemoveRange(0, old);
        var place = Transform.World.Translation;
        // An object at rest adds no points, so its ribbon shrinks from the old end until a single
        // point is left.
        if (Emits && (path.Count == 0 || path[^1].Place != place)) path.Add((place, Clock.Time));
    }

    protected internal override void Draw(Batcher batch)
    {
        if (path.Count < 2) return;
        var count = (path.Count - 1) * 6;
        // Four points need 18 corners; room for 36 is made, so a growing path seldom allocates
        // again.
        if (corners.Length < count) corners = new (Vector2, Color)[count * 2];
        var (left, right, color) = Edge(0);
        for (var i = 1; i < path.Count; i++)
        {
            var (nextLeft, nextRight, nextColor) = Edge(i);
            var quad = corners.AsSpan((i - 1) * 6, 6);
            (quad[0], quad[1], quad[2]) = ((left, color), (right, color), (nextLeft, nextColor));
            (quad[3], quad[4], quad[5]) = ((right, color), (nextRight, nextColor), (nextLeft, nextColor));
            (left, right, color) = (nextLeft, nextRight, nextColor);
        }

        batch.DrawTriangles(corners.AsSpan(0, count), batch.View, Material);
    }

    private (Vector2 Left, Vector2 Right, Color Color) Edge(int index)
    {
        // The direction comes from the neighbours on both sides, which smooths bends; the first
        // and last points use themselves in place of the missing one.
        var along = path[Math.Min(index + 1, path.Count - 1)].Place - path[Math.Max(index - 1, 0)].Place;
        // Normalizing a zero vector would give NaN, so where both neighbours coincide the ribbon
        // narrows to nothing.
        var across = along == Vector2.Zero ? Vector2.Zero : Vector2.Normalize(new Vector2(-along.Y, along.X));
        var age = (float)Math.Clamp((Clock.Time - path[index].Time) / Time, 0, 1);
        // Halved because it goes to both sides: widths 0.2 and 0 at age 0.5 give 0.05 each way.
        var half = across * (StartWidth + (EndWidth - StartWidth) * age) * WidthMultiplier / 2;
        return (path[index].Place + half, path[index].Place - half, Color.Lerp(Color, EndColor, age));
    }
}
