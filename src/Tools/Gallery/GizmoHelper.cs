/*
 * Draws the skeletons of the figures on the stage as lines with names. OnGui turns the bones and
 * points of each RigRenderer into screen positions, sets the names as labels and leaves the
 * strokes in a shared list, which Draw then paints. The list is emptied at the start of OnGui, so
 * Draw shows what the latest pass collected.
 */
using Ostrel.Engine.Animation.Rigs;
using Ostrel.Engine.Ui;

namespace Ostrel.Tools.Gallery;

/// <summary>Shows how figures are made: an arrow from each joint to those that hang on it, and a cross on each point with its name.</summary>
public sealed class GizmoHelper : QuickUi
{
    private const float LineWidth = 1.5f;
    private const float CrossSize = 14;

    /// <summary>Of an arrow: half the width of its foot and its head, and the length of its head.</summary>
    private const float Side = 2.5f;
    private const float Head = 7;

    private static readonly Color Bone = new(1, 1, 1, 0.85f);
    private static readonly Color Point = Color.Parse("#FFD23E", null);

    private readonly List<(Vector2 From, Vector2 To, Color Color)> lines = [];

    public override bool Catches(Vector2 worldPoint) => false;

    protected override void OnGui()
    {
        lines.Clear();
        foreach (var figure in Stage.FindAll<RigRenderer>())
        {
            if (Stage.Pointers.CameraOf(figure.Object) is not { } camera) continue;
            foreach (var (from, to) in figure.Bones) DrawArrow(camera.ToScreen(from), camera.ToScreen(to));
            foreach (var name in figure.Points)
            {
                var place = camera.ToScreen(figure.PointAt(name));
                DrawCross(place, CrossSize);
                // Here y is counted from the other edge of the screen than in ToScreen, hence the
                // subtraction; the box starts at the right end of the cross.
                Label(new Box(new Vector2(place.X + CrossSize / 2, ScreenSize.Y - place.Y - CrossSize), new Vector2(100, CrossSize)), name, size: 16);
            }
        }
    }

    protected override void Draw(Batcher batch)
    {
        foreach (var (from, to, color) in lines)
        {
            var way = to - from;
            var toPixels = Matrix3x2.CreateRotation(MathF.Atan2(way.Y, way.X)) * Matrix3x2.CreateTranslation(from);
            // The box lies along the x axis, 0.75 to either side of it; the matrix first turns it,
            // then moves its start to the line's first point.
            batch.DrawArea(new Box(new Vector2(0, -LineWidth / 2), new Vector2(way.Length(), LineWidth)), toPixels, color);
        }

        base.Draw(batch);
    }

    private void DrawArrow(Vector2 from, Vector2 to)
    {
        // Normalize would give NaN for a length of zero. From (0, 0) to (20, 0) the head's strokes
        // end at (13, 2.5) and (13, -2.5).
        if (from == to) return;
        var way = Vector2.Normalize(to - from);
        var side = new Vector2(-way.Y, way.X) * Side;
        lines.Add((from, to, Bone));
        lines.Add((from - side, from + side, Bone));
        lines.Add((to, to - way * Head + side, Bone));
        lines.Add((to, to - way * Head - side, Bone));
    }

    private void DrawCross(Vector2 position, float size)
    {
        lines.Add((position - new Vector2(size / 2, 0), position + new Vector2(size / 2, 0), Point));
        lines.Add((position - new Vector2(0, size / 2), position + new Vector2(0, size / 2), Point));
    }
}
