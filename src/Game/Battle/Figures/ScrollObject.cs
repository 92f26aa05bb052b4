using Ostrel.Engine.Ui;

namespace Ostrel.Game.Battle.Figures;

/// <summary>
/// A strip of sprites in the world, seen through the collider beside this component. Whoever drags there moves it between
/// its ends; a quick swipe throws it.
/// </summary>
public sealed class ScrollObject : Component, IPointerDrag
{
    /// <summary>Seconds; a longer drag only moves.</summary>
    private const double LongestSwipe = 0.5;

    private double dragBegan;
    private float placeBefore;
    private float speed;

    /// <summary>Holds the sprites.</summary>
    public SceneObject Strip { get; set; } = null!;

    /// <summary>From top to bottom, else from left to right.</summary>
    public bool IsVertical { get; set; }

    /// <summary>World units before the first sprite and behind the last.</summary>
    public float Margin { get; set; }

    public float Spacing { get; set; }

    /// <summary>How much of the speed is left after a second.</summary>
    public float DecelerationRate { get; set; } = 0.05f;

    public float Length { get; private set; }

    /// <summary>How far the strip has moved towards its end.</summary>
    public float Scrolled { get; private set; }

    /// <summary>A long strip always fills its window, a short one stays in it.</summary>
    public void ScrollTo(float place)
    {
        var view = Get<BoxCollider>()!;
        var room = Length - Along(view.Size);
        Scrolled = Math.Clamp(place, MathF.Min(0, room), MathF.Max(0, room));
        var start = view.Offset + new Vector2(-view.Size.X, view.Size.Y) / 2;
        Strip.Transform.LocalPosition = IsVertical ? new Vector3(view.Offset.X, start.Y + Scrolled, 0) : new Vector3(start.X - Scrolled, view.Offset.Y, 0);
    }

    public void AddItem(SceneObject item)
    {
        item.SetParent(Strip, keepWorldPlace: false);
        LineUp();
    }

    public void RemoveItem(SceneObject item)
    {
        item.DestroyNow();
        LineUp();
    }

    public void OnDragStart(PointerEvent pointer) => (dragBegan, placeBefore, speed) = (Clock.UnscaledTime, Scrolled, 0);

    public void OnDrag(PointerEvent pointer) => ScrollTo(placeBefore + WayOf(pointer));

    public void OnDragEnd(PointerEvent pointer)
    {
        var time = Clock.UnscaledTime - dragBegan;
        if (time is > 0 and < LongestSwipe) speed = WayOf(pointer) / (float)time;
    }

    protected override void OnCreated() => LineUp();

    protected override void OnUpdate()
    {
        if (speed == 0) return;
        ScrollTo(Scrolled + speed * Clock.UnscaledDelta);
        speed = MathF.Abs(speed) < 0.01f ? 0 : speed * MathF.Pow(DecelerationRate, Clock.UnscaledDelta);
    }

    private void LineUp()
    {
        var at = Margin;
        foreach (var item in Strip.Children)
        {
            var size = Along((item.Get<SpriteRenderer>()?.Area.Size ?? Vector2.Zero) * new Vector2(item.Transform.LocalScale.X, item.Transform.LocalScale.Y));
            item.Transform.LocalPosition = IsVertical ? new Vector3(0, -at - size / 2, 0) : new Vector3(at + size / 2, 0, 0);
            at += size + Spacing;
        }

        Length = at - (Strip.Children.Count > 0 ? Spacing : 0) + Margin;
        ScrollTo(Scrolled);
    }

    private float Along(Vector2 size) => IsVertical ? size.Y : size.X;

    private float WayOf(PointerEvent pointer)
    {
        var way = Transform.ToLocal(pointer.World) - Transform.ToLocal(pointer.PressWorld);
        return IsVertical ? way.Y : -way.X;
    }
}
