using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Ostrel.Engine.Audio;

/// <summary>What the sound libraries of Linux are told before they open the device.</summary>
internal static unsafe partial class SystemSound
{
    /// <summary>From the game to the ear. With the usual 30 a busy machine tears holes into the music.</summary>
    private const string Milliseconds = "60";

    public static void SetUp()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = SetEnvironment("PULSE_LATENCY_MSEC", Milliseconds, overwrite: 0);

            // It tells the terminal in thirty lines that a machine has no device.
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

    /// <summary>For native libraries; <see cref="Environment"/> keeps what it is told to itself.</summary>
    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetEnvironment(string name, string value, int overwrite);

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SetErrorHandler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);
}
