namespace Ostrel.Game.Battle.Figures.Placement;

/// <summary>The point of a template that is put on a place, where that is not its own middle.</summary>
public sealed class Pivot : Component
{
    public Vector3 PivotPos { get; set; }

    public void SetPosition(Vector3 position) => Transform.Position = position - PivotPos;
}
