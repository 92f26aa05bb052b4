using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Ostrel.Engine.Input;

/// <summary>Mouse and keyboard of the open window.</summary>
public sealed class WindowInput : IInputDevice
{
    private readonly StringBuilder typing = new();

    public Vector2 Pointer { get; private set; }

    public bool IsPointerDown => Raylib.IsMouseButtonDown(MouseButton.Left);

    public float Wheel => Raylib.GetMouseWheelMove();

    public bool HasFocus => Raylib.IsWindowFocused();

    public string Typed { get; private set; } = "";

    public bool IsDown(KeyboardKey key) => Raylib.IsKeyDown(key);

    public bool WasPressed(KeyboardKey key) => Raylib.IsKeyPressed(key) || Raylib.IsKeyPressedRepeat(key);

    public void Read()
    {
        var mouse = Raylib.GetMousePosition();
        Pointer = new Vector2(mouse.X, Raylib.GetScreenHeight() - mouse.Y);
        for (var letter = Raylib.GetCharPressed(); letter != 0; letter = Raylib.GetCharPressed()) typing.Append(new Rune(letter));
        if ((IsDown(KeyboardKey.LeftControl) || IsDown(KeyboardKey.RightControl)) && Raylib.IsKeyPressed(KeyboardKey.V))
        {
            typing.Append(Raylib.GetClipboardText_().ReplaceLineEndings(" "));
        }

        Typed = typing.Length == 0 ? "" : typing.ToString();
        typing.Clear();
    }
}
