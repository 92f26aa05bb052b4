/*
 * Checks the helpers that place things in a battle scene: rows, grids, paths and curves. Each test
 * builds its component on a stage, sets it up, and compares the places or values it gives with
 * ones worked out by hand.
 */
using Ostrel.Engine.Ui;
using Ostrel.Game.Battle.Figures;

namespace Ostrel.Game.Tests.Battle;

public class LayoutTests
{
    private readonly Stage stage = TestStage.Create();

    /// <summary>
    /// The widths 1, 2 and 1 with two gaps of 0.5 make 5. Centred, the row starts at -2.5, so the
    /// middles of the children are at -2, 0 and 2; aligned left it starts at 0, aligned right it
    /// ends there.
    /// </summary>
    [Theory]
    [InlineData(Alignment.Left, 0.5f, 2.5f, 4.5f)]
    [InlineData(Alignment.Center, -2, 0, 2)]
    [InlineData(Alignment.Right, -4.5f, -2.5f, -0.5f)]
    public void A_row_is_aligned_by_the_widths_of_its_children(Alignment align, float first, float second, float third)
    {
        var row = new SceneObject(stage, "row").Add<HorizontalAligner>();
        (row.Align, row.HorizontalGap) = (align, 0.5f);
        SceneObject[] children = [.. new float[] { 1, 2, 1 }.Select(Child)];
        foreach (var child in children) row.AddChildren(child);
        // A child added again must not be counted twice, or the total would exceed 5.
        row.AddChildren(children[0]);
        // The places are read only after a step of the stage.
        stage.Step();
        Assert.Equal(5, row.TotalSize().X);
        Assert.Equal([first, second, third], children.Select(child => child.Transform.LocalPosition.X));

        SceneObject Child(float width)
        {
            var child = new SceneObject(stage, "child", row.Object);
            child.Add<BoxCollider>().Size = new Vector2(width, 1);
            return child;
        }
    }

    [Fact]
    public void Grid_cells_stand_round_the_middle_row_by_row()
    {
        var grid = new SceneObject(stage, "grid").Add<Grid>();
        (grid.Width, grid.Height, grid.Rows, grid.Col) = (3, 2, 2, 3);
        grid.Create();
        // Creating the grid again must leave six cells, not twelve.
        grid.Create();
        Assert.Equal(6, grid.GetCellCount());
        Assert.Equal(new Vector3(-1, 0.5f, 0), grid.GetCell(0)!.Transform.LocalPosition);
        // Column first, then row, both from 0 at the top left: this is the last cell.
        Assert.Equal(new Vector3(1, -0.5f, 0), grid.GetCell(2, 1)!.Transform.LocalPosition);
        Assert.Null(grid.GetCell(6));
        // Rectangles that only touch at an edge count as overlapping; a gap of 0.1 is enough to
        // part them.
        Assert.True(new Rectangle2(Vector2.Zero, new(2)).IsOverlap(new Rectangle2(new(2, 0), new(2))));
        Assert.False(new Rectangle2(Vector2.Zero, new(2)).IsOverlap(new Rectangle2(new(2.1f, 0), new(2))));
    }

    [Fact]
    public void A_path_runs_at_constant_speed_and_tells_its_height()
    {
        var path = new SceneObject(stage, "path").Add<Spline>();
        path.Points = [new(-20, 0, 0), new(-10, 0, 0), new(0, 2, 0), new(10, 0, 0), new(20, 0, 0)];
        path.UpdateSpline();
        // The first and last points only shape the curve. The path runs from the second point at 0
        // to the last but one at 1, and a value beyond, such as 2, is held at the end.
        Assert.Equal(path.Points[1], path.Point(0));
        Assert.Equal(path.Points[3], path.Point(2));
        Assert.Equal(0, path.Point(0.5f).X, 0.01f);
        path.MakeSamples(0.075f);
        // From -10 to 10 in steps of 0.075 is 266.7 steps, which gives 267 samples.
        Assert.Equal(267, path.Heights!.Y.Count);
        Assert.Equal(path.Heights.Y[0], path.SampleAt(-10));
        Assert.Equal(2, path.SampleAt(0), 0.05f);
        // Halfway between samples 3 and 4, where the height must be the mean of the two.
        var between = path.Heights.StartX + 3.5f * 0.075f;
        Assert.Equal((path.Heights.Y[3] + path.Heights.Y[4]) / 2, path.SampleAt(between), 0.0001f);
    }

    [Fact]
    public void A_curve_passes_its_keys_without_overshooting()
    {
        var curve = new SceneObject(stage, "curve").Add<AnimCurve>();
        // Without a curve the minimum is the largest float, so it never wins a comparison for the
        // lowest value.
        Assert.Equal(float.MaxValue, curve.MinValue());
        curve.Curve = Curve.Parse("0 1, 1 3, 2 3, 3 2", null);
        // Before the first key and after the last the curve keeps their values, 1 and 2.
        Assert.Equal([1, 3, 3, 2], new float[] { -1, 1, 2, 5 }.Select(curve.Curve.At));
        // Between two equal keys the curve must stay flat; a smooth one could rise above 3.
        Assert.Equal(3, curve.Curve.At(1.5f));
        curve.ShiftValues(-1);
        // The order matters: values of 1 to 3 are first shifted to 0 to 2, then doubled to 0 to 4.
        // The other way round they would end at 1 to 5.
        curve.MultiplyValues(2);
        Assert.Equal((0, 4), (curve.MinValue(), curve.MaxValue()));
    }
}
