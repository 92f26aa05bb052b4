namespace Ostrel.Frame.Core;

/// <summary>Moves a whole tree, hidden parts included, between layers and in the drawing order.</summary>
public static class Layers
{
    /// <summary>Which cameras show it; see <see cref="ObjectLayers"/>.</summary>
    public static void SetLayer(SceneObject thing, int layer)
    {
        thing.Layer = layer;
        foreach (var child in thing.Children) SetLayer(child, layer);
    }

    /// <param name="thing">With all below it.</param>
    /// <param name="layer">Where it is drawn from now on.</param>
    /// <param name="offset">So much further in front.</param>
    /// <param name="except">What is drawn there stays as it is.</param>
    public static void SetSortingLayer(SceneObject thing, DrawLayer layer, int offset = 0, DrawLayer? except = null)
    {
        foreach (var renderer in thing.AllInChildren<Renderer>(includeInactive: true))
        {
            if (renderer.SortingLayer == except) continue;
            renderer.SortingLayer = layer;
            renderer.SortingOrder += offset;
        }
    }

    public static void SetSortingOrder(SceneObject thing, int order)
    {
        foreach (var renderer in thing.AllInChildren<SpriteRenderer>(includeInactive: true)) renderer.SortingOrder = order;
    }

    public static void SetSortingOrderOffset(SceneObject thing, int offset, OrderFilter? filter = null)
    {
        foreach (var renderer in thing.AllInChildren<Renderer>(includeInactive: true))
        {
            if (filter?.IsFilteredOut(renderer.SortingOrder) != true) renderer.SortingOrder += offset;
        }
    }

    /// <summary>Canvases too.</summary>
    public static void SetCanvasLayersOrder(SceneObject thing, int offset)
    {
        SetSortingOrderOffset(thing, offset);
        foreach (var canvas in thing.AllInChildren<Canvas>(includeInactive: true)) canvas.SortingOrder += offset;
    }
}

/// <summary>Leaves renderers out of sorting by their present order: what is at or beyond a bound does not count.</summary>
public sealed record OrderFilter
{
    public int? BottomFilterValue { get; init; }

    public int? TopFilterValue { get; init; }

    public bool IsFilteredOut(int order) => order <= BottomFilterValue || order >= TopFilterValue;
}
