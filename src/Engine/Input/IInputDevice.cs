using Raylib_cs;

namespace Ostrel.Engine.Input;

/// <summary>Where mouse and keyboard are read: the window, or a driver that pretends to be a player.</summary>
public interface IInputDevice
{
    /// <summary>In pixels from the lower left corner of the window.</summary>
    Vector2 Pointer { get; }

    bool IsPointerDown { get; }

    /// <summary>Notches turned since the frame before, up is positive.</summary>
    float Wheel { get; }

    /// <summary>Whether the window is the one the player works in.</summary>
    bool HasFocus { get; }

    /// <summary>What was typed since the frame before.</summary>
    string Typed { get; }

    /// <summary>Held at any time of this frame.</summary>
    bool IsDown(KeyboardKey key);

    /// <summary>Went down in this frame, or repeats while held. The right mouse button is the key "Back".</summary>
    bool WasPressed(KeyboardKey key);

    /// <summary>Keeps the text for whatever the player pastes it into.</summary>
    void Copy(string text);

    /// <summary>Called once at the start of a frame.</summary>
    void Read();
}
