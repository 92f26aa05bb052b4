using System.Diagnostics;
using System.Globalization;

namespace Ostrel.Tools;

/// <summary>Measures by name how long something takes, and keeps the results in a file or mails them.</summary>
public sealed class KXProfiler
{
    public const string OutputFile = "KXProfilerOutput.log";

    private readonly Dictionary<string, Stopwatch> stopWatches = [];
    private readonly Dictionary<string, long> logs = [];

    /// <summary>From now on until it is stopped. One name is measured once at a time.</summary>
    public void StartMeasure(string name) => stopWatches.Add(name, Stopwatch.StartNew());

    /// <param name="name">One that is not measured is no matter.</param>
    /// <param name="remove">Its name can be measured again.</param>
    /// <param name="saveToLog">Its milliseconds count, in place of earlier ones.</param>
    public void StopMeasure(string name, bool remove = true, bool saveToLog = true)
    {
        if (!stopWatches.TryGetValue(name, out var watch)) return;
        watch.Stop();
        if (remove) stopWatches.Remove(name);
        if (saveToLog) logs[name] = watch.ElapsedMilliseconds;
    }

    /// <summary>Replaces the file of that folder.</summary>
    public void SaveLog(string folder) => IOUtils.Serialize(logs, Path.Combine(folder, OutputFile));

    /// <summary>The day, the machine and the version that were measured.</summary>
    public static string GetLogHeader() => string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:yyyy-MM-dd} {DeviceInfo.Name} {Version_Platform.Version}:{Version_Platform.BundleCode}");

    public Task<bool> SendLog(Mail mail) => mail.Send(IOUtils.Serialize(logs), $"KXProfiler result for {GetLogHeader()}");
}
