using Raylib_cs;

namespace Ostrel.Engine.Input;

public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Cancelled,
}

/// <summary>A finger on the screen; the mouse button is finger 0.</summary>
public readonly record struct Touch(int Id, Vector2 Position, TouchPhase Phase);

/// <summary>What the player does with mouse and keyboard in this frame. Screen points are pixels from the lower left corner.</summary>
public sealed class Controls
{
    private readonly List<Touch> touches = [];

    /// <summary>The piece of a notch that is no step yet.</summary>
    private float turned;

    /// <summary>Null reads as a mouse and keyboard that nobody touches.</summary>
    public IInputDevice? Device { get; set; }

    public Vector2 Pointer { get; private set; }

    public Vector2 PointerMove { get; private set; }

    public bool IsPointerDown { get; private set; }

    public bool PointerWentDown { get; private set; }

    public bool PointerWentUp { get; private set; }

    /// <summary>The player does something in this frame, and expects an answer at once.</summary>
    public bool AreUsed => PointerMove != Vector2.Zero || IsPointerDown || PointerWentUp || Wheel != 0 || Typed.Length > 0;

    /// <summary>Notches turned, up is positive. It zooms where fingers would pinch.</summary>
    public float Wheel { get; private set; }

    /// <summary>Whole notches, for what turns page by page: a touchpad sends many small pieces of one.</summary>
    public int WheelSteps { get; private set; }

    public string Typed { get; private set; } = "";

    public bool HasFocus { get; private set; } = true;

    /// <summary>The player has just turned to another window.</summary>
    public bool LostFocus { get; private set; }

    public IReadOnlyList<Touch> Touches => touches;

    /// <summary>Escape, which goes back everywhere.</summary>
    public bool BackWasPressed => WasPressed(KeyboardKey.Escape);

    /// <summary>Enter or the space bar, which press what has the focus and go on where a click anywhere does.</summary>
    public bool ConfirmWasPressed => WasPressed(KeyboardKey.Enter) || WasPressed(KeyboardKey.Space);

    public bool IsDown(KeyboardKey key) => Device?.IsDown(key) ?? false;

    /// <inheritdoc cref="IInputDevice.Copy"/>
    public void Copy(string text) => Device?.Copy(text);

    public bool WasPressed(KeyboardKey key) => Device?.WasPressed(key) ?? false;

    internal void Read()
    {
        if (Device is null) return;
        Device.Read();
        PointerMove = Device.Pointer - Pointer;
        Pointer = Device.Pointer;
        var isDown = Device.IsPointerDown;
        (PointerWentDown, PointerWentUp) = (isDown && !IsPointerDown, !isDown && IsPointerDown);
        IsPointerDown = isDown;
        Wheel = Device.Wheel;
        turned += Wheel;
        WheelSteps = (int)turned;
        turned -= WheelSteps;
        Typed = Device.Typed;
        LostFocus = HasFocus && !Device.HasFocus;
        HasFocus = Device.HasFocus;
        touches.Clear();
        if (!isDown && !PointerWentUp) return;
        touches.Add(new Touch(0, Pointer, LostFocus ? TouchPhase.Cancelled
            : PointerWentDown ? TouchPhase.Began
            : PointerWentUp ? TouchPhase.Ended
            : PointerMove == Vector2.Zero ? TouchPhase.Stationary
            : TouchPhase.Moved));
    }
}
