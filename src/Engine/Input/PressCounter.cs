using System.Runtime.InteropServices;
using Ostrel.Engine.Graphics;

namespace Ostrel.Engine.Input;

/// <summary>
/// Asks the system which mouse buttons went down. The window's library tells only how a button stands when it is
/// asked, and so nothing of a press that was over by then.
/// </summary>
internal sealed unsafe partial class PressCounter
{
    private const int GenericEvent = 35;
    private const int RawButtonPress = 15;
    private const int AllMasterDevices = 1;

    private const int ButtonsAreSwapped = 23;

    private const int SessionOfPlayer = 0;
    private const uint LeftWentDown = 1, RightWentDown = 3;

    /// <summary>As the display counts them; 2 is the wheel.</summary>
    private const int Left = 1, Right = 3;

    private readonly nint display;
    private (uint Left, uint Right) counted;

    public PressCounter()
    {
        if (OperatingSystem.IsMacOS()) CountOnMac();
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            display = Listen();
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // Presses that last longer than a frame still work.
        }
    }

    /// <summary>Which buttons went down since the last call, wherever the pointer was.</summary>
    public (bool Left, bool Right) WentDown()
    {
        if (OperatingSystem.IsMacOS()) return CountOnMac();
        if (!OperatingSystem.IsWindows()) return display == 0 ? default : TakePresses();
        var (first, second) = ((GetAsyncKeyState(1) & 1) != 0, (GetAsyncKeyState(2) & 1) != 0);
        return GetSystemMetrics(ButtonsAreSwapped) == 0 ? (first, second) : (second, first);
    }

    /// <summary>A tap on a Mac's touchpad goes down and up at once, when the finger has left it: hardly one would be seen otherwise.</summary>
    private (bool Left, bool Right) CountOnMac()
    {
        var last = counted;
        counted = (CGEventSourceCounterForEventType(SessionOfPlayer, LeftWentDown), CGEventSourceCounterForEventType(SessionOfPlayer, RightWentDown));
        return (counted.Left != last.Left, counted.Right != last.Right);
    }

    /// <summary>A connection of its own, which hears of every press without taking it from the window.</summary>
    private static nint Listen()
    {
        var (major, minor) = (2, 2);
        var opened = XDisplay.Open();
        if (opened == 0 || XIQueryVersion(opened, ref major, ref minor) != 0) return 0;
        var bits = stackalloc byte[4];
        bits[RawButtonPress / 8] = 1 << RawButtonPress % 8;
        var mask = new EventMask { Device = AllMasterDevices, Length = 4, Bits = bits };
        _ = XISelectEvents(opened, XDisplay.Root(opened), &mask, 1);
        _ = XFlush(opened);
        return opened;
    }

    private (bool Left, bool Right) TakePresses()
    {
        var (left, right) = (false, false);
        while (XPending(display) > 0)
        {
            XEvent next;
            _ = XNextEvent(display, &next);
            if (next.Type != GenericEvent || XGetEventData(display, &next) == 0) continue;
            if (next.Kind == RawButtonPress)
            {
                var button = MeaningOf(next.Data->Button);
                left |= button == Left;
                right |= button == Right;
            }

            XFreeEventData(display, &next);
        }

        return (left, right);
    }

    /// <summary>Left-handed players have their buttons swapped.</summary>
    private int MeaningOf(int button)
    {
        var map = stackalloc byte[32];
        var known = XGetPointerMapping(display, map, 32);
        return button <= known ? map[button - 1] : button;
    }

    [LibraryImport("/System/Library/Frameworks/CoreGraphics.framework/CoreGraphics")]
    private static partial uint CGEventSourceCounterForEventType(int state, uint kind);

    [LibraryImport("user32.dll")]
    private static partial short GetAsyncKeyState(int key);

    [LibraryImport("user32.dll")]
    private static partial int GetSystemMetrics(int index);

    [LibraryImport(XDisplay.Library)]
    private static partial int XFlush(nint display);

    [LibraryImport(XDisplay.Library)]
    private static partial int XPending(nint display);

    [LibraryImport(XDisplay.Library)]
    private static partial int XNextEvent(nint display, XEvent* next);

    [LibraryImport(XDisplay.Library)]
    private static partial int XGetEventData(nint display, XEvent* cookie);

    [LibraryImport(XDisplay.Library)]
    private static partial void XFreeEventData(nint display, XEvent* cookie);

    [LibraryImport(XDisplay.Library)]
    private static partial int XGetPointerMapping(nint display, byte* map, int length);

    [LibraryImport("libXi.so.6")]
    private static partial int XIQueryVersion(nint display, ref int major, ref int minor);

    [LibraryImport("libXi.so.6")]
    private static partial int XISelectEvents(nint display, nint window, EventMask* masks, int count);

    [StructLayout(LayoutKind.Sequential)]
    private struct EventMask
    {
        public int Device;
        public int Length;
        public byte* Bits;
    }

    /// <summary>Of 64-bit systems, as far as it is read.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    private struct XEvent
    {
        [FieldOffset(0)]
        public int Type;

        [FieldOffset(36)]
        public int Kind;

        [FieldOffset(48)]
        public RawPress* Data;
    }

    [StructLayout(LayoutKind.Explicit)]
    private struct RawPress
    {
        [FieldOffset(56)]
        public int Button;
    }
}
