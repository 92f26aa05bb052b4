namespace Ostrel.Frame.Ui.Widgets;

/// <summary>A filled shape between points, as a fan round the first one. The points may follow the objects below it.</summary>
public sealed class UIMesh : Renderer
{
    private (Vector2 Place, Color Color)[] corners = [];

    /// <summary>In widths and heights of the rectangle, from its pivot.</summary>
    public List<Vector2> Vertices { get; set; } = [];

    /// <summary>Fills the gap between the last point and the second one too.</summary>
    public bool Close { get; set; }

    /// <summary>Each point stands where the child of its number stands.</summary>
    public bool UseAnimations { get; set; }

    public override Box Area
    {
        get
        {
            var (low, high) = (Vector2.Zero, Vector2.Zero);
            foreach (var point in Vertices) (low, high) = (Vector2.Min(low, point), Vector2.Max(high, point));
            return Box.Between(low * Rect.Size, high * Rect.Size);
        }
    }

    public void AddVertexToEnd(Vector2 point) => Vertices.Add(point);

    /// <summary>On the nearest edge; that from the last point to the first does not count.</summary>
    public void AddVertexBetweenClosest(Vector2 point)
    {
        var edges = Enumerable.Range(0, Math.Max(0, Vertices.Count - 1));
        Vertices.Insert(Vertices.Count < 2 ? 0 : edges.MinBy(edge => VectorUtils.DistanceToLine(point, Vertices[edge], Vertices[edge + 1] - Vertices[edge])) + 1, point);
    }

    /// <summary>The nearest one, if any is nearer than that.</summary>
    public void RemoveVertexAroundPosition(Vector2 point, float distance)
    {
        if (GetSortedCopy(Vertices, point) is [var nearest, ..] && Vector2.Distance(nearest, point) < distance) Vertices.Remove(nearest);
    }

    /// <summary>The nearest first.</summary>
    public static List<Vector2> GetSortedCopy(IEnumerable<Vector2> points, Vector2 point) => [.. points.OrderBy(other => Vector2.DistanceSquared(other, point))];

    protected override void OnLateUpdate()
    {
        if (!UseAnimations || Object.Children.Count != Vertices.Count) return;
        for (var i = 0; i < Vertices.Count; i++)
        {
            var place = Object.Children[i].Transform.LocalPosition;
            Vertices[i] = new Vector2(place.X, place.Y) / Rect.Size;
        }
    }

    protected override void Draw(Batcher batch)
    {
        var triangles = Vertices.Count - 2;
        if (triangles < 1) return;
        if (Close && triangles > 1) triangles++;
        if (corners.Length != triangles * 3) corners = new (Vector2, Color)[triangles * 3];
        for (var i = 0; i < triangles; i++)
        {
            var isLast = i == Vertices.Count - 2;
            corners[i * 3] = Corner(isLast ? Vertices.Count - 1 : 0);
            corners[i * 3 + 1] = Corner(isLast ? 0 : i + 1);
            corners[i * 3 + 2] = Corner(isLast ? 1 : i + 2);
        }

        batch.DrawTriangles(corners, Transform.World * batch.View, Material);

        (Vector2, Color) Corner(int point) => (Vertices[point] * Rect.Size, Color);
    }
}

public static class VectorUtils
{
    /// <summary>From a point to the nearest one of a line.</summary>
    /// <param name="from">The point.</param>
    /// <param name="start">Where the line begins.</param>
    /// <param name="line">From there to its end.</param>
    public static float DistanceToLine(Vector2 from, Vector2 start, Vector2 line)
    {
        var share = Math.Clamp(Vector2.Dot(from - start, line) / MathF.Max(line.LengthSquared(), float.Epsilon), 0, 1);
        return Vector2.Distance(from, start + share * line);
    }
}

/// <summary>A triangle that fills its rectangle, its tip up, plain or with a part of a sprite.</summary>
public sealed class UITriangle : Renderer
{
    public Sprite? Texture { get; set; }

    public override Box Area => Rect.Rect;

    protected override void Draw(Batcher batch)
    {
        var (low, high) = (Rect.Rect.Min, Rect.Rect.Max);
        var (left, right, tip) = (low, new Vector2(high.X, low.Y), new Vector2((low.X + high.X) / 2, high.Y));
        var toPixels = Transform.World * batch.View;
        if (Texture is null) batch.DrawTriangles([(left, Color), (right, Color), (tip, Color)], toPixels, Material);
        else batch.DrawTriangles(Texture, [(left, Vector2.Zero, Color), (right, Vector2.UnitY, Color), (tip, Vector2.One, Color)], toPixels, Material);
    }
}
