using System.Runtime.InteropServices;
using Raylib_cs;

namespace Ostrel.Engine.Graphics;

/// <summary>Lets the window fill the whole screen, and come back. Other windows may still be brought before it.</summary>
internal static unsafe partial class FullScreen
{
    private const int ClientMessage = 33;
    private const nint Toggle = 2;
    private const nint FromProgram = 1;

    /// <summary>Window managers read their messages there.</summary>
    private const nint ToManager = 0x180000;

    /// <summary>For the window that the player works in.</summary>
    public static void Switch()
    {
        if (OperatingSystem.IsLinux())
        {
            AskManager();
            return;
        }

        if (OperatingSystem.IsMacOS())
        {
            // As the green button does it. Menu bar and Dock would cover a window that is merely as large as the screen.
            Send((nint)Raylib.GetWindowHandle(), FindMessage("toggleFullScreen:"), 0);
            return;
        }

        Raylib.ToggleBorderlessWindowed();

        // Else whatever the player turns to would open behind the game.
        Raylib.ClearWindowState(ConfigFlags.TopmostWindow);
    }

    /// <summary>Only the window manager can cover its panels, and knows how large a maximised window was.</summary>
    private static void AskManager()
    {
        var display = XDisplay.Open();
        if (display == 0) return;
        _ = XGetInputFocus(display, out var window, out _);
        var message = new StateMessage
        {
            Type = ClientMessage,
            Window = window,
            Kind = XInternAtom(display, "_NET_WM_STATE", 0),
            Format = 32,
            Action = Toggle,
            State = XInternAtom(display, "_NET_WM_STATE_FULLSCREEN", 0),
            Source = FromProgram,
        };
        _ = XSendEvent(display, XDisplay.Root(display), 0, ToManager, &message);
        _ = XDisplay.Close(display);
    }

    [LibraryImport("/usr/lib/libobjc.dylib", EntryPoint = "objc_msgSend")]
    private static partial void Send(nint receiver, nint message, nint sender);

    [LibraryImport("/usr/lib/libobjc.dylib", EntryPoint = "sel_registerName", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint FindMessage(string name);

    [LibraryImport(XDisplay.Library)]
    private static partial int XGetInputFocus(nint display, out nint window, out int revert);

    [LibraryImport(XDisplay.Library, StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, int onlyIfExists);

    [LibraryImport(XDisplay.Library)]
    private static partial int XSendEvent(nint display, nint window, int propagate, nint mask, StateMessage* message);

    /// <summary>Of 64-bit systems.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct StateMessage
    {
        [FieldOffset(0)]
        public int Type;

        [FieldOffset(32)]
        public nint Window;

        [FieldOffset(40)]
        public nint Kind;

        [FieldOffset(48)]
        public int Format;

        [FieldOffset(56)]
        public nint Action;

        [FieldOffset(64)]
        public nint State;

        [FieldOffset(80)]
        public nint Source;
    }
}
