using Ostrel.Engine.Graphics;

namespace Ostrel.Engine.Ui;

/// <summary>Something under the pointer, with the point in the world as the camera that shows it sees it.</summary>
public readonly record struct Hit(SceneObject Object, Vector2 Point, int Priority, float Depth, DrawLayer Layer, int Order)
{
    /// <summary>Priority first, then what is drawn last.</summary>
    internal bool IsAbove(in Hit other) =>
        (Priority, Depth, Layer, Order).CompareTo((other.Priority, other.Depth, other.Layer, other.Order)) > 0;
}

/// <summary>Finds what lies under the pointer and tells it about presses, clicks, drags and the wheel.</summary>
public sealed class Pointers
{
    public const int UsualDragThreshold = 10;

    /// <summary>Seconds between the two clicks of a double click, at most.</summary>
    private const double DoubleClick = 0.25;

    private readonly Stage stage;
    private readonly List<Hit> hits = [];
    private readonly PointerEvent pointer = new();
    private readonly List<Restriction> restrictions = [];
    private SceneObject? pressedOn;
    private SceneObject? clickable;
    private SceneObject? hovered;
    private (SceneObject? Thing, Vector2 At, double Time) lastClick;
    private bool isHeld;
    private bool mayDrag;

    internal Pointers(Stage stage)
    {
        this.stage = stage;
        stage.On(FramePhase.Input, Update);
    }

    /// <summary>Off while a transition runs: nothing is delivered.</summary>
    public bool Enabled { get; set; } = true;

    /// <summary>Pixels the pointer must move before a press becomes a drag.</summary>
    public int DragThreshold { get; set; } = UsualDragThreshold;

    /// <summary>The topmost object under the pointer.</summary>
    public SceneObject? Target => pointer.Target.Alive() ? pointer.Target : null;

    public bool IsDragging => pointer.Dragged is not null;

    /// <summary>From now on only what is allowed answers the pointer, until this is disposed. The latest restriction alone counts.</summary>
    public IDisposable Restrict(Predicate<SceneObject> allowed)
    {
        var restriction = new Restriction(this, allowed);
        restrictions.Add(restriction);
        return restriction;
    }

    /// <summary>Whether the player may touch it now.</summary>
    public bool Allows(SceneObject thing) => restrictions is not [.., var latest] || latest.Allows(thing);

    /// <summary>Everything can be touched again.</summary>
    public void ClearRestrictions() => restrictions.Clear();

    /// <summary>Everything under a point of the screen, topmost first. The next call uses the list again.</summary>
    public IReadOnlyList<Hit> HitsAt(Vector2 screenPoint)
    {
        hits.Clear();
        foreach (var camera in stage.Painter.Cameras)
        {
            if (!IsOnScreen(camera)) continue;
            var from = hits.Count;
            var view = new View(camera, camera.ToWorld(screenPoint));
            foreach (var top in stage.Top) Collect(top, view, default);

            // What comes later in the document lies on top; sorting keeps that order among equals.
            hits.Reverse(from, hits.Count - from);
        }

        SortStable(hits);
        return hits;
    }

    /// <summary>The camera that shows the object, the foremost if several do.</summary>
    public Camera? CameraOf(SceneObject thing)
    {
        var cameras = stage.Painter.Cameras;
        for (var i = cameras.Count - 1; i >= 0; i--)
        {
            if (IsOnScreen(cameras[i]) && cameras[i].Shows(thing)) return cameras[i];
        }

        return null;
    }

    /// <summary>The pixel in the middle of an object, or null when no camera shows it.</summary>
    public Vector2? PlaceOf(SceneObject thing)
    {
        var middle = thing.Transform is RectTransform rect ? rect.ToWorld(rect.Rect.Center)
            : thing.Get<BoxCollider>() is { } box ? thing.Transform.ToWorld(box.Offset)
            : thing.Transform.World.Translation;
        return CameraOf(thing)?.ToScreen(middle);
    }

    /// <summary>Ends a press or drag as if the pointer were let go over nothing.</summary>
    public void Cancel()
    {
        if (!isHeld) return;
        pointer.Target = null;
        LetGo();
    }

    private void Update()
    {
        var controls = stage.Controls;
        if (!Enabled || !controls.HasFocus)
        {
            Cancel();
            return;
        }

        pointer.Position = controls.Pointer;
        pointer.Delta = controls.PointerMove;
        pointer.Wheel = controls.Wheel;
        (pointer.Target, pointer.World) = HitsAt(controls.Pointer) is [var top, ..] ? (top.Object, top.Point) : (null, default);
        if (isHeld && pressedOn.Alive() && CameraOf(pressedOn) is { } camera) pointer.World = camera.ToWorld(controls.Pointer);
        Hover();
        if (controls.PointerWentDown) Press();
        if (isHeld) Drag();
        if (isHeld && !controls.IsPointerDown) LetGo();
        if (controls.Wheel != 0) Tell<IPointerWheel>(Above<IPointerWheel>(pointer.Target), static (taker, pointer) => taker.OnWheel(pointer));
    }

    private void Hover()
    {
        var now = isHeld ? hovered : Above<IPointerHover>(pointer.Target);
        if (now == hovered) return;
        Tell<IPointerHover>(hovered, static (taker, pointer) => taker.OnExit(pointer));
        hovered = now;
        Tell<IPointerHover>(hovered, static (taker, pointer) => taker.OnEnter(pointer));
    }

    /// <summary>The second press of a double click is meant for what the first one hit, not for what has come in its place.</summary>
    private bool IsMeantForOther => lastClick.Thing is { } thing && stage.Clock.UnscaledTime - lastClick.Time < DoubleClick
        && Vector2.Distance(lastClick.At, pointer.Position) < DragThreshold && thing != Above<IPointerClick>(pointer.Target);

    private void Press()
    {
        if (IsMeantForOther) return;
        isHeld = mayDrag = true;
        pressedOn = pointer.Target;
        (pointer.PressPosition, pointer.PressWorld) = (pointer.Position, pointer.World);
        clickable = Above<IPointerClick>(pressedOn);
        pointer.Pressed = Above<IPointerPress>(pressedOn);
        stage.Focus.Pressed(pressedOn);
        Tell<IPointerPress>(pointer.Pressed, static (taker, pointer) => taker.OnPress(pointer));
    }

    private void Drag()
    {
        if (mayDrag && Vector2.Distance(pointer.Position, pointer.PressPosition) >= DragThreshold)
        {
            mayDrag = false;
            pointer.Dragged = Above<IPointerDrag>(pressedOn, taker => taker.TakesDrag(pointer));
            if (pointer.Dragged is null) return;
            clickable = null;
            if (pointer.Pressed != pointer.Dragged) Release();
            Tell<IPointerDrag>(pointer.Dragged, static (taker, pointer) => taker.OnDragStart(pointer));
        }

        if (pointer.Delta != Vector2.Zero) Tell<IPointerDrag>(pointer.Dragged, static (taker, pointer) => taker.OnDrag(pointer));
    }

    private void LetGo()
    {
        isHeld = false;
        Release();
        if (clickable is not null && clickable == Above<IPointerClick>(pointer.Target))
        {
            lastClick = (clickable, pointer.Position, stage.Clock.UnscaledTime);
            Tell<IPointerClick>(clickable, static (taker, pointer) => taker.OnClick(pointer));
        }

        if (pointer.Dragged is not null)
        {
            Tell<IPointerDrop>(Above<IPointerDrop>(pointer.Target), static (taker, pointer) => taker.OnDrop(pointer));
            Tell<IPointerDrag>(pointer.Dragged, static (taker, pointer) => taker.OnDragEnd(pointer));
        }

        pointer.Dragged = pressedOn = clickable = null;
    }

    private void Release()
    {
        var pressed = pointer.Pressed;
        pointer.Pressed = null;
        Tell<IPointerPress>(pressed, static (taker, pointer) => taker.OnRelease(pointer));
    }

    /// <summary>What a camera draws into a texture cannot be touched.</summary>
    private static bool IsOnScreen(Camera camera) => camera is { IsRunning: true, Target: null };

    /// <summary>The nearest object at or above this one with a running component that answers. What may not be touched takes all for itself.</summary>
    private SceneObject? Above<T>(SceneObject? from, Func<T, bool>? takes = null) where T : class
    {
        if (from is not null && !Allows(from)) return null;
        for (var at = from; at.Alive(); at = at.Parent)
        {
            foreach (var component in at.Components)
            {
                if (component is T taker && component.IsRunning && (takes is null || takes(taker))) return at;
            }
        }

        return null;
    }

    private void Tell<T>(SceneObject? thing, Action<T, PointerEvent> what) where T : class
    {
        if (!thing.Alive()) return;
        for (var i = 0; i < thing.Components.Count; i++)
        {
            var component = thing.Components[i];
            if (component is not T taker || !component.IsRunning) continue;
            try
            {
                what(taker, pointer);
            }
            catch (Exception error)
            {
                stage.Failed(component, error);
            }
        }
    }

    /// <summary>A few entries at most, mostly in order already.</summary>
    private static void SortStable(List<Hit> hits)
    {
        for (var i = 1; i < hits.Count; i++)
        {
            var hit = hits[i];
            var at = i;
            for (; at > 0 && hit.IsAbove(hits[at - 1]); at--) hits[at] = hits[at - 1];
            hits[at] = hit;
        }
    }

    private void Collect(SceneObject thing, View view, Sorting sorting)
    {
        if (!thing.IsActive || thing.IsDestroyed) return;
        if (thing.Get<Button>() is { } button) view = view with { Point = button.AtRest(view.Point) };
        var components = thing.Components;
        var isHit = false;
        for (var i = 0; i < components.Count; i++)
        {
            switch (components[i])
            {
                case Canvas canvas:
                    if (!canvas.Enabled || !canvas.TakesPointers) return;
                    if (canvas.OverrideSorting || sorting.Canvas is null) sorting = new Sorting(canvas, canvas.PointerPriority, canvas.SortingLayer, canvas.SortingOrder);
                    break;
                case IPointerFilter filter when components[i].IsRunning && !filter.LetsThrough(view.Point):
                    return;
                case IPointerTarget target when !isHit && components[i].IsRunning:
                    isHit = view.Camera.Shows(thing) && target.Catches(view.Point);
                    break;
            }
        }

        if (isHit) hits.Add(new Hit(thing, view.Point, sorting.Priority, view.Camera.Depth, sorting.Layer, sorting.Order));
        var children = thing.Children;
        for (var i = 0; i < children.Count; i++) Collect(children[i], view, sorting);
    }

    private sealed class Restriction(Pointers pointers, Predicate<SceneObject> allows) : IDisposable
    {
        public Predicate<SceneObject> Allows => allows;

        public void Dispose() => pointers.restrictions.Remove(this);
    }

    private readonly record struct View(Camera Camera, Vector2 Point);

    private readonly record struct Sorting(Canvas? Canvas, int Priority, DrawLayer Layer, int Order);
}
