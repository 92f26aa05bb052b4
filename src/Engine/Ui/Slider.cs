/*
 * Turns presses, drags and arrow keys into a number within a range. Pointer and key input both end
 * in the Value setter, which rounds, clamps and raises Changed. Layout then reads Value back and
 * moves the anchors of the fill and handle, so input never touches them directly.
 */
using Ostrel.Engine.Input;
using KeyboardKey = Raylib_cs.KeyboardKey;

namespace Ostrel.Engine.Ui;

/// <summary>A value between two ends, set by dragging along the track.</summary>
public class Slider : Component, IPointerPress, IPointerDrag, IFocusable
{
    private float current;

    public event Action<float>? Changed;

    public float Min { get; set; }

    public float Max { get; set; } = 1;

    public bool WholeNumbers { get; set; }

    public bool Interactable { get; set; } = true;

    /// <summary>Widened from the left edge as far as the value goes.</summary>
    public SceneObject? Fill { get; set; }

    public SceneObject? Handle { get; set; }

    public float Value
    {
        // Clamped again on reading, because Min or Max may have changed since the value was
        // stored. The inner Max keeps Math.Clamp from throwing when Max lies below Min.
        get => Math.Clamp(current, Min, MathF.Max(Min, Max));
        set
        {
            var wanted = Math.Clamp(WholeNumbers ? MathF.Round(value) : value, Min, MathF.Max(Min, Max));
            if (current == wanted) return;
            current = wanted;
            Notify(Changed, wanted, static (listener, value) => listener(value));
        }
    }

    public bool CanFocus => Interactable && IsRunning;

    public void OnPress(PointerEvent pointer) => Follow(pointer);

    public void OnRelease(PointerEvent pointer)
    {
    }

    public void OnDragStart(PointerEvent pointer)
    {
    }

    public void OnDrag(PointerEvent pointer) => Follow(pointer);

    public void OnDragEnd(PointerEvent pointer)
    {
    }

    public bool OnKeys(Controls controls)
    {
        var by = (controls.WasPressed(KeyboardKey.Right) ? 1 : 0) - (controls.WasPressed(KeyboardKey.Left) ? 1 : 0);
        Value += by * (WholeNumbers ? 1 : (Max - Min) / 20);
        return by != 0;
    }

    protected override void OnLayout()
    {
        // An empty range gives 0 instead of a division by zero.
        var part = Max > Min ? (Value - Min) / (Max - Min) : 0;
        if (Fill.Alive()) Fill.Rect.AnchorMax = new(part, Fill.Rect.AnchorMax.Y);
        if (!Handle.Alive()) return;
        Handle.Rect.AnchorMin = new(part, Handle.Rect.AnchorMin.Y);
        Handle.Rect.AnchorMax = new(part, Handle.Rect.AnchorMax.Y);
    }

    private void Follow(PointerEvent pointer)
    {
        if (!Interactable) return;
        var track = Rect.Rect;
        // With a range of 0 to 10 and a track 200 wide, 50 from the left gives 2.5; the setter
        // clamps positions beyond the ends.
        Value = Min + (Rect.ToLocal(pointer.World).X - track.Min.X) / MathF.Max(1, track.Size.X) * (Max - Min);
    }
}
