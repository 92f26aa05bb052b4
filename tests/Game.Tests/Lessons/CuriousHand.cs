using Ostrel.Engine.Input;
using Ostrel.Game.Lessons;
using Raylib_cs;

namespace Ostrel.Game.Tests.Lessons;

/// <summary>
/// Does what the player does and, while a lesson runs, presses all over the screen, the keys of his cards and the back key in
/// between; when a lesson begins, and now and then, he looks at another window.
/// </summary>
internal sealed class CuriousHand(IInputDevice player, Stage stage, int seed) : IInputDevice
{
    private const int Pause = 10;
    private const int Press = 4;

    private readonly Random random = new(seed);
    private Vector2? stray;
    private KeyboardKey strayKey;
    private int frame;
    private string? lesson;

    public Vector2 Pointer => stray ?? player.Pointer;

    public bool IsPointerDown => stray is null ? player.IsPointerDown : frame is > 0 and <= Press;

    public float Wheel => player.Wheel;

    public bool HasFocus { get; private set; } = true;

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
        (stray, HasFocus) = (null, true);
        player.Read();
        var isNew = Tutorial.Running?.GetActualTutorialStep() != lesson;
        lesson = Tutorial.Running?.GetActualTutorialStep();
        if ((frame < Pause && !isNew) || player.IsPointerDown || string.IsNullOrEmpty(lesson)) return;
        (stray, frame) = (new Vector2(random.NextSingle(), random.NextSingle()) * stage.ScreenSize, 0);
        HasFocus = !isNew && random.Next(12) != 0;
        strayKey = random.Next(8) == 0 ? KeyboardKey.Escape : KeyboardKey.One + random.Next(6);
    }
}
