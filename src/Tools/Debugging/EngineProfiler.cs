using System.Diagnostics;
using System.Globalization;

namespace Ostrel.Tools.Debugging;

/// <summary>While it is enabled, writes how long each part of every frame takes.</summary>
public sealed class EngineProfiler : Component
{
    private readonly List<double> parts = [];
    private StreamWriter? log;
    private long last;

    /// <summary>Written anew each time.</summary>
    public string LogFile { get; set; } = Path.Combine(Root.Setup.DataFolder, "EngineProfiler.log");

    /// <summary>Behind all others, so that what has passed was theirs.</summary>
    protected override int UpdateOrder => int.MaxValue;

    protected override void OnCreated()
    {
        Stage.On(FramePhase.Input, Note);
        Stage.On(FramePhase.Draw, WriteFrame);
    }

    protected override void OnEnabled()
    {
        parts.Clear();
        log = File.CreateText(LogFile);
        log.WriteLine("frame\twaiting, input\tupdates\ttasks, animations\tlate updates\tlayout\tdrawing (ms)");
    }

    protected override void OnDisabled() => log?.Dispose();

    protected override void OnQuit() => Enabled = false;

    protected override void OnUpdate() => Note();

    protected override void OnAnimate() => Note();

    protected override void OnLateUpdate() => Note();

    protected override void OnLayout() => Note();

    private void Note()
    {
        var now = Stopwatch.GetTimestamp();
        parts.Add(Stopwatch.GetElapsedTime(last, now).TotalMilliseconds);
        last = now;
    }

    private void WriteFrame()
    {
        Note();

        // The first frame has begun before it was asked for.
        if (IsRunning && parts.Count == 6) log!.WriteLine(string.Join('\t', parts.Select(static part => part.ToString("0.00", CultureInfo.InvariantCulture)).Prepend($"{Clock.Frame}")));
        parts.Clear();
    }
}
