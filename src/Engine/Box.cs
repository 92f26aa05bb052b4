namespace Ostrel.Engine;

/// <summary>An upright rectangle by its lowest corner and size.</summary>
public readonly record struct Box(Vector2 Min, Vector2 Size)
{
    public Vector2 Max => Min + Size;

    public Vector2 Center => Min + Size / 2;

    public static Box Between(Vector2 min, Vector2 max) => new(min, max - min);

    /// <summary>The upright box round another one that was moved, turned or stretched.</summary>
    public static Box Around(Box box, in Matrix3x2 moved)
    {
        var center = Vector2.Transform(box.Center, moved);
        var half = box.Size / 2;
        var reach = new Vector2(
            MathF.Abs(half.X * moved.M11) + MathF.Abs(half.Y * moved.M21),
            MathF.Abs(half.X * moved.M12) + MathF.Abs(half.Y * moved.M22));
        return new Box(center - reach, reach * 2);
    }

    /// <summary>What both have in common; empty when that is nothing.</summary>
    public Box And(Box other)
    {
        var low = Vector2.Max(Min, other.Min);
        return Between(low, Vector2.Max(low, Vector2.Min(Max, other.Max)));
    }

    public bool Overlaps(Box other) =>
        Min.X <= other.Max.X && Min.Y <= other.Max.Y && Max.X >= other.Min.X && Max.Y >= other.Min.Y;

    public bool Contains(Vector2 point) =>
        point.X >= Min.X && point.Y >= Min.Y && point.X <= Max.X && point.Y <= Max.Y;
}
