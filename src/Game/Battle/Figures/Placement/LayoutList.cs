namespace Ostrel.Game.Battle.Figures.Placement;

/// <summary>Keeps what hangs below it in a row, side by side.</summary>
public sealed class LayoutList : Component
{
    /// <summary>The room of each, in world units.</summary>
    public float ItemWidth { get; set; } = 0.3f;

    /// <summary>Begins at its place instead of lying round it.</summary>
    public bool FromLeft { get; set; }

    protected override void OnLateUpdate()
    {
        var items = Object.Children;
        for (var i = 0; i < items.Count; i++)
        {
            var x = ItemWidth * (i + 0.5f - (FromLeft ? 0 : items.Count / 2f));
            var place = items[i].Transform.LocalPosition;
            if (place.X != x) items[i].Transform.LocalPosition = new Vector3(x, place.Y, place.Z);
        }
    }
}
