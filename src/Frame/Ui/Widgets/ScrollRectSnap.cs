using Ostrel.Engine.Ui;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>
/// A strip of cards that always comes to rest with one of them in the middle, larger than its neighbours. It is moved by
/// drag and wheel.
/// </summary>
public sealed class ScrollRectSnap : UiComponent, IPointerDrag, IPointerWheel
{
    /// <summary>A card that is no further from the middle counts as there.</summary>
    private const float Near = 0.5f;

    /// <summary>Units a second from which letting go is a flick to the next card.</summary>
    private const float Flick = 200;

    private SceneObject? transformToCenterOn;
    private Action? finishAction;
    private SceneObject? draggedFrom;
    private float dragStart;
    private float speed;
    private bool dragging;

    /// <summary>Holds the cards and is moved.</summary>
    public RectTransform container = null!;

    /// <summary>How fast a card moves to the middle: in a second so many times the way that is left.</summary>
    public float SnapSpeed { get; set; } = 10;

    /// <summary>The player cannot move it.</summary>
    public bool IsHeld { get; set; }

    /// <summary>The size of a card over its distance from the middle.</summary>
    public Curve? ScaleCurve { get; set; }

    /// <summary>The card in the middle, or on its way there.</summary>
    public SceneObject? Current => transformToCenterOn.Alive() ? transformToCenterOn : Nearest(0);

    /// <summary>Moves the card to the middle, at once or step by step.</summary>
    public void CenterToItem(SceneObject item, Action? onFinish = null, bool instant = false)
    {
        (transformToCenterOn, finishAction) = (item, onFinish);
        if (!instant) return;
        LayoutGroup.Rebuild(container.Object);
        Move(-PlaceOf(item));
        Arrive();
    }

    /// <summary>Goes on by so many cards, as far as there are some.</summary>
    public void Step(int by)
    {
        var items = container.Object.Children;
        if (Current is { } now) CenterToItem(items[Math.Clamp(now.SiblingIndex + by, 0, items.Count - 1)]);
    }

    public bool TakesDrag(PointerEvent pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        return !IsHeld && MathF.Abs(way.X) > MathF.Abs(way.Y);
    }

    public void OnDragStart(PointerEvent pointer)
    {
        draggedFrom = Current;
        Arrive();
        (dragging, dragStart, speed) = (true, container.AnchoredPosition.X, 0);
    }

    public void OnDrag(PointerEvent pointer)
    {
        var before = container.AnchoredPosition.X;
        Move(dragStart + Rect.ToLocal(pointer.World).X - Rect.ToLocal(pointer.PressWorld).X - before);
        speed += ((container.AnchoredPosition.X - before) / MathF.Max(Clock.UnscaledDelta, 0.001f) - speed) * 0.4f;
    }

    public void OnDragEnd(PointerEvent pointer)
    {
        dragging = false;
        if (Nearest(0) is not { } item) return;
        CenterToItem(item);
        if (item == draggedFrom && MathF.Abs(speed) > Flick) Step(speed > 0 ? -1 : 1);
    }

    public void OnWheel(PointerEvent pointer)
    {
        if (!IsHeld && Stage.Controls.WheelSteps != 0) Step(-Math.Sign(Stage.Controls.WheelSteps));
    }

    protected override void OnLateUpdate()
    {
        foreach (var item in container.Object.Children)
        {
            if (ScaleCurve is not null) item.Transform.LocalScale = new Vector3(new Vector2(ScaleCurve.At(MathF.Abs(PlaceOf(item)))), 1);
        }

        // Whoever stands still before letting go throws nothing.
        if (dragging && Stage.Controls.PointerMove == Vector2.Zero) speed *= MathF.Pow(0.0001f, Clock.UnscaledDelta);
        if (dragging || Current is not { } target) return;
        var way = -PlaceOf(target);
        Move(way * Math.Clamp(Clock.Delta * SnapSpeed, 0, 1));
        if (MathF.Abs(way) < Near) Arrive();
    }

    private void Arrive()
    {
        var finished = finishAction;
        (transformToCenterOn, finishAction) = (null, null);
        finished?.Invoke();
    }

    private void Move(float by) => container.AnchoredPosition += new Vector2(by, 0);

    /// <summary>How far the card lies from the middle, to the right.</summary>
    private float PlaceOf(SceneObject item) => Rect.ToLocal(item.Rect.ToWorld(item.Rect.Rect.Center)).X - Rect.Rect.Center.X;

    private SceneObject? Nearest(float to)
    {
        var (nearest, distance) = ((SceneObject?)null, float.MaxValue);
        foreach (var item in container.Object.Children)
        {
            var away = MathF.Abs(PlaceOf(item) - to);
            if (away < distance) (nearest, distance) = (item, away);
        }

        return nearest;
    }
}
