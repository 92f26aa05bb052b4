/*
 * Checks the arithmetic of drawing orders and layers, and the timed run of a value. Tree builds a
 * parent with one sprite renderer for a given order, a Utils method or a sorting component changes
 * them, and Orders reads the result back in the same sequence. The stage is stepped only where a
 * component or a task needs time to act.
 */
using Ostrel.Engine.Graphics.Effects;
using Ostrel.Game.Battle.Figures;

namespace Ostrel.Game.Tests.Battle;

public class SortingTests
{
    private readonly Stage stage = TestStage.Create();

    [Fact]
    public void A_tree_is_shifted_above_or_behind_another()
    {
        // The lowest order, -2, has to land just over the other tree's highest, 7. That is a shift
        // of 10 for the whole tree, so 5 becomes 15 and the distance inside stays 7.
        var above = Tree(-2, 5);
        Utils.SetSortingOrderOffsetAbove(Tree(3, 7), above);
        Assert.Equal([8, 15], Orders(above));
        // Here the highest order, 4, has to land just under the other tree's lowest, 10, which is
        // a shift of 5.
        var behind = Tree(0, 4);
        Utils.SetSortingOrderOffsetBehind(Tree(10, 12), behind);
        Assert.Equal([5, 9], Orders(behind));
        var filtered = Tree(-20000, -19999);
        // The filter value itself is spared: -20000 stays, while -19999 moves up by 1.
        Utils.SetSortingOrderOffset(1, filtered, new OrderFilter { BottomFilterValue = -20000 });
        Assert.Equal([-20000, -19998], Orders(filtered));
    }

    [Fact]
    public void A_unit_moves_to_another_layer_without_its_shadow()
    {
        var unit = Tree(1, 2);
        // A renderer that is already on AboveUnits keeps its layer when the rest of the unit
        // moves.
        unit.Children[1].Get<SpriteRenderer>()!.SortingLayer = DrawLayer.AboveUnits;
        Utils.AddSortingLayer(unit, DrawLayer.UI);
        Assert.Equal([DrawLayer.UI, DrawLayer.AboveUnits], unit.AllInChildren<SpriteRenderer>().Select(sprite => sprite.SortingLayer));
        Assert.Equal(ObjectLayers.UI, unit.Children[0].Layer);
        Utils.AddSortingLayer(unit, DrawLayer.CutSceneFg);
        Assert.Equal(ObjectLayers.UI, unit.Layer);
        // Two calls must leave one component on the unit, not add another the second time.
        Assert.Single(unit.Components);
    }

    [Fact]
    public void Canvases_and_particles_keep_their_distance_from_the_canvas_around()
    {
        var window = new SceneObject(stage, "window", isRect: true);
        var canvas = window.Add<Canvas>();
        (canvas.OverrideSorting, canvas.SortingLayer, canvas.SortingOrder) = (true, DrawLayer.UI_fg, 10);
        var inner = new SceneObject(stage, "inner", window, isRect: true);
        inner.Add<Canvas>();
        var relative = inner.Add<RelativeParentCanvasOrder>();
        relative.SortingOrderOffset = 2;
        relative.InitCanvases();
        Assert.Equal((DrawLayer.UI_fg, 12), (inner.Get<Canvas>()!.SortingLayer, inner.Get<Canvas>()!.SortingOrder));

        var particles = new SceneObject(stage, "sparks", window).Add<ParticleSystem>();
        // Halves go up: 10 + 1.5 = 11.5 becomes 12, and 10 - 1.5 = 8.5 becomes 9, where rounding
        // to even would give 8. The new offset needs no second InitSortingOrder, only a step.
        var sorting = particles.Object.Add<CanvasParticleSorting>();
        (sorting.RelativeToParentCanvas, sorting.SortingOrderOffset) = (true, 1.5f);
        sorting.InitSortingOrder();
        stage.Step();
        Assert.Equal((DrawLayer.UI_fg, 12), (particles.SortingLayer, particles.SortingOrder));
        sorting.SortingOrderOffset = -1.5f;
        stage.Step();
        Assert.Equal(9, particles.SortingOrder);
    }

    [Fact]
    public void A_value_runs_to_its_end_and_at_once_without_time()
    {
        var values = new List<float>();
        var owner = new SceneObject(stage, "owner").Add<SortingOrder>();
        var finished = 0;
        // With no duration the end value comes during StartTask, without a step and without the
        // start value.
        owner.StartTask(Utils.LerpWithEase(stage.Clock, 0, 4, 0, values.Add, onFinish: () => finished++));
        Assert.Equal([4], values);
        // A thirtieth of a second is two frames, which gives 0, 2 and 4. The steps left over must
        // add no value and no second finish.
        owner.StartTask(Utils.LerpWithEase(stage.Clock, 0, 4, 1 / 30f, values.Add, onFinish: () => finished++));
        for (var i = 0; i < 4; i++) stage.Step();
        Assert.Equal(2, finished);
        Assert.Equal([4, 0, 2, 4], values.Select(value => MathF.Round(value, 3)));
        Assert.False(Utils.IsPointInsideBox(Vector2.Zero, new(2), new(1, 0)));
    }

    private SceneObject Tree(params int[] orders)
    {
        var top = new SceneObject(stage, "tree");
        // The parent has no renderer of its own, so Orders returns just the numbers passed in.
        foreach (var order in orders) new SceneObject(stage, $"{order}", top).Add<SpriteRenderer>().SortingOrder = order;
        return top;
    }

    private static IEnumerable<int> Orders(SceneObject tree) => tree.AllInChildren<SpriteRenderer>().Select(sprite => sprite.SortingOrder);
}
