using Ostrel.Engine.Graphics;

namespace Ostrel.Engine.Templates;

/// <summary>A pink area where a part of a template could not be read, so that the gap is seen.</summary>
public sealed class BrokenPart : Renderer
{
    public override Box Area => Transform is RectTransform { Size: { X: > 0, Y: > 0 } } rect
        ? rect.Rect
        : new Box(new Vector2(-0.5f), Vector2.One);

    protected internal override bool IsSortedByCanvas => Transform is RectTransform;

    protected internal override void Draw(Batcher batch) =>
        batch.DrawArea(Area, Transform.World * batch.View, new Color(1, 0.2f, 0.9f, 0.6f));
}
