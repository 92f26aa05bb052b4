using System.Runtime.InteropServices;
using Raylib_cs;

namespace Ostrel.Engine.Graphics;

/// <summary>What draws the game. Empty without a window.</summary>
public static unsafe class TechSpecCollector
{
    private const int Renderer = 0x1F01;
    private const int Version = 0x1F02;

    private static string Library => OperatingSystem.IsWindows() ? "opengl32.dll"
        : OperatingSystem.IsMacOS() ? "/System/Library/Frameworks/OpenGL.framework/OpenGL"
        : "libGL.so.1";

    /// <summary>The graphics card, or the program that does its work.</summary>
    public static string GraphicsDeviceName => Read(Renderer);

    /// <summary>The version of OpenGL that it speaks.</summary>
    public static string GraphicsDeviceType => Read(Version);

    /// <summary>Whether textures may have sides of any length.</summary>
    public static bool NpotSupport => Raylib.IsWindowReady() && Rlgl.GetVersion() >= GlVersion.OpenGl21;

    private static string Read(int what)
    {
        if (!Raylib.IsWindowReady() || !NativeLibrary.TryLoad(Library, out var library) || !NativeLibrary.TryGetExport(library, "glGetString", out var getString)) return "";
        return Marshal.PtrToStringUTF8(((delegate* unmanaged<int, nint>)getString)(what)) ?? "";
    }
}
