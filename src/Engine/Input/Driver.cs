using Raylib_cs;

namespace Ostrel.Engine.Input;

/// <summary>
/// Plays like a person, without a window: steps frames, taps objects by name, drags, turns the wheel, types.
/// What a player could not do fails with the reason.
/// </summary>
public sealed class Driver : IInputDevice
{
    private readonly Stage stage;
    private readonly HashSet<KeyboardKey> keys = [];
    private readonly HashSet<KeyboardKey> pressed = [];
    private string toType = "";
    private float toTurn;

    public Driver(Stage stage)
    {
        this.stage = stage;
        stage.Controls.Device = this;
    }

    public Vector2 Pointer { get; set; }

    public bool IsPointerDown { get; set; }

    public float Wheel { get; private set; }

    public bool HasFocus { get; set; } = true;

    public string Typed { get; private set; } = "";

    public bool IsDown(KeyboardKey key) => keys.Contains(key);

    public bool WasPressed(KeyboardKey key) => pressed.Contains(key);

    /// <summary>What was copied last.</summary>
    public string Copied { get; private set; } = "";

    public void Copy(string text) => Copied = text;

    public void Read()
    {
        (Wheel, toTurn) = (toTurn, 0);
        (Typed, toType) = (toType, "");
    }

    public void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++) stage.Step();
    }

    /// <summary>Steps so many seconds of frames.</summary>
    public void Wait(float seconds) => Step((int)MathF.Ceiling(seconds * 60));

    /// <summary>Steps until it holds; fails when that takes longer.</summary>
    public void WaitUntil(Func<bool> holds, float seconds = 10)
    {
        for (var left = seconds * 60; !holds(); left--)
        {
            if (left <= 0) throw new InvalidOperationException($"still waiting after {seconds} s");
            Step();
        }
    }

    /// <summary>Presses and lets go on the middle of the object of that name or path.</summary>
    public void Tap(string name)
    {
        MoveTo(name);
        Click();
    }

    /// <summary>Presses and lets go where the pointer is.</summary>
    public void Click()
    {
        IsPointerDown = true;
        Step();
        IsPointerDown = false;
        Step();
    }

    public void Hold(string name, float seconds)
    {
        MoveTo(name);
        IsPointerDown = true;
        Wait(seconds);
        IsPointerDown = false;
        Step();
    }

    public void Drag(string from, string to) => Drag(from, PlaceOf(to) - PlaceOf(from));

    /// <summary>Drags by so many pixels, y up, within half a second.</summary>
    public void Drag(string from, Vector2 by)
    {
        MoveTo(from);
        var start = Pointer;
        IsPointerDown = true;
        Step();
        for (var i = 1; i <= 30; i++)
        {
            Pointer = start + by * i / 30;
            Step();
        }

        IsPointerDown = false;
        Step();
    }

    public void Turn(float notches, string over)
    {
        MoveTo(over);
        toTurn = notches;
        Step();
    }

    /// <param name="text">What is written.</param>
    /// <param name="last">A key that is hit in the same frame.</param>
    public void Type(string text, KeyboardKey? last = null)
    {
        toType = text;
        if (last is { } key) Press(key);
        else Step();
    }

    public void Press(KeyboardKey key, params KeyboardKey[] held)
    {
        keys.UnionWith(held);
        keys.Add(key);
        pressed.Add(key);
        Step();
        keys.Clear();
        pressed.Clear();
    }

    private void MoveTo(string name)
    {
        Pointer = PlaceOf(name);
        Step();
        var wanted = Find(name);
        for (var at = stage.Pointers.Target; at != wanted; at = at.Parent)
        {
            if (at is null) throw new InvalidOperationException($"{wanted.Path} cannot be touched: {stage.Pointers.Target?.Path ?? "nothing"} is there");
        }
    }

    private Vector2 PlaceOf(string name)
    {
        var thing = Find(name);
        return stage.Pointers.PlaceOf(thing)
            ?? throw new InvalidOperationException($"no camera shows {thing.Path}");
    }

    private SceneObject Find(string name)
    {
        var slash = name.IndexOf('/');
        var found = slash < 0 ? stage.Find(name) : stage.Find(name[..slash])?.Child(name[(slash + 1)..]);
        return found is { IsActive: true } ? found : throw new InvalidOperationException($"there is no active object \"{name}\"");
    }
}
