using System.Numerics;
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
        private readonly Finger[] fingers = [new(), new()];

        public Vector2 Second => fingers[1].Last;

        public float Closing => Vector2.Distance(fingers[0].Previous, fingers[1].Previous) - Vector2.Distance(fingers[0].Last, fingers[1].Last);

        public override void AddTouch(Vector2 pos, int id)
        {
            if (Array.Find(fingers, static finger => finger.Id is null) is not { } free) return;
            (free.Id, free.Previous, free.Last) = (id, pos, pos);
        }

        public override bool RemoveTouch(Vector2 pos, int id)
        {
            if (FingerOf(id) is { } lifted) lifted.Id = null;
            return Array.TrueForAll(fingers, static finger => finger.Id is null);
        }

        public override bool UpdateTouch(Vector2 pos, Vector2 dir, int id)
        {
            if (FingerOf(id) is not { } moved) return false;
            (moved.Previous, moved.Last) = (moved.Last, pos);
            return Array.TrueForAll(fingers, static finger => finger.Id is not null);
        }

        private Finger? FingerOf(int id) => Array.Find(fingers, finger => finger.Id == id);

        private sealed class Finger
        {
            public int? Id { get; set; }

            public Vector2 Previous { get; set; }

            public Vector2 Last { get; set; }
        }
    }
}
