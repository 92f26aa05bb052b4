using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Ostrel.Desktop;

/// <summary>What must be told outside the game's own window: on the terminal, and where none may be open, in a box of the system's.</summary>
internal static partial class Messages
{
    private const int ParentProcess = -1;
    private const uint ErrorSign = 0x10;

    public static void Show(string text)
    {
        Console.Error.WriteLine(text);
        if (OperatingSystem.IsWindows()) _ = MessageBox(0, text, "Ostrel", ErrorSign);
        if (OperatingSystem.IsMacOS()) Process.Start("osascript", ["-e", "on run argv", "-e", "display alert \"Ostrel\" message (item 1 of argv)", "-e", "end run", text]).WaitForExit();
    }

    /// <summary>On Windows a program with a window writes to the terminal that it was started in only after asking for it.</summary>
    public static void UseTerminal()
    {
        if (OperatingSystem.IsWindows()) AttachConsole(ParentProcess);
    }

    [LibraryImport("kernel32.dll")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AttachConsole(int process);

    [LibraryImport("user32.dll", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string caption, uint type);
}
