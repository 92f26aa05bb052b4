namespace Ostrel.Engine.Graphics;

/// <summary>Something that is seen. Pictures and texts of the user interface are sorted with their canvas.</summary>
public abstract class Renderer : Component
{
    public Color Color { get; set; } = Color.White;

    /// <summary>Null draws plainly.</summary>
    public Material? Material { get; set; }

    public DrawLayer SortingLayer { get; set; }

    /// <summary>Within the layer, higher ones lie in front. Offsets of objects above it come on top when it is drawn.</summary>
    public int SortingOrder { get; set; }

    /// <summary>Whether a camera showed it in the last frame; without a window, whenever it is on.</summary>
    public bool IsVisible { get; internal set; }

    /// <summary>The upright box round it in the world.</summary>
    public virtual Box Bounds => Box.Around(Area, Transform.World);

    /// <summary>What it covers, in the object's own space.</summary>
    public abstract Box Area { get; }

    internal DrawScope? Scope { get; set; }

    /// <summary>
    /// Takes layer and order from the canvas round it, if there is one. Things of the world do so until they are given
    /// an order of their own.
    /// </summary>
    protected internal virtual bool IsSortedByCanvas => SortingLayer == DrawLayer.Default && SortingOrder == 0;

    protected internal abstract void Draw(Batcher batch);
}
