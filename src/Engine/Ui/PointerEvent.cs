namespace Ostrel.Engine.Ui;

/// <summary>One doing of the pointer, from press to release; the same object throughout.</summary>
public sealed class PointerEvent
{
    /// <summary>Pixels from the lower left corner of the screen.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>Pixels moved since the frame before.</summary>
    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; internal set; }

    /// <summary>The point in the world of what is touched; while dragging, of what was pressed.</summary>
    public Vector2 World { get; internal set; }

    public Vector2 PressWorld { get; internal set; }

    public float Wheel { get; internal set; }

    /// <summary>The topmost object under the pointer.</summary>
    public SceneObject? Target { get; internal set; }

    /// <summary>The object that took the press.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>The object that took the drag.</summary>
    public SceneObject? Dragged { get; internal set; }
}

/// <summary>Something that can lie under the pointer: pictures, texts, bodies in the world.</summary>
public interface IPointerTarget
{
    bool Catches(Vector2 worldPoint);
}

/// <summary>Stands above pointer targets and can refuse touches for them.</summary>
public interface IPointerFilter
{
    bool LetsThrough(Vector2 worldPoint);
}

// What is under the pointer need not answer itself: each doing goes to the nearest object at or above it that has a
// running component for it, and there to all such components.
public interface IPointerPress
{
    void OnPress(PointerEvent pointer);

    /// <summary>Reaches whoever took the press, wherever the pointer is; also when the press turns into another object's drag.</summary>
    void OnRelease(PointerEvent pointer)
    {
    }
}

/// <summary>Pressed and released on the same object, without a drag between.</summary>
public interface IPointerClick
{
    void OnClick(PointerEvent pointer);
}

public interface IPointerHover
{
    void OnEnter(PointerEvent pointer)
    {
    }

    void OnExit(PointerEvent pointer);
}

public interface IPointerDrag
{
    /// <summary>Asked once, when the pointer has moved far enough; a refused drag goes whole to the next object above.</summary>
    bool TakesDrag(PointerEvent pointer) => true;

    void OnDragStart(PointerEvent pointer);

    void OnDrag(PointerEvent pointer);

    /// <summary>After the drop; also when the window loses the focus.</summary>
    void OnDragEnd(PointerEvent pointer);
}

/// <summary>Where drags can end.</summary>
public interface IPointerDrop
{
    void OnDrop(PointerEvent pointer);
}

public interface IPointerWheel
{
    void OnWheel(PointerEvent pointer);
}
