using Ostrel.Engine.Graphics;
using Ostrel.Engine.Scenes;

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

    public static void SetSortingLayer(SceneObject thing, DrawLayer layer, int offset = 0)
    {
        foreach (var renderer in thing.AllInChildren<Renderer>(includeInactive: true))
        {
            renderer.SortingLayer = layer;
            renderer.SortingOrder += offset;
        }
    }

    public static void SetSortingOrder(SceneObject thing, int order)
    {
        foreach (var renderer in thing.AllInChildren<SpriteRenderer>(includeInactive: true)) renderer.SortingOrder = order;
    }

    public static void SetSortingOrderOffset(SceneObject thing, int offset)
    {
        foreach (var renderer in thing.AllInChildren<Renderer>(includeInactive: true)) renderer.SortingOrder += offset;
    }

    /// <summary>Canvases too.</summary>
    public static void SetCanvasLayersOrder(SceneObject thing, int offset)
    {
        SetSortingOrderOffset(thing, offset);
        foreach (var canvas in thing.AllInChildren<Canvas>(includeInactive: true)) canvas.SortingOrder += offset;
    }
}
