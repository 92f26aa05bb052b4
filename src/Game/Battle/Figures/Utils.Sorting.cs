namespace Ostrel.Game.Battle.Figures;

/// <summary>Where the things of a battle are drawn, measured by each other; <see cref="Layers"/> moves them.</summary>
public static partial class Utils
{
    /// <summary>What stands above the units stays there, whatever happens to the objects above it.</summary>
    public static void SetSortingLayer(SceneObject thing, DrawLayer layer) => Layers.SetSortingLayer(thing, layer, except: DrawLayer.AboveUnits);

    /// <summary>Puts the tree on the object layer of that name; without one nothing changes.</summary>
    public static void SetLayer(SceneObject thing, string layerName)
    {
        if (ObjectLayers.Find(layerName) is >= 0 and var layer) Layers.SetLayer(thing, layer);
    }

    public static void AddSortingLayer(SceneObject thing, DrawLayer layer) => thing.GetOrAdd<SortingLayer>().ApplySortingLayer(layer);

    /// <summary>Gives everything that is drawn now the same order.</summary>
    public static void SetSortingOrder(int order, SceneObject thing)
    {
        foreach (var renderer in thing.AllInChildren<Renderer>()) renderer.SortingOrder = order;
    }

    public static void SetSortingOrderOffset(int offset, SceneObject thing, OrderFilter? filter = null) => Layers.SetSortingOrderOffset(thing, offset, filter);

    /// <summary>The lowest and highest order that is drawn under the object.</summary>
    public static (int Lowest, int Highest) SortingOrderOffsetLimits(SceneObject thing, OrderFilter? filter = null)
    {
        var (lowest, highest) = (int.MaxValue, int.MinValue);
        foreach (var renderer in thing.AllInChildren<Renderer>())
        {
            if (filter?.IsFilteredOut(renderer.SortingOrder) == true) continue;
            (lowest, highest) = (Math.Min(lowest, renderer.SortingOrder), Math.Max(highest, renderer.SortingOrder));
        }

        return (lowest, highest);
    }

    /// <summary>Shifts the target so that all of it is drawn over the other object.</summary>
    public static void SetSortingOrderOffsetAbove(SceneObject aboveWhat, SceneObject target, OrderFilter? filter = null) => SetSortingOrderOffset(
        SortingOrderOffsetLimits(aboveWhat, filter).Highest + Math.Abs(SortingOrderOffsetLimits(target, filter).Lowest) + 1, target, filter);

    /// <summary>The same, for a target whose orders begin at 0 or above.</summary>
    public static void SetSortingOrderOffsetAboveIgnoreNegative(SceneObject aboveWhat, SceneObject target, OrderFilter? filter = null) =>
        SetSortingOrderOffset(SortingOrderOffsetLimits(aboveWhat, filter).Highest + 1, target, filter);

    public static void SetSortingOrderOffsetBehind(SceneObject behindWhat, SceneObject target, OrderFilter? filter = null)
    {
        var (lowest, highest) = SortingOrderOffsetLimits(target, filter);
        SetSortingOrderOffset(SortingOrderOffsetLimits(behindWhat, filter).Lowest + Math.Abs(lowest) - Math.Abs(highest) - 1, target, filter);
    }
}
