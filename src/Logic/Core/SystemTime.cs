namespace Ostrel.Logic.Core;

/// <summary>The shared clock in whole Unix seconds, the same for all readers of one frame.</summary>
public static class SystemTime
{
    /// <summary>The device's own, unless somebody plays who is faster than time.</summary>
    public static TimeProvider Clock { get; set; } = TimeProvider.System;

    /// <summary>The clock value of the current frame.</summary>
    public static long UtcFrameTime { get; set; } = UtcNow;

    public static long UtcNow => Clock.GetUtcNow().ToUnixTimeSeconds();

    public static void UpdateFrametime() => UtcFrameTime = UtcNow;
}
