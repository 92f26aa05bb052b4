using Ostrel.Engine.Graphics;

namespace Ostrel.Engine.Ui;

/// <summary>What knows how much room it needs, given the width it may fill.</summary>
public interface IContentSize
{
    Vector2 ContentSize(float width);

    /// <summary>It can do with less width.</summary>
    bool GivesWay => false;
}

/// <summary>How a row, column or grid treats this object. Sizes below 0 leave it to the object's own.</summary>
public sealed class LayoutItem : Component
{
    public float MinWidth { get; set; }

    public float MinHeight { get; set; }

    public float PreferredWidth { get; set; } = -1;

    public float PreferredHeight { get; set; } = -1;

    /// <summary>Its share of the room that is left over.</summary>
    public float FlexibleWidth { get; set; }

    public float FlexibleHeight { get; set; }

    public bool IgnoreLayout { get; set; }
}

/// <summary>Sizes its own rectangle by what is on it or in it. The pivot stays where it is, or, when that
/// is in the middle, the edge to which the rectangle is anchored.</summary>
public sealed class FitContent : Component
{
    public bool Horizontal { get; set; } = true;

    public bool Vertical { get; set; } = true;

    public Vector2 MinSize { get; set; }

    /// <summary>Wider content wraps, where it can.</summary>
    public float MaxWidth { get; set; } = float.PositiveInfinity;

    protected override void OnLayout() => Fit();

    internal void Fit()
    {
        var size = Rect.Size;
        var wanted = Vector2.Max(LayoutGroup.ContentSize(Object, Horizontal ? MaxWidth : size.X), MinSize);
        var fitted = new Vector2(Horizontal ? wanted.X : size.X, Vertical ? wanted.Y : size.Y);
        if (fitted == size) return;
        var anchored = (Rect.AnchorMin + Rect.AnchorMax) / 2;
        var held = new Vector2(Rect.Pivot.X == 0.5f ? anchored.X : Rect.Pivot.X, Rect.Pivot.Y == 0.5f ? anchored.Y : Rect.Pivot.Y);
        Rect.Size = fitted;
        Rect.AnchoredPosition += (Rect.Pivot - held) * (fitted - size);
    }
}

/// <summary>
/// Places its active children every frame, after the late updates. A child without a size of its own on an axis
/// (it would fill its parent) is as large there as its content.
/// </summary>
public abstract class LayoutGroup : Component, IContentSize
{
    private readonly List<Item> items = [];

    public Sides Padding { get; set; }

    /// <summary>Where the children stand when there is room left: 0 0 is lower left, 1 1 upper right.</summary>
    public Vector2 Align { get; set; } = new(0.5f);

    /// <summary>How much the children are wider than their room, as they stand now.</summary>
    public float Overflow { get; protected set; }

    /// <summary>Places everything below the object at once, for who must measure it now; hidden parts too.</summary>
    public static void Rebuild(SceneObject top)
    {
        foreach (var component in top.Components)
        {
            if (component is FitContent fit) fit.Fit();
            else if (component is LayoutGroup group) group.Arrange();
        }

        foreach (var child in top.Children) Rebuild(child);
    }

    public Vector2 ContentSize(float width)
    {
        Measure(width - Padding.Left - Padding.Right);
        return Total(items, width - Padding.Left - Padding.Right) + new Vector2(Padding.Left + Padding.Right, Padding.Top + Padding.Bottom);
    }

    /// <summary>The room that what is on an object needs; zero when nothing there knows.</summary>
    internal static Vector2 ContentSize(SceneObject thing, float width)
    {
        var size = Vector2.Zero;
        foreach (var component in thing.Components)
        {
            if (component is IContentSize content && !component.IsDestroyed) size = Vector2.Max(size, content.ContentSize(width));
        }

        return size;
    }

    protected override void OnLayout() => Arrange();

    /// <summary>The room that the measured children need together, in so much width.</summary>
    protected abstract Vector2 Total(List<Item> children, float width);

    /// <summary>Gives each child its box inside the inner room, measured from its lower left corner.</summary>
    protected abstract void Place(List<Item> children, Vector2 room);

    private void Arrange()
    {
        var outer = Rect.Rect;
        var room = outer.Size - new Vector2(Padding.Left + Padding.Right, Padding.Top + Padding.Bottom);
        Measure(room.X);
        Place(items, room);
        var corner = outer.Min + new Vector2(Padding.Left, Padding.Bottom);
        foreach (var item in items)
        {
            var rect = item.Object.Rect;
            var isResized = rect.Size != item.Box.Size;
            if (isResized) rect.Lend(item.Box.Size);
            var place = corner + item.Box.Min + item.Box.Size * rect.Pivot;
            var now = rect.LocalPosition;
            if (now.X != place.X || now.Y != place.Y) rect.LocalPosition = new Vector3(place, now.Z);
            if (isResized) Rebuild(item.Object);
        }
    }

    private void Measure(float width)
    {
        items.Clear();
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
        {
            var child = children[i];
            if (!child.ActiveSelf || child.IsDestroyed || child.Transform is not RectTransform rect) continue;
            var item = child.Get<LayoutItem>();
            if (item is { IgnoreLayout: true }) continue;
            var size = rect.OwnSize;
            var isFree = rect.AnchorMin != rect.AnchorMax;
            if (isFree || child.Get<FitContent>() is not null)
            {
                var content = ContentSize(child, width);
                if (rect.AnchorMin.X != rect.AnchorMax.X || child.Get<FitContent>() is { Horizontal: true }) size.X = content.X;
                if (rect.AnchorMin.Y != rect.AnchorMax.Y || child.Get<FitContent>() is { Vertical: true }) size.Y = content.Y;
            }

            if (item is not null)
            {
                size = new Vector2(
                    MathF.Max(item.MinWidth, item.PreferredWidth < 0 ? size.X : item.PreferredWidth),
                    MathF.Max(item.MinHeight, item.PreferredHeight < 0 ? size.Y : item.PreferredHeight));
            }

            items.Add(new Item(child, new Vector2(item?.FlexibleWidth ?? 0, item?.FlexibleHeight ?? 0), new Box(default, size), isFree && child.Get<Label>() is IContentSize { GivesWay: true }));
        }
    }

    protected readonly record struct Item(SceneObject Object, Vector2 Flexible, Box Box, bool GivesWay)
    {
        public Vector2 Size => Box.Size;

        public Item At(float x, float y, float width, float height) => this with { Box = new Box(new Vector2(x, y), new Vector2(width, height)) };
    }
}

/// <summary>Children side by side from left to right.</summary>
public sealed class RowLayout : LayoutGroup
{
    public float Spacing { get; set; }

    /// <summary>Every child is as high as the row.</summary>
    public bool Stretch { get; set; }

    protected override Vector2 Total(List<Item> children, float width)
    {
        var total = new Vector2(MathF.Max(0, children.Count - 1) * Spacing, 0);
        foreach (var child in children) total = new Vector2(total.X + child.Size.X, MathF.Max(total.Y, child.Size.Y));
        return total;
    }

    protected override void Place(List<Item> children, Vector2 room)
    {
        var shares = 0f;
        foreach (var child in children) shares += child.Flexible.X;
        var rest = room.X - Total(children, room.X).X;
        if (rest < 0) rest = Squeeze(children, rest);
        Overflow = -rest;
        var share = shares > 0 && rest > 0 ? rest / shares : 0;
        var x = share > 0 ? 0 : rest * Align.X;
        for (var i = 0; i < children.Count; i++)
        {
            var width = children[i].Size.X + children[i].Flexible.X * share;
            var height = Stretch || children[i].Flexible.Y > 0 ? room.Y : children[i].Size.Y;
            children[i] = children[i].At(x, (room.Y - height) * Align.Y, width, height);
            x += width + Spacing;
        }
    }

    /// <summary>Texts that may shrink share what is missing; tells what is left of it.</summary>
    private static float Squeeze(List<Item> children, float rest)
    {
        var width = children.Where(static child => child.GivesWay).Sum(static child => child.Size.X);
        if (width <= 0) return rest;
        var share = MathF.Max(0, 1 + rest / width);
        for (var i = 0; i < children.Count; i++)
        {
            if (children[i].GivesWay) children[i] = children[i].At(0, 0, children[i].Size.X * share, children[i].Size.Y);
        }

        return MathF.Min(0, rest + width);
    }
}

/// <summary>Children below each other from top to bottom.</summary>
public sealed class ColumnLayout : LayoutGroup
{
    public float Spacing { get; set; }

    /// <summary>Every child is as wide as the column.</summary>
    public bool Stretch { get; set; }

    protected override Vector2 Total(List<Item> children, float width)
    {
        var total = new Vector2(0, MathF.Max(0, children.Count - 1) * Spacing);
        foreach (var child in children) total = new Vector2(MathF.Max(total.X, child.Size.X), total.Y + child.Size.Y);
        return total;
    }

    protected override void Place(List<Item> children, Vector2 room)
    {
        var shares = 0f;
        foreach (var child in children) shares += child.Flexible.Y;
        var rest = room.Y - Total(children, room.X).Y;
        var share = shares > 0 && rest > 0 ? rest / shares : 0;
        var top = room.Y - (share > 0 ? 0 : rest * (1 - Align.Y));
        Overflow = -room.X;
        for (var i = 0; i < children.Count; i++)
        {
            var height = children[i].Size.Y + children[i].Flexible.Y * share;
            var width = Stretch || children[i].Flexible.X > 0 || (children[i].GivesWay && children[i].Size.X > room.X) ? room.X : children[i].Size.X;
            children[i] = children[i].At((room.X - width) * Align.X, top - height, width, height);
            Overflow = MathF.Max(Overflow, width - room.X);
            top -= height + Spacing;
        }
    }
}

/// <summary>Children in cells of one size, row by row from the upper left.</summary>
public sealed class GridLayout : LayoutGroup
{
    public Vector2 CellSize { get; set; } = new(100);

    public Vector2 Spacing { get; set; }

    /// <summary>0 takes as many as fit side by side.</summary>
    public int Columns { get; set; }

    /// <summary>A last row that is not full stands in the middle.</summary>
    public bool CentersRest { get; set; }

    protected override Vector2 Total(List<Item> children, float width)
    {
        var columns = Math.Min(ColumnsIn(width), children.Count);
        var rows = columns == 0 ? 0 : (children.Count + columns - 1) / columns;
        return Vector2.Max(Vector2.Zero, new Vector2(columns, rows) * (CellSize + Spacing) - Spacing);
    }

    protected override void Place(List<Item> children, Vector2 room)
    {
        var total = Total(children, room.X);
        var columns = ColumnsIn(room.X);
        var corner = new Vector2((room.X - total.X) * Align.X, room.Y - (room.Y - total.Y) * (1 - Align.Y));
        var step = CellSize + Spacing;
        var rest = children.Count % columns;
        for (var i = 0; i < children.Count; i++)
        {
            if (CentersRest && i >= columns && i == children.Count - rest) corner.X += (columns - rest) * step.X / 2;
            children[i] = children[i].At(corner.X + i % columns * step.X, corner.Y - i / columns * step.Y - CellSize.Y, CellSize.X, CellSize.Y);
        }
    }

    private int ColumnsIn(float room) =>
        Columns > 0 ? Columns : Math.Max(1, (int)Math.Min(10_000, (room + Spacing.X + 0.01f) / (CellSize.X + Spacing.X)));
}
