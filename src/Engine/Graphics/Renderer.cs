using System.Numerics;
using Ostrel.Engine.Scenes;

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
    public virtual Box Bounds => Around(Area);

    /// <summary>What it covers, in the object's own space.</summary>
    public abstract Box Area { get; }

    internal DrawScope? Scope { get; set; }

    internal virtual bool IsSortedByCanvas => false;

    protected internal abstract void Draw(Batcher batch);

    private Box Around(Box area)
    {
        var world = Transform.World;
        var center = Vector2.Transform(area.Center, world);
        var half = area.Size / 2;
        var reach = new Vector2(
            MathF.Abs(half.X * world.M11) + MathF.Abs(half.Y * world.M21),
            MathF.Abs(half.X * world.M12) + MathF.Abs(half.Y * world.M22));
        return new Box(center - reach, reach * 2);
    }
}
