using System.Text;
using Ostrel.Engine.Ui;
using Raylib_cs;

namespace Ostrel.Engine.Input;

/// <summary>Mouse and keyboard of the open window.</summary>
public sealed class WindowInput(Focus focus) : IInputDevice
{
    private readonly StringBuilder typing = new();

    /// <summary>Also those that were up again before the frame began.</summary>
    private readonly HashSet<KeyboardKey> pressed = [];
    private readonly PressCounter presses = new();
    private readonly Composing composing = new();
    private readonly Button left = new(MouseButton.Left);
    private readonly Button right = new(MouseButton.Right);

    /// <summary>The player has the mouse in this window, and works in it.</summary>
    private bool isHere;

    public Vector2 Pointer { get; private set; }

    public bool IsPointerDown => left.IsDown;

    public float Wheel => Raylib.GetMouseWheelMove();

    public bool HasFocus => Raylib.IsWindowFocused();

    public string Typed { get; private set; } = "";

    /// <summary>What was typed came after its release. On a Mac, Command does what Control does elsewhere.</summary>
    public bool IsDown(KeyboardKey key) => Raylib.IsKeyDown(key) || pressed.Contains(key) || (Typed.Length == 0 && Raylib.IsKeyReleased(key))
        || (OperatingSystem.IsMacOS() && key == KeyboardKey.LeftControl && (IsDown(KeyboardKey.LeftSuper) || IsDown(KeyboardKey.RightSuper)));

    /// <summary>Held keys repeat, but not those that press buttons or fill the screen: one press would turn many pages.</summary>
    public bool WasPressed(KeyboardKey key) =>
        pressed.Contains(key) || (key is not (KeyboardKey.Enter or KeyboardKey.Space or KeyboardKey.F11) && !composing.IsOn && Raylib.IsKeyPressedRepeat(key));

    public void Copy(string text) => Raylib.SetClipboardText(text);

    public void Read()
    {
        // A Mac counts the mouse's place in points, and several pixels make one.
        var (mouse, height) = (Raylib.GetMousePosition(), Math.Max(1, Raylib.GetScreenHeight()));
        Pointer = new Vector2(mouse.X, height - mouse.Y) * Raylib.GetRenderHeight() / height;
        var wasRightDown = right.IsDown;
        var wentDown = presses.WentDown();

        // A Mac tells when the mouse enters, but not that it was there at first; and it follows it beyond the edges.
        bool isInside = OperatingSystem.IsMacOS()
            ? mouse.X >= 0 && mouse.X < Raylib.GetScreenWidth() && mouse.Y >= 0 && mouse.Y < height
            : Raylib.IsCursorOnScreen();

        // A press on the title bar, or on a window that it closes, is over when this one comes to lie under the mouse.
        var wasHere = isHere;
        isHere = isInside && HasFocus;
        left.Read(wentDown.Left, wasHere && isHere);
        right.Read(wentDown.Right, wasHere && isHere);
        pressed.Clear();
        for (var key = Raylib.GetKeyPressed(); key != 0; key = Raylib.GetKeyPressed()) pressed.Add((KeyboardKey)key);
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed()) typing.Append(new Rune(letter));
        Typed = typing.Length == 0 ? "" : typing.ToString();
        typing.Clear();
        if (Raylib.IsKeyPressedRepeat(KeyboardKey.Backspace)) pressed.Add(KeyboardKey.Backspace);

        // That changes the size of the window, and nothing within it.
        if ((IsDown(KeyboardKey.LeftAlt) || IsDown(KeyboardKey.RightAlt)) && pressed.Remove(KeyboardKey.Enter)) pressed.Add(KeyboardKey.F11);
        var isControlHeld = IsDown(KeyboardKey.LeftControl) || IsDown(KeyboardKey.RightControl);

        // Who writes nothing composes nothing, whatever his keys begin.
        if (HasFocus && focus.Current is TextInput) composing.Filter(pressed, Typed, isControlHeld || IsDown(KeyboardKey.LeftAlt) || IsDown(KeyboardKey.LeftSuper) || IsDown(KeyboardKey.RightSuper));
        else composing.Stop();
        if (isControlHeld && pressed.Count > 0)
        {
            KeyboardKey[] places = [.. pressed];
            pressed.Clear();
            pressed.UnionWith(places.Select(KeyLetters.Find));
        }

        if (right.IsDown && !wasRightDown) pressed.Add(KeyboardKey.Back);

        // A copied picture is no text.
        if (isControlHeld && WasPressed(KeyboardKey.V)) Typed += Raylib.GetClipboardText_();
    }

    /// <summary>A press that was over before the window looked is shown for one frame, as soon as it is sure to be no later one.</summary>
    private sealed class Button(MouseButton button)
    {
        private bool mayBeLost;

        public bool IsDown { get; private set; }

        public void Read(bool wentDown, bool isMeant)
        {
            var isDown = Raylib.IsMouseButtonDown(button);
            IsDown = isDown || (mayBeLost && isMeant);
            mayBeLost = wentDown && isMeant && !isDown && !Raylib.IsMouseButtonReleased(button);
        }
    }
}
