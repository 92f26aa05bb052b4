using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Ostrel.Engine.Graphics;

/// <summary>
/// Where no window can be opened, the library that opens it crashes the program. It names the reason before that: the player
/// is told, and the program ends in order.
/// </summary>
public static unsafe class NoWindow
{
    private const string Advice = "The game cannot open its window. Is there a screen, and a graphics driver with OpenGL 3.3?";

    /// <summary>A word of each trouble with which a window opens all the same: its icon, a place of its own choice, gamepads, and how fine the screen is.</summary>
    private static readonly string[] Harmless = [" 65548 ", " 65549 ", "device", "joystick", "DirectInput8", "create interface", "monitor DPI"];

    /// <summary>Has the last word.</summary>
    public static Action<string> Tell { get; set; } = Console.Error.WriteLine;

    internal static void Watch() => Raylib.SetTraceLogCallback(&Hear);

    internal static void LookAway() => Raylib.SetTraceLogCallback(null);

    internal static void End(string reason)
    {
        Tell($"{Advice} ({reason})");
        Environment.Exit(1);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Hear(int level, sbyte* text, sbyte* values)
    {
        var message = Logging.GetLogMessage((nint)text, (nint)values);
        if (message.StartsWith("GLFW: Error", StringComparison.Ordinal) && !Harmless.Any(message.Contains)) End(message);
    }
}
