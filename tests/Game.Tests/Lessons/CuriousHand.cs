using System.Numerics;
using Ostrel.Engine.Input;
using Ostrel.Engine.Scenes;
using Ostrel.Game.Lessons;
using Raylib_cs;

namespace Ostrel.Game.Tests.Lessons;

/// <summary>Does what the player does and, while a lesson runs, presses all over the screen, the keys of his cards and the back key in between.</summary>
internal sealed class CuriousHand(IInputDevice player, Stage stage, int seed) : IInputDevice
{
    private const int Pause = 10;
    private const int Press = 4;

    private readonly Random random = new(seed);
    private Vector2? stray;
    private KeyboardKey strayKey;
    private int frame;

    public Vector2 Pointer => stray ?? player.Pointer;

    public bool IsPointerDown => stray is null ? player.IsPointerDown : frame is > 0 and <= Press;

    public float Wheel => player.Wheel;

    public bool HasFocus => true;

    public string Typed => "";

    public bool IsDown(KeyboardKey key) => false;

    public bool WasPressed(KeyboardKey key) => player.WasPressed(key) || (frame == 1 && key == strayKey);

    public void Copy(string text)
    {
    }

    public void Read()
    {
        frame++;
        if (stray is not null && frame <= Press + 1) return;
        stray = null;
        player.Read();
        if (frame < Pause || player.IsPointerDown || Tutorial.Running?.GetActualTutorialStep() is null or "") return;
        (stray, frame) = (new Vector2(random.NextSingle(), random.NextSingle()) * stage.ScreenSize, 0);
        strayKey = random.Next(8) == 0 ? KeyboardKey.Escape : KeyboardKey.One + random.Next(6);
    }
}
