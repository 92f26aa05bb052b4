namespace Ostrel.Logic.Player;

/// <summary>Something is not to be had until a time comes.</summary>
public interface ITimedLock
{
    string? EffectType { get; }
    DateTimeOffset End { get; }
}

/// <summary>An effect or lock that ends by itself. Its counter also drives the prices that grow with use.</summary>
public sealed class TimedUserEffect : ITimedLock
{
    public string EffectType { get; set; } = "";
    public DateTime LastsUntil { get; set; }
    public DateTime StartedAt { get; set; }
    public int Counter { get; set; }

    DateTimeOffset ITimedLock.End => DateTime.SpecifyKind(LastsUntil, DateTimeKind.Utc);
}
