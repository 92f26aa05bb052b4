/*
 * Finds the processor's clock rate once, when the class is first used, from the registry on
 * Windows or from /proc/cpuinfo on Linux, for the standard data of AnalyticsManager.
 */
using System.Globalization;
using Microsoft.Win32;

namespace Ostrel.Game.Services.Reports;

/// <summary>What the system tells of the device's processor.</summary>
internal static class Processor
{
    /// <summary>In MHz; 0 where the system does not tell.</summary>
    public static int Frequency { get; } = OperatingSystem.IsWindows()
        ? Registry.GetValue(@"HKEY_LOCAL_MACHINE\HARDWARE\DESCRIPTION\System\CentralProcessor\0", "~MHz", 0) as int? ?? 0
        : OperatingSystem.IsLinux() ? ReadLinux() : 0;

    private static int ReadLinux()
    {
        try
        {
            var line = File.ReadLines("/proc/cpuinfo").FirstOrDefault(static line => line.StartsWith("cpu MHz", StringComparison.Ordinal));
            // A line such as "cpu MHz : 2893.202" gives 2893; without one, line is null, parsing
            // fails and the result is 0.
            return double.TryParse(line?[(line.IndexOf(':') + 1)..], CultureInfo.InvariantCulture, out var frequency) ? (int)frequency : 0;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // Frequency is set in a static initializer, where an escaping exception would make the
            // whole class unusable.
            return 0;
        }
    }
}
