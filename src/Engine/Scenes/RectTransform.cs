namespace Ostrel.Engine.Scenes;

/// <summary>
/// A rectangle inside the parent's rectangle: its corners keep to the anchors (0 to 1 of the parent, y up),
/// and its place is that of its pivot.
/// </summary>
public sealed class RectTransform : Transform
{
    private Vector2 anchorMin = new(0.5f);
    private Vector2 anchorMax = new(0.5f);
    private Vector2 pivot = new(0.5f);
    private Vector2 anchoredPosition;
    private Vector2 sizeDelta = new(100);
    private Vector2 lentSize = new(float.NaN);
    private Vector2 ownSize;

    internal RectTransform(SceneObject owner)
        : base(owner)
    {
    }

    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => Set(ref anchorMin, value);
    }

    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => Set(ref anchorMax, value);
    }

    public Vector2 Pivot
    {
        get => pivot;
        set => Set(ref pivot, value);
    }

    /// <summary>The pivot's place, measured from the same point between the anchors.</summary>
    public Vector2 AnchoredPosition
    {
        get => anchoredPosition;
        set => Set(ref anchoredPosition, value);
    }

    /// <summary>The size beyond what the anchors span.</summary>
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set => Set(ref sizeDelta, value);
    }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set => SetOffsets(OffsetMin, value);
    }

    public Vector2 Size
    {
        get => anchorMin == anchorMax ? sizeDelta : ParentRect.Size * (anchorMax - anchorMin) + sizeDelta;
        set => SizeDelta = value - ParentRect.Size * (anchorMax - anchorMin);
    }

    /// <summary>What <see cref="SizeDelta"/> is without the room that a row, column or grid lends it.</summary>
    internal Vector2 OwnSize => new(sizeDelta.X == lentSize.X ? ownSize.X : sizeDelta.X, sizeDelta.Y == lentSize.Y ? ownSize.Y : sizeDelta.Y);

    /// <summary>The rectangle in its own space, where the pivot is zero.</summary>
    public Box Rect
    {
        get
        {
            var size = Size;
            return new Box(-size * pivot, size);
        }
    }

    public override Vector3 LocalPosition
    {
        get => new(AnchorPoint + anchoredPosition, Depth);
        set
        {
            Depth = value.Z;
            AnchoredPosition = new Vector2(value.X, value.Y) - AnchorPoint;
        }
    }

    public override Placement Placement
    {
        get => new(new Vector3(anchoredPosition, Depth), LocalRotation, LocalScale, anchorMin, anchorMax, pivot, sizeDelta);
        set
        {
            (AnchorMin, AnchorMax, Pivot, SizeDelta) = (value.AnchorMin, value.AnchorMax, value.Pivot, value.SizeDelta);
            (AnchoredPosition, Depth) = (new Vector2(value.Position.X, value.Position.Y), value.Position.Z);
            (LocalRotation, LocalScale) = (value.Rotation, value.Scale);
        }
    }

    private Box ParentRect => Parent is RectTransform parent ? parent.Rect : default;

    private Vector2 AnchorPoint
    {
        get
        {
            var around = ParentRect;
            return around.Min + around.Size * (anchorMin + (anchorMax - anchorMin) * pivot);
        }
    }

    /// <summary>The z of its place.</summary>
    public float Depth { get; set; }

    /// <summary>Fills the parent's rectangle.</summary>
    public void Stretch()
    {
        anchorMin = Vector2.Zero;
        anchorMax = Vector2.One;
        SetOffsets(Vector2.Zero, Vector2.Zero);
        LocalScale = Vector3.One;
    }

    /// <summary>The corners in the world: lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector2> corners)
    {
        var rect = Rect;
        corners[0] = ToWorld(rect.Min);
        corners[1] = ToWorld(new Vector2(rect.Min.X, rect.Max.Y));
        corners[2] = ToWorld(rect.Max);
        corners[3] = ToWorld(new Vector2(rect.Max.X, rect.Min.Y));
    }

    public bool Contains(Vector2 worldPoint) => Rect.Contains(ToLocal(worldPoint));

    /// <summary>Takes a size that lasts until the layout or somebody else gives it another.</summary>
    internal void Lend(Vector2 size)
    {
        ownSize = OwnSize;
        Size = size;
        lentSize = sizeDelta;
    }

    private void SetOffsets(Vector2 min, Vector2 max)
    {
        sizeDelta = max - min;
        anchoredPosition = min + sizeDelta * pivot;
        Moved();
    }

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        Moved();
    }
}
