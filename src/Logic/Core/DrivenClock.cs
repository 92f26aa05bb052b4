namespace Ostrel.Logic.Core;

/// <summary>A clock that shows whatever it is told, from any thread. Time spans that are measured stay real.</summary>
public sealed class DrivenClock(DateTimeOffset start) : TimeProvider
{
    private long ticks = start.UtcTicks;

    public override DateTimeOffset GetUtcNow() => new(Interlocked.Read(ref ticks), TimeSpan.Zero);

    public void Pass(TimeSpan time) => Interlocked.Add(ref ticks, time.Ticks);

    /// <summary>Goes on to that time, unless it has passed already.</summary>
    public void PassUntil(DateTimeOffset time) => Pass(TimeSpan.FromTicks(Math.Max(0, (time - GetUtcNow()).Ticks)));
}
