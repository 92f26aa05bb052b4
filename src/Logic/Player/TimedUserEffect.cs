namespace Ostrel.Logic.Player;

/// <summary>An effect or lock that ends by itself. Its counter also drives the prices that grow with use.</summary>
public sealed class TimedUserEffect
{
    public string EffectType { get; set; } = "";
    public DateTime LastsUntil { get; set; }
    public DateTime StartedAt { get; set; }
    public int Counter { get; set; }
}
