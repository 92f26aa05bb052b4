using System.ComponentModel;
using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Ostrel.Desktop;

/// <summary>What must be told outside the game's own window: on the terminal, and where none may be open, in a box of the system's.</summary>
internal static partial class Messages
{
    private const int ParentProcess = -1;
    private const uint ErrorSign = 0x10;

    /// <summary>Whichever a Linux desktop has.</summary>
    private static readonly string[][] LinuxBoxes = [["zenity", "--error", "--no-markup", "--text"], ["kdialog", "--error"], ["xmessage", "-center"]];

    public static void Show(string text)
    {
        Console.Error.WriteLine(text);
        if (OperatingSystem.IsWindows()) _ = MessageBox(0, text, "Ostrel", ErrorSign);
        if (OperatingSystem.IsMacOS()) Process.Start("osascript", ["-e", "on run argv", "-e", "display alert \"Ostrel\" message (item 1 of argv)", "-e", "end run", text]).WaitForExit();
        if (OperatingSystem.IsLinux()) _ = LinuxBoxes.Any(box => TryRun([.. box, text]));
    }

    /// <summary>On Windows a program with a window writes to the terminal that it was started in only after asking for it.</summary>
    public static void UseTerminal()
    {
        if (OperatingSystem.IsWindows()) AttachConsole(ParentProcess);
    }

    private static bool TryRun(string[] command)
    {
        try
        {
            using var box = Process.Start(command[0], command[1..]);
            box.WaitForExit();
            return true;
        }
        catch (Win32Exception)
        {
            return false;
        }
    }

    [LibraryImport("kernel32.dll")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AttachConsole(int process);

    [LibraryImport("user32.dll", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int MessageBox(nint owner, string text, string caption, uint type);
}
