using Ostrel.Engine.Input;
using Raylib_cs;

namespace Ostrel.Tools.Bot;

/// <summary>The hand of somebody who plays by himself: one press after the other, no faster than a person's.</summary>
public sealed class Robot(Stage stage) : IInputDevice
{
    /// <summary>Frames of a drag.</summary>
    public const int Way = Hold - 1;

    /// <summary>Frames for which a press is held.</summary>
    private const int Hold = 4;

    /// <summary>Frames between two presses.</summary>
    private const int Pause = 24;

    /// <summary>So many pixels may a button float while it is aimed at.</summary>
    private const float Steadiness = 6;

    private Vector2 drag;
    private string toType = "";
    private float toTurn;
    private bool goesBack;

    /// <summary>Frames since the last press, or since it was let go.</summary>
    public int Idle { get; private set; }

    /// <summary>So many frames of a person's pass in one of this stage, except while a press is held.</summary>
    public int Haste { get; set; } = 1;

    public bool IsFree => !IsPointerDown && Idle >= Pause;

    public Vector2 Pointer { get; private set; }

    public bool IsPointerDown { get; private set; }

    public float Wheel { get; private set; }

    public bool HasFocus => true;

    public string Typed { get; private set; } = "";

    private bool BackIsPressed { get; set; }

    public bool IsDown(KeyboardKey key) => false;

    public bool WasPressed(KeyboardKey key) => key == KeyboardKey.Escape && BackIsPressed;

    public void Copy(string text)
    {
    }

    /// <summary>Moves there; true when it presses, which is in a later frame.</summary>
    public bool Press(SceneObject thing) => stage.Pointers.PlaceOf(thing) is { } place && Press(place);

    /// <param name="place">On the screen.</param>
    /// <param name="way">Where the pointer goes in each frame while it is held down.</param>
    public bool Press(Vector2 place, Vector2 way = default)
    {
        if (Vector2.Distance(Pointer, place) > Steadiness)
        {
            Pointer = place;
            return false;
        }

        (IsPointerDown, Idle, drag) = (true, 0, way);
        return true;
    }

    public void Type(string text) => (toType, Idle) = (text, 0);

    /// <param name="notches">Up is positive.</param>
    /// <param name="over">None: where the pointer is.</param>
    public void Turn(float notches, SceneObject? over = null)
    {
        if (over is not null) Pointer = stage.Pointers.PlaceOf(over) ?? Pointer;
        (toTurn, Idle) = (notches, 0);
    }

    public void GoBack() => (goesBack, Idle) = (true, 0);

    public void Read()
    {
        (Wheel, Typed, BackIsPressed) = (toTurn, toType, goesBack);
        (toTurn, toType, goesBack) = (0, "", false);
        Idle += IsPointerDown ? 1 : Haste;
        if (!IsPointerDown) return;

        // What is dragged has to feel the press first.
        if (Idle > 1) Pointer += drag;
        if (Idle >= Hold) (IsPointerDown, Idle) = (false, 0);
    }
}
