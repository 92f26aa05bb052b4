namespace Ostrel.Tools.Bot;

/// <summary>Somebody waits for the game. A busy machine may take seconds for a frame: that is not the game's fault, and does not count.</summary>
/// <param name="clock">The game's.</param>
public readonly struct Waiting(Clock clock)
{
    private readonly double real = clock.RealTime;
    private readonly double played = clock.UnscaledTime;

    public double Seconds => Math.Min(clock.RealTime - real, clock.UnscaledTime - played);
}
