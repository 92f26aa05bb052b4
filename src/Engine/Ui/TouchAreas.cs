namespace Ostrel.Engine.Ui;

/// <summary>An invisible rectangle that takes touches.</summary>
public sealed class TouchArea : Component, IPointerTarget
{
    public bool Catches(Vector2 worldPoint) => Rect.Contains(worldPoint);
}

/// <summary>A box in the world that can be touched and measured.</summary>
public sealed class BoxCollider : Component, IPointerTarget
{
    public Vector2 Size { get; set; } = Vector2.One;

    /// <summary>From the object's place to the middle of the box.</summary>
    public Vector2 Offset { get; set; }

    /// <summary>The upright box round it in the world.</summary>
    public Box Bounds
    {
        get
        {
            var one = Transform.ToWorld(Offset - Size / 2);
            var (low, high) = (one, one);
            foreach (var corner in (ReadOnlySpan<Vector2>)[new(1, -1), new(-1, 1), new(1, 1)])
            {
                var point = Transform.ToWorld(Offset + Size * corner / 2);
                (low, high) = (Vector2.Min(low, point), Vector2.Max(high, point));
            }

            return Box.Between(low, high);
        }
    }

    public bool Catches(Vector2 worldPoint)
    {
        var away = Vector2.Abs(Transform.ToLocal(worldPoint) - Offset);
        return away.X <= Size.X / 2 && away.Y <= Size.Y / 2;
    }
}
