using Ostrel.Engine.Templates;
using Ostrel.Engine.Ui;

namespace Ostrel.Frame.Ui.Widgets;

/// <summary>
/// Lets the player drag the object, or something in its place, onto a <see cref="DropComponent"/>. Drags in a direction
/// that it does not take scroll the list around it.
/// </summary>
public class DragComponent : BehaviourBase, IPointerDrag
{
    private const int InFrontOfAll = 32767;

    private SceneObject? front;
    private SceneObject? originalParent;
    private Vector3 originalPos;
    private int originalIndex;

    public enum DragObjectType
    {
        /// <summary>The object itself.</summary>
        Keep,

        /// <summary>A new object of <see cref="CopyOf"/>.</summary>
        Copy,

        /// <summary>What <see cref="CustomCreateFunc"/> makes.</summary>
        Custom,
    }

    public DragObjectType DragType { get; set; }

    public Template? CopyOf { get; set; }

    public Func<SceneObject?>? CustomCreateFunc { get; set; }

    /// <summary>Decides instead of the direction whether a drag may start.</summary>
    public Func<PointerEvent, bool>? CustomRestrictionFunc { get; set; }

    public event Action<DragComponent, PointerEvent>? BeginDragAction;

    public event Action<DragComponent, PointerEvent>? DragAction;

    /// <summary>Also when the object was dropped somewhere.</summary>
    public event Action<DragComponent, PointerEvent>? EndDragAction;

    public bool UseDragRestriction { get; set; }

    /// <summary>How far a drag may deviate from <see cref="DirectionRestriction"/>, in degrees.</summary>
    public float RestrictionAngle { get; set; } = 45;

    public Vector2 DirectionRestriction { get; set; } = Vector2.UnitY;

    /// <summary>What follows the pointer; null once a drop target has taken it.</summary>
    public SceneObject? DraggedObject { get; set; }

    public bool CanDragStart(PointerEvent pointer) =>
        !UseDragRestriction || (CustomRestrictionFunc?.Invoke(pointer) ?? DefaultCanStartDrag(pointer));

    public bool DefaultCanStartDrag(PointerEvent pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        var difference = float.RadiansToDegrees(MathF.Atan2(way.Y, way.X) - MathF.Atan2(DirectionRestriction.Y, DirectionRestriction.X));
        return MathF.Abs(MathF.IEEERemainder(difference, 360)) <= RestrictionAngle;
    }

    bool IPointerDrag.TakesDrag(PointerEvent pointer) => CanDragStart(pointer);

    public virtual void OnDragStart(PointerEvent pointer)
    {
        DraggedObject = DragType switch
        {
            DragObjectType.Keep => Object,
            DragObjectType.Copy => CreateObjectCopy(),
            _ => CustomCreateFunc?.Invoke(),
        };
        if (DraggedObject is not null) Lift(DraggedObject, pointer);
        BeginDragAction?.Invoke(this, pointer);
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (DraggedObject.Alive()) SetDraggedPosition(pointer);
        DragAction?.Invoke(this, pointer);
    }

    public virtual void OnDragEnd(PointerEvent pointer)
    {
        if (DraggedObject == Object) PutBack();
        End(pointer);
    }

    public virtual SceneObject? CreateObjectCopy() => CopyOf?.Make();

    public void SetDraggedPosition(PointerEvent pointer)
    {
        var transform = DraggedObject!.Transform;
        transform.Position = new Vector3(pointer.World, transform.Position.Z);
    }

    /// <summary>
    /// What follows the pointer goes with the object that it comes from, which will not hear that the pointer lets go. So
    /// it does when the object was dropped into a place that is hidden.
    /// </summary>
    protected override void OnDisabled()
    {
        if (front is not null && DraggedObject != Object) End(new PointerEvent());
    }

    private void End(PointerEvent pointer)
    {
        DraggedObject = null;
        front?.Destroy();
        front = null;
        EndDragAction?.Invoke(this, pointer);
    }

    /// <summary>It hangs in front of everything, and is itself left as it is: a lesson may raise it or let go of it meanwhile.</summary>
    private void Lift(SceneObject lifted, PointerEvent pointer)
    {
        (originalPos, originalParent, originalIndex) = (Transform.Position, Object.Parent, Object.SiblingIndex);
        front = new SceneObject(Stage, "Dragged", Object.InParents<SceneCanvas>()?.TopPanel.Object ?? Object.Parent!.InParents<Canvas>()!.Object, isRect: true);
        front.Rect.Stretch();
        front.Add<IgnoreRaycast>();
        UiManager.InsertCanvas(front).SortingOrder = InFrontOfAll;
        lifted.SetParent(front);
        SetDraggedPosition(pointer);
    }

    private void PutBack()
    {
        if (!originalParent.Alive())
        {
            Object.Destroy();
            return;
        }

        Object.SetParent(originalParent);
        Object.SiblingIndex = originalIndex;
        Transform.Position = originalPos;
    }
}

/// <summary>Takes what is dropped on it.</summary>
public class DropComponent : BehaviourBase, IPointerDrop
{
    /// <summary>Something was let go here, whether or not it can be taken.</summary>
    public event Action<DropComponent, PointerEvent>? DropAction;

    /// <summary>Gets the object and where it comes from; without a handler the object hangs here.</summary>
    public event Action<DropComponent, SceneObject, DragComponent>? CustomDropAction;

    public virtual void OnDrop(PointerEvent pointer)
    {
        var adopted = AdoptDraggedObject(pointer, out var source);
        DropAction?.Invoke(this, pointer);
        if (adopted is null) return;
        Event.Send(Types.UiDrop, Object.Name);
        if (CustomDropAction is null) OnDefaultDrop(adopted);
        else CustomDropAction(this, adopted, source!);
    }

    /// <summary>Takes the object away from its drag, which then neither puts it back nor destroys it.</summary>
    public SceneObject? AdoptDraggedObject(PointerEvent pointer, out DragComponent? source)
    {
        source = pointer.Dragged?.Get<DragComponent>();
        if (source?.DraggedObject is not { } adopted) return null;
        source.DraggedObject = null;
        return adopted;
    }

    public void OnDefaultDrop(SceneObject dropped) => dropped.SetParent(Object);
}

/// <summary>Pointers pass through the object and everything on it.</summary>
public sealed class IgnoreRaycast : Engine.Scenes.Component, IPointerFilter
{
    public bool LetsThrough(Vector2 worldPoint) => false;
}

/// <summary>Swallows all touches around its object as long as it is there.</summary>
public sealed class TouchBlocker : Engine.Scenes.Component
{
    private SceneObject? blocker;

    protected override void OnCreated()
    {
        blocker = new SceneObject(Stage, "TouchBlocker", Object, isRect: true);
        blocker.Rect.Size = new Vector2(3000);
        blocker.Add<TouchArea>();
    }

    protected override void OnDestroyed() => blocker?.Destroy();
}
