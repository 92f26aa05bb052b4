using Ostrel.Game.Battle.Figures;

namespace Ostrel.Game.Map.Regions;

/// <summary>A row of dots that winds from place to place.</summary>
public sealed class MapWay : Component
{
    public Sprite? Dot;

    public float Distance { get; set; } = 0.24f;

    /// <summary>Leads through these points of the world in their order.</summary>
    public void Lead(IReadOnlyList<Vector3> places)
    {
        if (places.Count < 2) return;
        var spline = Object.Add<Spline>();
        spline.Points = [places[0] * 2 - places[1], .. places, places[^1] * 2 - places[^2]];
        spline.UpdateSpline();
        var count = (int)(spline.Length / Distance);
        for (var i = 1; i < count; i++)
        {
            var dot = new SceneObject(Stage, "dot", Object) { Layer = Object.Layer };
            dot.Add(new SpriteRenderer { Sprite = Dot });
            dot.Transform.Position = spline.Point((float)i / count);
        }
    }
}
