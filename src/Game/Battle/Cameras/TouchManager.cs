using Ostrel.Engine.Input;

namespace Ostrel.Game.Battle.Cameras;

/// <summary>
/// Reports each finger on the battlefield and recognises a move with one and a pinch with two. The mouse is finger 0, its
/// wheel pinches.
/// </summary>
public sealed class TouchManager(Controls controls)
{
    /// <summary>Pixels of pinching that one notch of the wheel is worth.</summary>
    private const float PixelsPerNotch = 40;

    private readonly Dictionary<int, Vector2> lastPositions = [];

    /// <summary>Switched off, it forgets every finger: whoever is still down goes unnoticed until the next press.</summary>
    public bool Enabled
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (value) return;
            lastPositions.Clear();
            Gestures.Clear();
            FingersLostAction?.Invoke();
        }
    } = true;

    /// <summary>Screen position in pixels, finger.</summary>
    public Action<Vector2, int>? TouchDownAction { get; set; }

    public Action<Vector2, int>? TouchUpAction { get; set; }

    /// <summary>Screen position, way since the last report, finger.</summary>
    public Action<Vector2, Vector2, int>? TouchMoveAction { get; set; }

    /// <summary>Like <see cref="TouchMoveAction"/>, while only one finger is down.</summary>
    public Action<Vector2, Vector2, int>? MoveGestureAction { get; set; }

    /// <summary>By how many pixels two fingers have come closer, and where the second one is.</summary>
    public Action<float, Vector2>? ZoomGestureAction { get; set; }

    /// <summary>No finger that is down now will be reported up.</summary>
    public Action? FingersLostAction { get; set; }

    public List<Gesture> Gestures { get; } = [];

    /// <summary>Once a frame.</summary>
    public void Update()
    {
        if (!Enabled) return;
        var touches = controls.Touches;
        foreach (var (id, position, phase) in touches)
        {
            switch (phase)
            {
                case TouchPhase.Began:
                    TouchDown(position, id);
                    lastPositions[id] = position;
                    break;
                case TouchPhase.Moved:
                    TouchMove(position, position - lastPositions.GetValueOrDefault(id, position), id, canMove: touches.Count == 1);
                    lastPositions[id] = position;
                    break;
                case TouchPhase.Ended or TouchPhase.Cancelled:
                    TouchUp(position, id);
                    lastPositions.Remove(id);
                    break;
            }
        }

        if (controls.Wheel != 0) Zoom(controls.Wheel * PixelsPerNotch, controls.Pointer);
    }

    public void TouchDown(Vector2 pos, int id)
    {
        TouchDownAction?.Invoke(pos, id);
        if (Find<TouchMoveGesture>() is null) Gestures.Add(new TouchMoveGesture(id));
        if (Find<TouchZoomGesture>() is not { } zoom) Gestures.Add(zoom = new TouchZoomGesture());
        zoom.AddTouch(pos, id);
    }

    public void TouchUp(Vector2 pos, int id)
    {
        TouchUpAction?.Invoke(pos, id);
        Gestures.RemoveAll(gesture => gesture.RemoveTouch(pos, id));
    }

    public void TouchMove(Vector2 pos, Vector2 dir, int id, bool canMove)
    {
        TouchMoveAction?.Invoke(pos, dir, id);
        if (canMove && Find<TouchMoveGesture>()?.UpdateTouch(pos, dir, id) == true) MoveGestureAction?.Invoke(pos, dir, id);
        if (Find<TouchZoomGesture>() is { } zoom && zoom.UpdateTouch(pos, dir, id)) ZoomGestureAction?.Invoke(zoom.Closing, zoom.Second);
    }

    /// <summary>A zoom from elsewhere; a positive one comes closer.</summary>
    public void Zoom(float delta, Vector2 center) => ZoomGestureAction?.Invoke(-delta, center);

    private T? Find<T>() where T : Gesture => Gestures.OfType<T>().FirstOrDefault();

    public abstract class Gesture
    {
        public virtual void AddTouch(Vector2 pos, int id)
        {
        }

        /// <summary>True when the gesture is over.</summary>
        public abstract bool RemoveTouch(Vector2 pos, int id);

        /// <summary>True when there is something to report.</summary>
        public abstract bool UpdateTouch(Vector2 pos, Vector2 dir, int id);
    }

    public sealed class TouchMoveGesture(int touchId) : Gesture
    {
        public override bool RemoveTouch(Vector2 pos, int id) => id == touchId;

        public override bool UpdateTouch(Vector2 pos, Vector2 dir, int id) => id == touchId;
    }

    /// <summary>Lives until both fingers are up; another one may take the place of the first that lifts.</summary>
    public sealed class TouchZoomGesture : Gesture
    {
        private readonly (int Id, Vector2 Place)?[] fingers = [null, null];
        private float distance;

        /// <summary>By how many pixels the fingers have come closer since the report before.</summary>
        public float Closing { get; private set; }

        public Vector2 Second => fingers[1]?.Place ?? default;

        private float Distance => fingers is [{ } one, { } other] ? Vector2.Distance(one.Place, other.Place) : 0;

        public override void AddTouch(Vector2 pos, int id)
        {
            if (Array.IndexOf(fingers, null) is not (>= 0 and var free)) return;
            fingers[free] = (id, pos);
            distance = Distance;
        }

        public override bool RemoveTouch(Vector2 pos, int id)
        {
            if (IndexOf(id) is >= 0 and var lifted) fingers[lifted] = null;
            return fingers is [null, null];
        }

        public override bool UpdateTouch(Vector2 pos, Vector2 dir, int id)
        {
            if (IndexOf(id) is not (>= 0 and var moved)) return false;
            fingers[moved] = (id, pos);
            if (fingers is not [not null, not null]) return false;
            (Closing, distance) = (distance - Distance, Distance);
            return true;
        }

        private int IndexOf(int id) => Array.FindIndex(fingers, finger => finger?.Id == id);
    }
}
