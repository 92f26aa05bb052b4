namespace Ostrel.Game.Services.Reports;

/// <summary>Counts frames over a stretch of real time.</summary>
public sealed class FrameRateMonitor(Clock clock)
{
    /// <summary>A shorter stretch says nothing.</summary>
    public const double MinimumMeasuredTimeRequired = 5;

    private long startFrame;
    private double startTime;
    private bool started;

    /// <summary>Begins anew when it is running.</summary>
    public void StartTracking() => (startFrame, startTime, started) = (clock.Frame, clock.RealTime, true);

    /// <summary>Null when it was not running, or too short.</summary>
    public Result? StopTracking()
    {
        if (!started) return null;
        started = false;
        var result = new Result(clock.Frame - startFrame, clock.RealTime - startTime);
        return result.Time > MinimumMeasuredTimeRequired ? result : null;
    }

    /// <param name="Time">In seconds.</param>
    public sealed record Result(long FrameCount, double Time)
    {
        public float AverageFps => (float)(FrameCount / Time);
    }
}
