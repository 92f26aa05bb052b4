namespace Ostrel.Reports.Players;

/// <summary>A clock that goes on by as much as has been played.</summary>
internal sealed class FastClock : TimeProvider
{
    private readonly DateTimeOffset began = DateTimeOffset.UtcNow;
    private long passed;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public TimeSpan Passed => new(Interlocked.Read(ref passed));

    public override DateTimeOffset GetUtcNow() => began + Passed;

    public override long GetTimestamp() => Interlocked.Read(ref passed);

    public void Pass(double seconds) => Interlocked.Add(ref passed, (long)(seconds * TimeSpan.TicksPerSecond));
}
