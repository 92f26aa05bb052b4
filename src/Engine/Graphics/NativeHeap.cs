using System.Runtime.InteropServices;

namespace Ostrel.Engine.Graphics;

/// <summary>The memory of the libraries that draw, on Linux.</summary>
internal static partial class NativeHeap
{
    private const int TrimThreshold = -1;
    private const int MapThreshold = -3;

    /// <summary>
    /// Pictures come and go in blocks of megabytes. The C library would learn from that to keep such blocks among the small
    /// ones, where a freed picture leaves a hole that seldom goes back to the system.
    /// </summary>
    public static void GiveLargeBlocksBack()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = SetOption(MapThreshold, 1 << 20);
            _ = SetOption(TrimThreshold, 4 << 20);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // Another C library, with rules of its own.
        }
    }

    [LibraryImport("libc.so.6", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
