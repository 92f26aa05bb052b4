namespace Ostrel.Engine.Scenes;

/// <summary>The times of one stage. Constant within a frame, except <see cref="RealTime"/> and <see cref="UnixTime"/>.</summary>
public sealed class Clock(TimeProvider wall)
{
    /// <summary>The longest step a frame may take, in seconds: a dragged window must not make the game leap.</summary>
    public const float LongestStep = 0.1f;

    private readonly long started = wall.GetTimestamp();

    /// <summary>Seconds of game time since the start, scaled by <see cref="Scale"/>.</summary>
    public double Time { get; private set; }

    /// <summary>Game seconds since the frame before.</summary>
    public float Delta { get; private set; }

    /// <summary>Like <see cref="Time"/>, but never scaled.</summary>
    public double UnscaledTime { get; private set; }

    public float UnscaledDelta { get; private set; }

    public long Frame { get; private set; }

    public float Scale { get; set; } = 1;

    /// <summary>So many frames make a second, however long they take: for films. 0 is real time.</summary>
    public int CaptureRate { get; set; }

    /// <summary>Seconds since the start by the wall clock, moving within a frame.</summary>
    public double RealTime => wall.GetElapsedTime(started).TotalSeconds;

    public DateTimeOffset UnixTime => wall.GetUtcNow();

    /// <summary>The same in Unix milliseconds.</summary>
    public long UnixMilliseconds => UnixTime.ToUnixTimeMilliseconds();

    internal void Advance(float seconds)
    {
        UnscaledDelta = CaptureRate > 0 ? 1f / CaptureRate : Math.Clamp(seconds, 0, LongestStep);
        UnscaledTime += UnscaledDelta;
        Delta = UnscaledDelta * Scale;
        Time += Delta;
        Frame++;
    }
}
