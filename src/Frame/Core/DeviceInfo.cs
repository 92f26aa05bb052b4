using System.Runtime.InteropServices;
using System.Security;
using System.Text;
using Microsoft.Win32;
using Raylib_cs;

namespace Ostrel.Frame.Core;

/// <summary>What the game knows of the machine: how much it can draw, and how fine its screen is.</summary>
public sealed class DeviceInfo
{
    private readonly List<PerfClass> classes = [new(PerformanceClass.Low, []), new(PerformanceClass.Mid, []), new(PerformanceClass.Hi, [])];

    public enum PerformanceClass
    {
        Low,
        Mid,
        Hi,
    }

    public PerformanceClass DefaultClass { get; set; } = PerformanceClass.Hi;

    public PerformanceClass Class { get; private set; }

    /// <summary>As its maker calls it; null when the machine does not tell it.</summary>
    public static string? Model { get; } = ReadModel() is { Length: > 0 } model ? model : null;

    /// <summary>The model; of a machine that does not tell it, its own name.</summary>
    public static string Name => Model ?? Environment.MachineName;

    /// <summary>What the window is called; null is the game's own name.</summary>
    public void SetWindowTitle(string? title)
    {
        if (Raylib.IsWindowReady()) Raylib.SetWindowTitle(title ?? "Ostrel");
    }

    /// <summary>Brings the window before all others, also when it was minimised.</summary>
    public void ShowWindow()
    {
        if (!Raylib.IsWindowReady()) return;
        if (Raylib.IsWindowMinimized()) Raylib.RestoreWindow();
        Raylib.SetWindowFocused();
    }

    /// <summary>Dots per inch of the screen that the window is on.</summary>
    public float DPI
    {
        get
        {
            const float unknown = 400, millimetres = 25.4f;
            if (!Raylib.IsWindowReady()) return unknown;
            var monitor = Raylib.GetCurrentMonitor();
            var width = Raylib.GetMonitorPhysicalWidth(monitor);
            if (width <= 0) return unknown;

            // A Mac measures its screen in points, and several dots make one.
            return Raylib.GetMonitorWidth(monitor) * millimetres / width * Raylib.GetRenderWidth() / Math.Max(1, Raylib.GetScreenWidth());
        }
    }

    /// <summary>Inches from corner to corner of the screen that the window is on; 0 when it does not tell.</summary>
    public float Diagonal
    {
        get
        {
            const float millimetres = 25.4f;
            if (!Raylib.IsWindowReady()) return 0;
            var monitor = Raylib.GetCurrentMonitor();
            return new Vector2(Raylib.GetMonitorPhysicalWidth(monitor), Raylib.GetMonitorPhysicalHeight(monitor)).Length() / millimetres;
        }
    }

    /// <summary>Puts models into a class; each belongs to one at most.</summary>
    public void SetDeviceClass(PerformanceClass performance, params IReadOnlyList<string> models)
    {
        RemoveDevicesFromClasses(models);
        classes.Find(entry => entry.Class == performance)!.List.UnionWith(models);
    }

    public void RemoveDevicesFromClasses(params IReadOnlyList<string> models)
    {
        foreach (var entry in classes) entry.List.ExceptWith(models);
    }

    /// <summary>Every machine is treated alike: the game looks the same everywhere.</summary>
    public PerformanceClass GetClass(string model) => PerformanceClass.Low;

    public void DetectClass() => Class = GetClass(Name);

    /// <summary>Whether the machine is of that class or a higher one.</summary>
    public bool IsDeviceBetterThan(PerformanceClass performance) => Class >= performance;

    private static string? ReadModel()
    {
        try
        {
            if (OperatingSystem.IsWindows()) return Registry.GetValue(@"HKEY_LOCAL_MACHINE\HARDWARE\DESCRIPTION\System\BIOS", "SystemProductName", null) as string;
            if (!OperatingSystem.IsMacOS()) return File.ReadAllText("/sys/class/dmi/id/product_name").Trim();
            var (model, length) = (new byte[64], (nint)64);
            return ReadOfMac("hw.model\0"u8.ToArray(), model, ref length, 0, 0) == 0 ? Encoding.UTF8.GetString(model).TrimEnd('\0') : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException or SecurityException)
        {
            return null;
        }
    }

    [DllImport("libc", EntryPoint = "sysctlbyname")]
    private static extern int ReadOfMac(byte[] name, byte[] value, ref nint length, nint newValue, nint newLength);

    private sealed record PerfClass(PerformanceClass Class, HashSet<string> List);
}
