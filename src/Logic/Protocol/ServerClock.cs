namespace Ostrel.Logic.Protocol;

/// <summary>The distance between the server's clock and this device's, taken from the last reply.</summary>
public sealed class ServerClock(TimeProvider time)
{
    public TimeSpan Offset { get; private set; }

    public void SetServerTime(DateTimeOffset serverTime) => Offset = time.GetUtcNow() - serverTime;

    public DateTime ToLocalTime(DateTimeOffset serverTime) => serverTime.UtcDateTime + Offset;

    /// <summary>Unix milliseconds of the server to Unix milliseconds of the device.</summary>
    public long ToLocalTime(long serverMilliseconds) => serverMilliseconds + (long)Math.Ceiling(Offset.TotalMilliseconds);
}
