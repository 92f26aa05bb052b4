namespace Ostrel.Game.Battle.Figures;

/// <summary>An upright rectangle by its middle and size.</summary>
public readonly record struct Rectangle2(Vector2 Center, Vector2 Size)
{
    public float XMin => Center.X - Size.X / 2;

    public float XMax => Center.X + Size.X / 2;

    public float YMin => Center.Y - Size.Y / 2;

    public float YMax => Center.Y + Size.Y / 2;

    /// <summary>Touching edges overlap.</summary>
    public bool IsOverlap(Rectangle2 other) =>
        other.XMax >= XMin && other.XMin <= XMax && other.YMax >= YMin && other.YMin <= YMax;
}
