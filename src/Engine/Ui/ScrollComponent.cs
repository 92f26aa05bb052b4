namespace Ostrel.Engine.Ui;

/// <summary>
/// A window onto larger content, moved by drag and wheel with momentum; pulled beyond its ends it comes back.
/// A drag across its direction goes to the area around it.
/// </summary>
public sealed class ScrollComponent : Component, IPointerTarget, IPointerDrag, IPointerWheel
{
    private const float WheelStep = 90;

    private Vector2 dragStart;
    private Vector2 wheelLeft;
    private bool isDragged;

    public SceneObject Content { get; set; } = null!;

    public bool ScrollInX { get; set; }

    public bool ScrollInY { get; set; } = true;

    /// <summary>The player cannot move it.</summary>
    public bool IsHeld { get; set; }

    /// <summary>How much of the speed is left after a second.</summary>
    public float DecelerationRate { get; set; } = 0.135f;

    /// <summary>A track with a child "handle"; seen only when there is something to scroll.</summary>
    public SceneObject? HorizontalBar { get; set; }

    /// <inheritdoc cref="HorizontalBar"/>
    public SceneObject? VerticalBar { get; set; }

    /// <summary>Units a second; the content moves up when y is positive.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>0 shows the left end, 1 the right one.</summary>
    public float HorizontalPosition
    {
        get => Room.X > 0 ? Math.Clamp(Scrolled.X / Room.X, 0, 1) : 0;
        set => Scrolled = new Vector2(value * Room.X, Scrolled.Y);
    }

    /// <summary>1 shows the top, 0 the bottom.</summary>
    public float VerticalPosition
    {
        get => Room.Y > 0 ? 1 - Math.Clamp(Scrolled.Y / Room.Y, 0, 1) : 1;
        set => Scrolled = new Vector2(Scrolled.X, (1 - value) * Room.Y);
    }

    /// <summary>How far the content has moved up from its start, in units.</summary>
    public float ScrolledDown
    {
        get => Scrolled.Y;
        set => Scrolled = Scrolled with { Y = value };
    }

    /// <summary>How much longer the content is than the area.</summary>
    private Vector2 Room => Vector2.Max(Vector2.Zero, Content.Rect.Size - Rect.Size);

    /// <summary>How far the content has moved left and up from its start.</summary>
    private Vector2 Scrolled
    {
        get
        {
            var (view, content, place) = (Rect.Rect, Content.Rect.Rect, Content.Rect.LocalPosition);
            return new Vector2(view.Min.X - content.Min.X - place.X, place.Y + content.Max.Y - view.Max.Y);
        }

        set
        {
            var (view, content, place) = (Rect.Rect, Content.Rect.Rect, Content.Rect.LocalPosition);
            var wanted = new Vector3(
                ScrollInX ? view.Min.X - content.Min.X - value.X : place.X,
                ScrollInY ? value.Y - content.Max.Y + view.Max.Y : place.Y,
                place.Z);
            if (wanted != place) Content.Rect.LocalPosition = wanted;
        }
    }

    /// <summary>Moves at once so that the child lies in the middle, as far as the ends allow.</summary>
    public void ScrollTo(SceneObject child)
    {
        var middle = Content.Rect.ToLocal(child.Rect.ToWorld(child.Rect.Rect.Center));
        var content = Content.Rect.Rect;
        var wanted = new Vector2(middle.X - content.Min.X, content.Max.Y - middle.Y) - Rect.Size / 2;
        Velocity = wheelLeft = Vector2.Zero;
        Scrolled = Vector2.Clamp(wanted, Vector2.Zero, Room);
    }

    /// <summary>The content has become longer above what is seen: that stays where it is, also while it is dragged.</summary>
    public void Shift(float by)
    {
        ScrolledDown += by;
        dragStart.Y += by;
    }

    /// <summary>Also between the rows.</summary>
    public bool Catches(Vector2 worldPoint) => Rect.Contains(worldPoint);

    public bool TakesDrag(PointerEvent pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        return !IsHeld && (MathF.Abs(way.X) > MathF.Abs(way.Y) ? ScrollInX : ScrollInY);
    }

    public void OnDragStart(PointerEvent pointer)
    {
        isDragged = true;
        dragStart = Scrolled;
        Velocity = wheelLeft = Vector2.Zero;
    }

    public void OnDrag(PointerEvent pointer)
    {
        var way = Rect.ToLocal(pointer.World) - Rect.ToLocal(pointer.PressWorld);
        var wanted = dragStart + new Vector2(-way.X, way.Y);
        var inside = Vector2.Clamp(wanted, Vector2.Zero, Room);
        var before = Scrolled;
        Scrolled = inside + (wanted - inside) / 2;
        var moved = Scrolled - before;
        Velocity = Vector2.Lerp(Velocity, new Vector2(-moved.X, moved.Y) / MathF.Max(Clock.UnscaledDelta, 0.001f), 0.4f);
    }

    public void OnDragEnd(PointerEvent pointer) => isDragged = false;

    public void OnWheel(PointerEvent pointer)
    {
        if (IsHeld) return;
        Velocity = Vector2.Zero;
        wheelLeft += (ScrollInY ? -Vector2.UnitY : -Vector2.UnitX) * pointer.Wheel * WheelStep;
    }

    protected override void OnDisabled()
    {
        isDragged = false;
        Velocity = wheelLeft = Vector2.Zero;
    }

    protected override void OnLateUpdate()
    {
        if (!Content.Alive()) return;
        var time = Clock.UnscaledDelta;
        if (isDragged)
        {
            // A pointer that stands still before it lets go throws nothing.
            if (Stage.Controls.PointerMove == Vector2.Zero) Velocity *= MathF.Pow(0.001f, time);
            return;
        }

        if (Stage.Controls.PointerWentDown && Stage.Pointers.Target?.InParents<ScrollComponent>() == this) Velocity = Vector2.Zero;
        var step = wheelLeft * MathF.Min(1, time * 15);
        wheelLeft = wheelLeft.LengthSquared() < 0.25f ? Vector2.Zero : wheelLeft - step;
        var scrolled = Scrolled + step + new Vector2(-Velocity.X, Velocity.Y) * time;
        Velocity *= MathF.Pow(DecelerationRate, time);
        if (Velocity.LengthSquared() < 1) Velocity = Vector2.Zero;

        var inside = Vector2.Clamp(scrolled, Vector2.Zero, Room);
        if (inside != scrolled)
        {
            var back = Vector2.Lerp(scrolled, inside, MathF.Min(1, time * 14));
            scrolled = Vector2.DistanceSquared(back, inside) < 0.25f ? inside : back;
            Velocity *= MathF.Pow(0.0001f, time);
            wheelLeft = Vector2.Zero;
        }

        Scrolled = scrolled;
    }

    protected override void OnLayout()
    {
        if (!Content.Alive()) return;
        var shown = Rect.Size / Vector2.Max(Content.Rect.Size, Vector2.One);
        if (HorizontalBar.Alive()) Show(HorizontalBar, shown.X, (1 - shown.X) * HorizontalPosition, isUpright: false);
        if (VerticalBar.Alive()) Show(VerticalBar, shown.Y, (1 - shown.Y) * VerticalPosition, isUpright: true);

        static void Show(SceneObject bar, float length, float from, bool isUpright)
        {
            bar.ActiveSelf = length < 1;
            if (bar.Child("handle") is not { } handle) return;
            handle.Rect.AnchorMin = isUpright ? new Vector2(0, from) : new Vector2(from, 0);
            handle.Rect.AnchorMax = isUpright ? new Vector2(1, from + length) : new Vector2(from + length, 1);
        }
    }
}
