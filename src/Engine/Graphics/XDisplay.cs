using System.Runtime.InteropServices;

namespace Ostrel.Engine.Graphics;

/// <summary>The screen of Linux, for what the window's library does not ask of it.</summary>
internal static partial class XDisplay
{
    public const string Library = "libX11.so.6";

    /// <summary>A connection of its own; 0 where there is none.</summary>
    public static nint Open() => XOpenDisplay(0);

    [LibraryImport(Library, EntryPoint = "XCloseDisplay")]
    public static partial int Close(nint display);

    /// <summary>The window that lies below all others.</summary>
    [LibraryImport(Library, EntryPoint = "XDefaultRootWindow")]
    public static partial nint Root(nint display);

    [LibraryImport(Library)]
    private static partial nint XOpenDisplay(nint name);
}
