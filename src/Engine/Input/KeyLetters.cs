using System.Runtime.InteropServices;
using Ostrel.Engine.Graphics;
using Raylib_cs;

namespace Ostrel.Engine.Input;

/// <summary>The window's library names keys by their place, as an American keyboard has them. A shortcut is looked for by its letter.</summary>
internal static partial class KeyLetters
{
    private const uint ScanCodeToKey = 1;
    private const uint UsualKeyboard = 0x100;

    /// <summary>Where the system's numbers of the keys in a row begin.</summary>
    private static readonly (int First, string Keys)[] Rows = [(16, "QWERTYUIOP[]"), (30, "ASDFGHJKL;'"), (44, "ZXCVBNM,./")];

    /// <summary>The key with that letter, on the player's own keyboard; of other alphabets and keys the same one.</summary>
    public static KeyboardKey Find(KeyboardKey key)
    {
        foreach (var (first, keys) in Rows)
        {
            var place = keys.IndexOf((char)key);
            if (place >= 0 && Read(first + place) is var letter and >= 'A' and <= 'Z') return (KeyboardKey)letter;
        }

        return key;
    }

    private static char Read(int number)
    {
        if (OperatingSystem.IsWindows()) return (char)MapVirtualKey((uint)number, ScanCodeToKey);
        return OperatingSystem.IsLinux() ? ReadOnLinux(number + 8) : default;
    }

    private static unsafe char ReadOnLinux(int number)
    {
        var display = XDisplay.Open();
        if (display == 0) return default;
        var state = stackalloc byte[32];
        _ = XkbGetState(display, UsualKeyboard, state);
        var letter = XkbKeycodeToKeysym(display, (byte)number, state[0], 0);
        _ = XDisplay.Close(display);
        return letter < char.MaxValue ? char.ToUpperInvariant((char)letter) : default;
    }

    [LibraryImport("user32.dll", EntryPoint = "MapVirtualKeyW")]
    private static partial uint MapVirtualKey(uint code, uint kind);

    [LibraryImport(XDisplay.Library)]
    private static unsafe partial int XkbGetState(nint display, uint device, byte* state);

    [LibraryImport(XDisplay.Library)]
    private static partial nuint XkbKeycodeToKeysym(nint display, byte code, int group, int level);
}
