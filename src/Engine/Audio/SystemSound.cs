using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Ostrel.Engine.Audio;

/// <summary>The sound library of Linux, which tells the terminal in thirty lines that a machine has no device.</summary>
internal static unsafe partial class SystemSound
{
    public static void Hush()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = SetErrorHandler(&Ignore);
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // Then nobody says anything.
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format)
    {
    }

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SetErrorHandler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);
}
